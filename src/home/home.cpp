#include "core/header_history.h"
#include "core/velnor_scene_base.h"
#include "datastore/user_data_store.h"
#include "engine/text/label.h"

namespace Velnor {

class HomeView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, HomeView, userLvText, userNameText, userExpImg);

  void SetUserLevel(int level) { userLvText->text = std::to_string(level); }
  void SetUserName(const std::string& userName) { userNameText->text = userName; }
  void SetUserExp(float share) {
    userExpImg->SetActive(share > 0);
    userExpImg->transform.anchorMax.x = share;
  }

 private:
  Ref<Label> userLvText, userNameText;
  Ref<Object> userExpImg;
};

class HomePresenter : public PresenterBase {
 public:
  LAYOUT_OF(PresenterBase, HomePresenter, view);

 protected:
  void Initialize() override {
    const auto& user = Model::GetDataStore<Model::UserDataStore>();
    user.Nickname.Subscribe([this](auto& name) { view->SetUserName(name); }).AddTo(*this);
    user.Level.Subscribe([this](int level) { view->SetUserLevel(level); }).AddTo(*this);
    CombineLatest<int, int, int>(user.Exp, user.NowLevelExp, user.NextLevelExp).Subscribe([this](auto& exps) {
      const auto [exp, now, next] = exps;
      view->SetUserExp(next > now ? Clamp01(static_cast<float>(exp - now) / (next - now)) : 1);  // full at the last level
    }).AddTo(*this);
    isInitialized = true;
  }

 private:
  Ref<HomeView> view;
};

// Where every way through the game begins, and from where none leads back.
class HomeScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, HomeScene);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    HeaderHistory::Instance()->DeleteAll();
    co_await VelnorSceneBase::CoEntranceDirection(previous);
    HeaderHistory::Instance()->ResetBlockHandler();
  }
};

}  // namespace Velnor
