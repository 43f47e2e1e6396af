/*
 * Puts loading overlays on the screen and ties each one's life to the handle returned to the
 * caller. The handle's callback owns the overlay through a shared pointer, while the two
 * file-level weak pointers only observe it, so the object is destroyed once the last owner is
 * gone. A call for a connecting overlay joins one that exists; a second tips overlay is refused.
 */
#include "core/loading_manager.h"

#include "core/game_manager.h"
#include "core/header_history.h"
#include "engine/base/random.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/master_utility.h"
#include "masterdata/tables/texts.h"
#include "ui/icon_loader.h"

namespace Velnor {

void LoadingTipsView::SetTips(const std::string& newTitle, const std::string& newMessage, const std::string& imagePath) {
  title->text = newTitle;
  message->text = newMessage;
  image->object->SetActive(!imagePath.empty());
  imageDisposable.Dispose();
  if (!imagePath.empty()) imageDisposable = TipsImageLoader::LoadTips(imagePath, *image);
}

namespace LoadingManager {

struct Overlay {
  Ref<Object> object;
  Subscription block;

  Overlay(const std::string& path, Object* parent) : object(Instantiate(path, parent)) {
    if (!object) throw InvalidOperation("Resourcesからの読み込み失敗。 path = " + path);
  }
  ~Overlay() {
    if (object) object->Destroy();
  }
};
// Allocated and never deleted, so no static destructor runs for them at exit.
static auto& connecting = *new std::weak_ptr<Overlay>;
static auto& tips = *new std::weak_ptr<Overlay>;

// The path counts only if no overlay exists: a call without message, made while the one with a
// message is up, keeps that one.
static Subscription ShowConnecting(const char* path) {
  auto overlay = connecting.lock();
  if (!overlay) {
    overlay = std::make_shared<Overlay>(path, GameManager::Instance()->object.Get());
    overlay->block = HeaderHistory::Instance()->GetBlockHandler();
    connecting = overlay;
  }
  // The callback does nothing; its capture is what keeps the overlay alive.
  return Subscription([overlay] {});
}
Subscription CreateConnectingTypeView() { return ShowConnecting("Prefabs/Loading/LoadingConnectingView"); }
Subscription CreateConnectingNoMessageTypeView() { return ShowConnecting("Prefabs/Loading/LoadingConnectingNoMessageView"); }

LoadingTips CreateTipsTypeView() {
  if (!tips.expired()) throw InvalidOperation("TipsタイプのLoadingが複数生成されようとしました。");
  const auto overlay = std::make_shared<Overlay>("Prefabs/Loading/LoadingTipsView", nullptr);
  tips = overlay;
  const auto view = overlay->object->GetInChildren<LoadingTipsView>();

  std::vector<MasterData::Row<MasterData::Tips>> current;
  const int now = MasterUtility::ToMasterDateTime(DateTime::Now());
  for (auto& tip : MasterDataManager::Get<MasterData::Tips>())
    if (MasterUtility::WithinPeriod(now, tip.StartAt, tip.EndAt)) current.push_back(&tip);
  if (!current.empty()) {
    // Needs Range to leave out its upper bound: with 3 tips the index must be 0 to 2.
    const auto tip = current[Random::Range(0, static_cast<int>(current.size()))];
    view->SetTips(tip->Title, tip->Text, tip->Image);
  }
  return {view, Subscription([overlay] {})};
}

}  // namespace LoadingManager
}  // namespace Velnor
