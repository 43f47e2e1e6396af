/*
 * Splits a screen into a model for the account requests, a view for the widgets and a presenter
 * that connects the two. The home button signs up if the device has no stored account, then logs
 * in, and the scene changes only if these steps succeed. The other two buttons show an error
 * dialog and a new header title.
 */
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/presented_scene.h"
#include "dialog/common_dialog.h"
#include "engine/base/random.h"
#include "media/sound_manager.h"
#include "startup/account_models.h"
#include "ui/screen_fit.h"

// Complete example of a screen, from the API calls to the next screen: --scene Sample
namespace Velnor {

class SampleModel : public UserLoginModel {
 public:
  Ref<UserRegisterModel> registration;
  LAYOUT_OF(UserLoginModel, SampleModel, registration);

  // Stops at the first failure, so no sign-up is sent without the download. The request returns 0
  // on success.
  Task<bool> SignUp() { co_return co_await SetupRemoteData("", 0) && co_await registration->RequestSignUp("hogeman") == 0; }
  Task<bool> Login() {
    // Read at the time of the call, so an account that SignUp has just stored is found. Without
    // one the login fails.
    const auto user = LocalUserData();
    co_return user && co_await SetupRemoteData(user->UUID, user->UserID) && co_await RequestLogin() == 0;
  }
};

class SampleView : public ViewBase {
 public:
  Ref<VelnorButton> goHomeButton, showDialogButton, setDialogButton;
  Ref<Label> title, account;
  Ref<Animator> sampleDisplayAnimator;
  LAYOUT_OF(ViewBase, SampleView, goHomeButton, showDialogButton, setDialogButton, title, account, sampleDisplayAnimator);
  Task<> PlayTitle() {
    sampleDisplayAnimator->object->SetActive(true);
    co_await WaitForAnimation(*sampleDisplayAnimator);
    // Enabled only now, after the title animation has ended.
    goHomeButton->SetInteractable(true);
    SoundManager::Instance()->BGM->Play(BGMType::InternalBgmTitle);
  }
};

class SamplePresenter : public ScreenPresenter {
 public:
  Ref<SampleView> view;
  Ref<SampleModel> model;
  LAYOUT_OF(ScreenPresenter, SamplePresenter, view, model);
  Task<> Reveal() override { return view->PlayTitle(); }

 protected:
  void Initialize() override {
    // Without a stored account the label keeps its text.
    if (const auto& user = model->LocalUserData()) view->account->text = std::to_string(user->UserID);
    view->goHomeButton->OnClick().Subscribe([this] { GoHome().Forget(); }).AddTo(*this);
    view->showDialogButton->OnClick().Subscribe([] {
      CommonDialog::ShowErrorDialog("エラータイトル", "エラー発生時のダイアログ\nを表示しています\n(SamplePresenter参照)").Forget();
    }).AddTo(*this);
    view->setDialogButton->OnClick().Subscribe([this] {
      view->title->text = Text("HEADER_SAMPLE_TITLE") + std::to_string(Random::Range(0, 10));
      // Reaches the header through its interface, so the presenter needs no reference to it.
      Events::Execute<IHeader>([this](IHeader& header) { header.SetDisplayName(view->title->text); });
    }).AddTo(*this);
  }

 private:
  Task<> GoHome() {
    // A failed sign-up ends here, and the user can tap again.
    if (!model->LocalUserData() && !co_await model->SignUp()) co_return;
    if (co_await model->Login()) GameManager::ChangeScene(SceneName::Home);
  }
};

class SampleScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, SampleScene);
};

}  // namespace Velnor
