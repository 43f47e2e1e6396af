#include "common/game_constants.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "core/loading_manager.h"
#include "datastore/local_user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/web_view_dialog.h"
#include "media/sound_manager.h"
#include "net/endpoints/account.h"
#include "net/result_codes.h"
#include "startup/account_screen.h"
#include "startup/device_id.h"
#include "startup/start_up_dialogs.h"

namespace Velnor {

using Server::AppResultCode;

static bool IsAboutName(int resultCode) {
  return resultCode == AppResultCode::IncludeNgWord || resultCode == AppResultCode::InvalidNameString ||
         resultCode == AppResultCode::TooLongText;
}

class UserRegisterModel : public AccountModel {
 public:
  LAYOUT_OF(AccountModel, UserRegisterModel);

  Task<int> RequestSignUp(std::string nickName) {
    const auto overlay = LoadingManager::CreateConnectingTypeView();
    if (const int failure = co_await RequestMakeSession()) co_return failure;
    const std::string deviceToken;  // nobody pushes messages to this device
    const Models::SignUpRequest request{nickName, Utility::GetPlatformId(), Brimwold::Owner::GetGuid(), deviceToken};
    const auto reply = co_await CallApi(request, Server::Account::AccountSignUpPost);
    if (!reply) co_return reply.ResultCode;
    co_await Model::GetDataStore<Model::LocalData::LocalUserDataStore>().Save(
        {reply->User->UserId, reply->Uuid, reply->User->PublicUserId, reply->BrimwoldGuid});
    co_return 0;
  }

 protected:
  // A name that is refused keeps nobody from trying another one.
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override {
    if (!IsAboutName(response.ResultCode))
      co_return co_await NetworkModelBase::CheckResponse(std::move(response));
    co_await ShowApiErrorDialog(response.ResultCode);
    co_return Checked(ReactionType::None, false);
  }
};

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
  if (!co_await model->SetupRemoteData("", 0)) co_return false;
  co_await view->Enter();
  if (!co_await ShowPrivacyPolicyDialog() || !co_await ShowUserRegistDialog()) co_return false;
  GameManager::ChangeScene(SceneName::UserLogin);
  co_return true;
}

Task<bool> UserRegisterPresenter::ShowPrivacyPolicyDialog() {
  const auto dialog = co_await CustomDialog<PrivacyPolicyDialogView>::Open({});
  const Subscription service = dialog->OnClickService().Subscribe(
      [] { WebViewDialog::Show(Text("WEBVIEW_TITLE_SERVICE"), Text("WEB_URL_TERMS_OF_SERVICE")).Forget(); });
  const Subscription privacy = dialog->OnClickPrivacy().Subscribe(
      [] { WebViewDialog::Show(Text("WEBVIEW_TITLE_POLICY_PRIVACY"), Text("WEB_URL_PRIVACY_PLICY")).Forget(); });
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
    if (IsAboutName(result)) continue;
    co_await dialog->Close();
    co_return result == 0;
  }
}

}  // namespace Velnor
