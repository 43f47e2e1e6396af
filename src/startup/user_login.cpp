#include "battle/battle.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "core/loading_manager.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/character_data_store.h"
#include "datastore/gallery_data_stores.h"
#include "datastore/interior_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/local_user_data_store.h"
#include "datastore/quest_data_store.h"
#include "datastore/still_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_first_tutorial_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "dialog/common_dialog.h"
#include "gacha/gacha_top.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/tutorials.h"
#include "net/endpoints/account.h"
#include "net/endpoints/vuvo.h"
#include "net/result_codes.h"
#include "startup/account_screen.h"
#include "startup/device_id.h"
#include "startup/download_helper.h"
#include "startup/in_app_purchase_manager.h"
#include "startup/start_up_dialogs.h"

namespace Velnor {

using Model::GetDataStore;
using Server::AppResultCode;
using Server::Const::AppConst;
using Server::Const::MasterConst;

class UserLoginModel : public AccountModel {
 public:
  LAYOUT_OF(AccountModel, UserLoginModel);

  // Who signed up on this device.
  static const std::optional<StorageData::LocalUserData>& LocalUserData() {
    return *GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData;
  }
  Task<int> RequestLogin();
  Task<int> RequestSaveTutorial(MasterConst::TutorialId tutorialId) {
    const auto reply =
        co_await CallApi(Models::SaveTutorialRequest{.TutorialId = tutorialId}, Server::Tutorial::TutorialSaveTutorialPost);
    if (reply) UpdateUser(*reply->User);
    co_return reply.ResultCode;
  }

 private:
  static Models::LoginRequest CreateLoginRequest() {
    const auto& user = *LocalUserData();
    return {user.UUID, user.UserID, Utility::GetPlatformId(), Brimwold::Owner::GetGuid(), Utility::GetLanguage()};
  }
  void FillStores(const Models::LoginResponse& login, const Models::GetUserAgitsResponse& room);
};

Task<int> UserLoginModel::RequestLogin() {
  const auto overlay = LoadingManager::CreateConnectingTypeView();
  if (const int failure = co_await RequestMakeSession()) co_return failure;
  const auto login = co_await CallApi(CreateLoginRequest(), Server::Account::AccountLoginPost);
  if (!login) co_return login.ResultCode;
  const auto room = co_await CallApi(Server::Vuvo::VuvoGetUserAgitsPost);
  if (!room) co_return room.ResultCode;
  FillStores(*login.Data, *room.Data);
  co_return 0;
}

// Nothing stays of who was logged in before.
void UserLoginModel::FillStores(const Models::LoginResponse& login, const Models::GetUserAgitsResponse& room) {
  UpdateUser(*login.User);
  UpdateUserDecks(login.UserDecks);
  GetDataStore<Model::Item::ItemDataStore>().Set(login.UserItems, true);
  GetDataStore<Model::Character::PersonDataStore>().Set(login.UserPersons);
  GetDataStore<Model::Still::StillDataStore>().Set(login.UserStills);
  auto& characters = GetDataStore<Model::Character::CharacterDataStore>();
  characters.Set(login.UserCharacters);
  characters.ClearVuvoCharacters();
  characters.SetVuvoCharacters(room.UserCharacterVuvoSettings);
  GetDataStore<Model::Still::StillBoardDataStore>().Set(login.UserStillBoards);
  GetDataStore<Model::QuestDataStore>().Set(login.UserQuestEpisodes);
  GetDataStore<Model::Gallery::GalleryBonusDataStore>().Set(login.UserGalleryBonuses);
  GetDataStore<Model::Skill::BattleSkillDataStore>().Set(login.UserSkills);
  GetDataStore<Model::Vuvo::InteriorDataStore>().Set(login.UserInteriors);
  GetDataStore<Model::UserFirstTutorialDataStore>().Set(login.UserFirstTutorials);
  GetDataStore<Model::Gallery::GalleryStillDataStore>().Set(login.UserStillGalleries);

  auto& vip = GetDataStore<Model::UserVipDataStore>();
  if (login.UserVipDailyLog) vip.SetVipDailyLog(*login.UserVipDailyLog);
  vip.SetVipClassupData({login.User->VipLevel, login.User->VipLevel, login.User->Crystal});
  UpdateUserVipEffects(login.UserVipEffects);  // and all battle powers, when this screen goes

  auto& user = GetDataStore<Model::UserDataStore>();
  if (*user.TutorialState != AppConst::TutorialState::Running) return;
  if (const auto step = MasterDataManager::Get<MasterData::Tutorials>().ListByKey(*user.TutorialId))
    user.TutorialId.Set(MasterConst::TutorialId(step->ReturnTutorialId));
}

class UserLoginPresenter : public AccountPresenter {
 public:
  LAYOUT_OF(AccountPresenter, UserLoginPresenter, model);

