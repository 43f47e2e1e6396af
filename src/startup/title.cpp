#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/text_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/local_user_data_store.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "media/sound_manager.h"

namespace Velnor {

class TitleView : public ViewBase, public IClipEvents {
 public:
  Ref<Button> goNextButton, skipEnterButton, inquiryButton, cacheClearButton, dataInheritButton;
  LAYOUT_OF(ViewBase, TitleView, goNextButton, skipEnterButton, inquiryButton, cacheClearButton, dataInheritButton, titleDisplayAnimator,
            publlicUserIDText, clientVersionText);

  void SetPublicUserID(const std::string& publicUserId) {
    publlicUserIDText->text = TextManager::Format("TITLE_ACCOOUNT_ID_FORMAT", publicUserId.empty() ? "-" : publicUserId);
  }
  void SetVersion(const std::string& version) { clientVersionText->text = TextManager::Format("TITLE_VERSION_FORMAT", version); }

  Task<> Enter() {
    skipEnterButton->object->SetActive(true);
    titleDisplayAnimator->Play("Title_Anim_Appear");
    titleDisplayAnimator->speed = 0;
    co_await FadeManager::Instance()->FadeIn();
    titleDisplayAnimator->speed = 1;
    const bool isSkipped = co_await FirstOf(titleDisplayAnimator->WaitForState(), skipEnterButton->OnClick().First());
    if (isSkipped) titleDisplayAnimator->Play("Title_Anim_Appear", 0, 1);  // everybody stands in place, and the loop follows
    SoundManager::Instance()->BGM->Play(BGMType::InternalBgmTitle);
    skipEnterButton->object->SetActive(false);
  }

  void OnClipEvent(const std::string&, int) override { PlaySE(SEType::SeTitleLogo); }

 private:
  Ref<Animator> titleDisplayAnimator;
  Ref<Label> publlicUserIDText, clientVersionText;
};

class TitlePresenter : public PresenterBase {
 public:
  LAYOUT_OF(PresenterBase, TitlePresenter, view);
  Task<> Enter() { return view->Enter(); }

 protected:
  void Initialize() override {
    GameManager::IsLoaded().Subscribe([this] { Bind(); }).AddTo(*this);
  }

 private:
  void Bind() {
    view->SetVersion("1.0.0");
    Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData.Subscribe([this](auto& user) {
      view->SetPublicUserID(user ? user->PublicUserId : "");
    }).AddTo(*this);
    view->goNextButton->OnClick().Subscribe([] { GameManager::ChangeScene(SceneName::UserRegister); }).AddTo(*this);
    isInitialized = true;
  }

  Ref<TitleView> view;
};

class TitleScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, TitleScene, presenter);

 protected:
  Task<> OnStartAsync() override { co_await WaitUntil(IsInitialized); }
  Task<> CoEntranceDirection(SceneName) override {
    SoundManager::Instance()->BGM->Stop();
    co_await presenter->Enter();
  }
  Task<> CoExitDirection(SceneName) override {
    HeaderHistory::Instance()->DeleteAll();
    co_await FadeManager::Instance()->FadeOutAnimation();
  }

 private:
  Ref<TitlePresenter> presenter;
};

}  // namespace Velnor
