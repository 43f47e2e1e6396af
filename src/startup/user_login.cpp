#include "battle/battle.h"
#include "common/constants/tutorial.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "datastore/user_data_store.h"
#include "dialog/questions.h"
#include "engine/scene/scenes.h"
#include "media/media_resource_manager.h"
#include "net/result_codes.h"
#include "shop/crystal_shop.h"
#include "shop/in_app_purchase_manager.h"
#include "startup/account_models.h"
#include "startup/account_screen.h"
#include "startup/download_helper.h"
#include "startup/start_up_dialogs.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Server::AppResultCode;

class UserLoginPresenter : public AccountPresenter {
 public:
  LAYOUT_OF(AccountPresenter, UserLoginPresenter, model);

 protected:
  Task<bool> EnterInternal() override;

 private:
  Task<bool> CheckResultCode(int resultCode);
  Task<> ShowAccountStopDialog();
  Task<bool> OpenNextScreen();
  Task<bool> AskForTutorial();
  Task<bool> ToTutorialBattle(MasterConst::TutorialId tutorialId);
  Task<bool> SkipTutorial();
  Ref<UserLoginModel> model;
};

Task<bool> UserLoginPresenter::EnterInternal() {
  model->showScreen = [this] { return view->Enter(); };
  const auto user = model->LocalUserData();
  if (!user || !co_await model->SetupRemoteData(user->UUID, user->UserID)) co_return false;
  if (!co_await CheckResultCode(co_await model->RequestLogin())) co_return false;
  if (!InAppPurchaseManager::IsInitialized()) co_await InAppPurchaseManager::Initialize();  // if this fails, only purchases are unavailable
  if (!InAppPurchaseManager::PendingProducts().empty()) {
    co_await view->Enter();
    if (!co_await RestoreProducts()) co_return false;
  }
  co_return co_await OpenNextScreen();
}

Task<bool> UserLoginPresenter::CheckResultCode(int resultCode) {
  if (resultCode == AppResultCode::UserBanned) co_await ShowAccountStopDialog();
  co_return resultCode == 0;
}

// Never returns: a banned player can only open the inquiry form.
Task<> UserLoginPresenter::ShowAccountStopDialog() {
  co_await view->Enter();
  const auto dialog = co_await CustomDialog<AccountStopDialogView>::Open({});
  for (;;) {
    co_await dialog->OnClickInquiryButton().First();
    InquiryHelper::OpenInquiry();
  }
}

// ---------------------------------------------------------------- next screen

Task<bool> UserLoginPresenter::OpenNextScreen() {
  using Step = MasterConst::TutorialId;
  const auto& user = GetDataStore<Model::UserDataStore>();
  const Step step = *user.TutorialId;
  if (*user.TutorialState == AppConst::TutorialState::Initial)
    throw InvalidOperation("ユーザ登録の名前入力がチュートリアル扱いなのでここに来るはずがない");
  if (DownloadHelper::GetDownloadAnySize() > 0) co_await view->Enter();  // a download must be confirmed
  if (*user.TutorialState == AppConst::TutorialState::Completed || step == Step::StartDeckEdit)
    co_return co_await DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName::Home);

  if (step == Step::FinishInputName) co_return co_await AskForTutorial();
  if (step >= Step::FinishBattleTutorial1 && step <= Step::FinishBattleTutorial7) co_return co_await ToTutorialBattle(step);
  if ((step >= Step::FinishBattle && step <= Step::SkipFromBattleTutorial7) || step == Step::StartGacha)
    co_return co_await model->OpenTutorialGacha();
  throw InvalidOperation(Format("未知のcaseです。 case {0}", int(step)));
}

Task<bool> UserLoginPresenter::AskForTutorial() {
  co_await view->Enter();
  const auto question = co_await CustomDialog<TutorialQuestionDialogView>::Open({});
  const bool plays = co_await question->Answer();
  const bool isSkipped = !plays && co_await SkipTutorial();
  co_await question->Close();
  if (plays) co_return co_await ToTutorialBattle(MasterConst::TutorialId::StartBattle);
  co_return isSkipped && co_await OpenNextScreen();
}

Task<bool> UserLoginPresenter::SkipTutorial() {
  co_return co_await CheckResultCode((co_await model->RequestSaveTutorial(MasterConst::TutorialId::SkipFromInputName)).ResultCode);
}

// Starts the tutorial battle without waiting for missing media. If the player agrees, they are downloaded during the battle.
Task<bool> UserLoginPresenter::ToTutorialBattle(MasterConst::TutorialId tutorialId) {
  if (MediaResourceManager::DownloadTotalSize() > 0) {
    co_await view->Enter();
    if (co_await CommonDialog::ShowConfirmDialog(
            Text("TUTORIAL_BATTLE_BACKGROUND_DL_CONFIRM_TITLE"),
            TextManager::Format("TUTORIAL_BATTLE_BACKGROUND_DL_CONFIRM_MESSAGE",
                                MediaResourceManager::DownloadTotalSize() * Utility::ByteToMB),
            Text("TUTORIAL_BATTLE_BACKGROUND_DL_CONFIRM_ALERT")))
      MediaResourceManager::StartDownload(2).Forget();
  }
  const Battle::BattleArgumentsPointer arguments = std::make_shared<Battle::TutorialBattleArguments>(tutorialId);
  GameManager::ChangeScene(SceneName::Battle, arguments);
  co_return true;
}

}  // namespace Velnor