 protected:
  Task<bool> EnterInternal() override;

 private:
  Task<bool> CheckResultCode(int resultCode);
  Task<> ShowAccountStopDialog();
  Task<bool> LeadOn();
  Task<bool> AskForTutorial();
  Task<bool> ToTutorialBattle(MasterConst::TutorialId tutorialId);
  Task<bool> SkipTutorial();
  Ref<UserLoginModel> model;
};

Task<bool> UserLoginPresenter::EnterInternal() {
  const auto user = model->LocalUserData();
  if (!user || !co_await model->SetupRemoteData(user->UUID, user->UserID)) co_return false;
  if (!co_await CheckResultCode(co_await model->RequestLogin())) co_return false;
  if (!InAppPurchaseManager::IsInitialized() && !co_await InAppPurchaseManager::Initialize()) co_return false;
  co_return co_await LeadOn();
}

Task<bool> UserLoginPresenter::CheckResultCode(int resultCode) {
  if (resultCode == AppResultCode::UserBanned) co_await ShowAccountStopDialog();
  co_return resultCode == 0;
}

// Nothing leads on from here but the inquiry.
Task<> UserLoginPresenter::ShowAccountStopDialog() {
  co_await view->Enter();
  const auto dialog = co_await CustomDialog<AccountStopDialogView>::Open({});
  for (;;) {
    co_await dialog->OnClickInquiryButton().First();
    Utility::OpenURL(Text("WEB_URL_FAQ") + UrlUtility::Escape(model->LocalUserData()->PublicUserId));
  }
}

// ---------------------------------------------------------------- where the player goes on

Task<bool> UserLoginPresenter::LeadOn() {
  using Step = MasterConst::TutorialId;
  const auto& user = GetDataStore<Model::UserDataStore>();
  const Step step = *user.TutorialId;
  if (*user.TutorialState == AppConst::TutorialState::Initial)
    throw InvalidOperation("ユーザ登録の名前入力がチュートリアル扱いなのでここに来るはずがない");
  if (*user.TutorialState == AppConst::TutorialState::Completed || step == Step::StartDeckEdit)
    co_return co_await DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName::Home);

  if (step == Step::FinishInputName) co_return co_await AskForTutorial();
  if (step >= Step::FinishBattleTutorial1 && step <= Step::FinishBattleTutorial7) co_return co_await ToTutorialBattle(step);
  if ((step >= Step::FinishBattle && step <= Step::SkipFromBattleTutorial7) || step == Step::StartGacha)
    co_return co_await DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName::GachaTop,
                                                                     GachaArguments::CreateTutorialArguments());
  throw InvalidOperation(Format("未知のcaseです。 case {0}", int(step)));
}

Task<bool> UserLoginPresenter::AskForTutorial() {
  co_await view->Enter();
  const auto question = co_await CommonDialog::OpenConfirmDialog(Text("DIALOG_TUTORIAL_SKIP_TITLE_TITLE"),
                                                                 Text("DIALOG_TUTORIAL_SKIP_TITLE_MESSAGE"),
                                                                 {.PositiveText = Text("DIALOG_TUTORIAL_SKIP_TITLE_CANCEL"),
                                                                  .NegativeText = Text("DIALOG_TUTORIAL_SKIP_TITLE_SKIP"),
                                                                  .IsModalClickable = false});
  const bool plays = co_await question->Answer() == Answer::Decision;
  const bool isSkipped = !plays && co_await SkipTutorial();
  co_await question->Close();
  if (plays) co_return co_await ToTutorialBattle(MasterConst::TutorialId::StartBattle);
  co_return isSkipped && co_await LeadOn();
}

Task<bool> UserLoginPresenter::SkipTutorial() {
  co_return co_await CheckResultCode(co_await model->RequestSaveTutorial(MasterConst::TutorialId::SkipFromInputName));
}

Task<bool> UserLoginPresenter::ToTutorialBattle(MasterConst::TutorialId tutorialId) {
  const Battle::BattleArgumentsPointer arguments = std::make_shared<Battle::TutorialBattleArguments>(tutorialId);
  if (co_await DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName::Battle, arguments)) co_return true;
  co_await view->Enter();
  co_await CommonDialog::ShowNoticeDialog(Text("DIALOG_TUTORIAL_SKIP_TITLE_TITLE"), Text("TUTORIAL_BATTLE_NOT_YET"), "",
                                          Size::Small);
  co_return co_await SkipTutorial() && co_await LeadOn();
}

}  // namespace Velnor
