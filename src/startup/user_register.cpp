#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "dialog/common_dialog.h"
#include "dialog/web_view_dialog.h"
#include "media/sound_manager.h"
#include "net/result_codes.h"
#include "startup/account_models.h"
#include "startup/account_screen.h"
#include "startup/start_up_dialogs.h"

namespace Velnor {

class UserRegisterPresenter : public AccountPresenter {
 public:
  LAYOUT_OF(AccountPresenter, UserRegisterPresenter, model);

 protected:
  Task<bool> EnterInternal() override;

 private:
  Task<bool> ShowPrivacyPolicyDialog();
  Task<bool> ShowUserRegistDialog();
  Ref<UserRegisterModel> model;
};

Task<bool> UserRegisterPresenter::EnterInternal() {
  model->showScreen = [this] { return view->Enter(); };
  if (!co_await model->SetupRemoteData("", 0)) co_return false;
  co_await view->Enter();
  if (!co_await ShowPrivacyPolicyDialog() || !co_await ShowUserRegistDialog()) co_return false;
  GameManager::ChangeScene(SceneName::UserLogin);
  co_return true;
}

Task<bool> UserRegisterPresenter::ShowPrivacyPolicyDialog() {
  const auto dialog = co_await CustomDialog<PrivacyPolicyDialogView>::Open({});
  const Subscription service = dialog->OnClickService().Subscribe(
      [] { WebViewDialog::Show(Text("WEBVIEW_TITLE_SERVICE"), WebViewDetailConst::TermsOfService()).Forget(); });
  const Subscription privacy = dialog->OnClickPrivacy().Subscribe(
      [] { WebViewDialog::Show(Text("WEBVIEW_TITLE_POLICY_PRIVACY"), WebViewDetailConst::PrivacyPricy()).Forget(); });
  const bool agrees = co_await Merge(dialog->OnClickAgree().As(true), dialog->OnClickDisagree().As(false)).First();
  co_await dialog->Close();
  co_return agrees;
}

Task<bool> UserRegisterPresenter::ShowUserRegistDialog() {
  const auto dialog = co_await CustomDialog<InputNameDialogView>::Open({
      .Title = Text("DIALOG_INPUT_NAME_TITLE"),
      .Message = Text("DIALOG_INPUT_NAME_DESCRIPTION"),
      .AlertMessage = Text("DIALOG_INPUT_NAME_WARNING"),
      .InputCharacterLimit = Constants::GetInt("MAX_NICKNAME_TEXT_COUNT"),
      .PlaceHolderMesaage = Text("DIALOG_INPUT_NAME_PLACEHOLDER"),
  });
  for (;;) {
    co_await dialog->OnClickOkButton().First();
    if (dialog->InputNameText().empty()) {
      PlaySE(SEType::SeDialogClose);
      co_await CommonDialog::ShowErrorDialog(Text("DIALOG_INPUT_NAME_ERROR_EMPTY_TITLE"),
                                             Text("DIALOG_INPUT_NAME_ERROR_EMPTY"));
      continue;
    }
    PlaySE(SEType::SeDialogOpen);
    const int result = co_await model->RequestSignUp(dialog->InputNameText());
    if (UserRegisterModel::IsOverrideResultCode(result)) continue;
    co_await dialog->Close();
    co_return result == 0;
  }
}

}  // namespace Velnor
