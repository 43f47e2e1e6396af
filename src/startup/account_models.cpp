/*
 * Signs the player up or logs them in, and keeps the account on this device. Both requests open a
 * fresh session first and stop at the first failure, returning its code. Sign-up proves that the
 * disk can be written before the server creates an account, and saves the account before it
 * reports success. Login reads that saved account, and fills the data stores only after both of
 * its responses have succeeded.
 */
#include "startup/account_models.h"

#include "common/constants/errors.h"
#include "common/constants/tutorial.h"
#include "common/outside_services.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/loading_manager.h"
#include "datastore/api_access_data_store.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/character_data_store.h"
#include "datastore/gallery_data_stores.h"
#include "datastore/home_data_store.h"
#include "datastore/interior_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/item_get_place_data_store.h"
#include "datastore/quest_data_store.h"
#include "datastore/still_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_first_tutorial_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "framework/files/save_utility.h"
#include "gacha/gacha_top.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/tutorials.h"
#include "net/result_codes.h"
#include "startup/device_id.h"
#include "startup/download_helper.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Network::Api;
using Server::AppResultCode;

Task<AccountModel::ReactionType> AccountModel::ShowApiErrorDialog(ApiErrorNotice message) {
  // The callback is optional, and calling an empty std::function would throw. It is awaited so
  // that the dialog opens only once the screen has been uncovered.
  if (showScreen) co_await showScreen();
  co_return co_await NetworkModelBase::ShowApiErrorDialog(std::move(message));
}

Task<int> AccountModel::RequestMakeSession() {
  // Drops the old session before asking for a new one; if the call fails, both values stay empty
  // instead of keeping the previous ones.
  Api::SessionId = Api::TemporaryCommonKey = {};
  const auto reply = co_await CallApi(Server::App::AppMakeSessionPost);
  if (reply) {
    Api::SessionId = reply->SessionId;
    Api::TemporaryCommonKey = reply->TemporaryCommonKey;
  }
  co_return reply.ResultCode;
}

// Turns an exception into false, so that the callers can ask the player and try again in a plain
// loop: C++ allows no co_await inside a catch block.
static Task<bool> Succeeds(Task<> saving) {
  try {
    co_await std::move(saving);
    co_return true;
  } catch (const std::exception&) {
    LogException(std::current_exception());
    co_return false;
  }
}

static Task<bool> AskForDiskSpace() {
  return apiCallbacks.ask({Text("DIALOG_NO_ROOM_TITLE"), Text("DIALOG_NO_ROOM_MESSAGE"), "Small", MasterConst::ApiErrorAction::Retry});
}

Task<bool> AccountModel::EnsureDiskSpace() {
  static constexpr const char* trial = "Trial";
  // Writes 65,536 zero bytes as a real test of the disk, and repeats it after each retry until a
  // write succeeds or the player declines.
  while (!co_await Succeeds(VelnorSaveUtility::SaveBinaryAsync(trial, std::string(1 << 16, '\0'))))
    if (!co_await AskForDiskSpace()) co_return false;
  VelnorSaveUtility::Delete(trial);
  co_return true;
}

// Returns only after a successful save, so the player's answer is ignored. The account is passed
// on without a move, since a further attempt needs it intact.
Task<> AccountModel::KeepAccount(StorageData::LocalUserData account) {
  while (!co_await Succeeds(GetDataStore<Model::LocalData::LocalUserDataStore>().Save(account))) co_await AskForDiskSpace();
}

// ---------------------------------------------------------------- sign-up

Task<int> UserRegisterModel::RequestSignUp(std::string nickName) {
  const auto overlay = LoadingManager::CreateConnectingTypeView();
  if (!co_await EnsureDiskSpace()) co_return noDiskSpace;
  if (const int failure = co_await RequestMakeSession()) co_return failure;
  const Models::SignUpRequest request{nickName, Utility::GetPlatformId(), Brimwold::Owner::GetGuid(), PushMessagingManager::DeviceToken()};
  const auto reply = co_await CallApi(request, Server::Account::AccountSignUpPost);
  if (!reply) co_return reply.ResultCode;
  // The server has created the account by now, so this must finish before 0 is returned:
  // RequestLogin() depends on the saved account.
  co_await KeepAccount({reply->User->UserId, reply->Uuid, reply->User->PublicUserId, reply->BrimwoldGuid});
  co_return 0;
}

bool UserRegisterModel::IsOverrideResultCode(int resultCode) {
  return resultCode == AppResultCode::IncludeNgWord || resultCode == AppResultCode::InvalidNameString ||
         resultCode == AppResultCode::TooLongText;
}

// If the name is rejected, shows the error, but lets the player try another one.
Task<NetworkModelBase::Checked> UserRegisterModel::CheckResponse(Server::ApiResponse<> response) {
  if (!IsOverrideResultCode(response.ResultCode))
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  co_await ShowApiErrorDialog(response.ResultCode);
  co_return Checked(ReactionType::None, false);
}

// ---------------------------------------------------------------- login

Task<int> UserLoginModel::RequestLogin() {
  const auto overlay = LoadingManager::CreateConnectingTypeView();
  if (const int failure = co_await RequestMakeSession()) co_return failure;
  // Needs a saved account: an empty optional must not be dereferenced, so check LocalUserData()
  // before calling RequestLogin().
  const auto& user = *LocalUserData();
  const Models::LoginRequest request{user.UUID, user.UserID, Utility::GetPlatformId(), Brimwold::Owner::GetGuid(),
                                     Utility::GetLanguage()};
  const auto login = co_await CallApi(request, Server::Account::AccountLoginPost);
  if (!login) co_return login.ResultCode;
  const auto house = co_await CallApi(Server::Vuvo::VuvoGetUserAgitsPost);
  if (!house) co_return house.ResultCode;
  FillStores(*login.Data, *house.Data);
  co_return 0;
}

Task<bool> UserLoginModel::OpenTutorialGacha() {
  return DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName::GachaTop, GachaArguments::CreateTutorialArguments());
}

// Replaces all data of the account that was logged in before.
void UserLoginModel::FillStores(const Models::LoginResponse& login, const Models::GetUserAgitsResponse& house) {
  UpdateUser(login.User);
  UpdateUserDecks(login.UserDecks);
  GetDataStore<Model::Item::ItemDataStore>().Set(login.UserItems, true);
  GetDataStore<Model::Character::PersonDataStore>().Set(login.UserPersons);
  GetDataStore<Model::Still::StillDataStore>().Set(login.UserStills);
  auto& characters = GetDataStore<Model::Character::CharacterDataStore>();
  characters.Set(login.UserCharacters);
  // These settings come from the second response, not from the login; clearing first keeps entries
  // of the previous account from staying behind.
  characters.ClearVuvoCharacters();
  characters.SetVuvoCharacters(house.UserCharacterVuvoSettings);
  GetDataStore<Model::Still::StillBoardDataStore>().Set(login.UserStillBoards);
  GetDataStore<Model::QuestDataStore>().Set(login.UserQuestEpisodes);
  GetDataStore<Model::Gallery::GalleryBonusDataStore>().Set(login.UserGalleryBonuses);
  GetDataStore<Model::Skill::BattleSkillDataStore>().Set(login.UserSkills);
  GetDataStore<Model::Vuvo::InteriorDataStore>().Set(login.UserInteriors);
  GetDataStore<Model::UserFirstTutorialDataStore>().Set(login.UserFirstTutorials);
  GetDataStore<Model::Gallery::GalleryStillDataStore>().Set(login.UserStillGalleries);
  GetDataStore<Model::Item::ItemGetPlaceDataStore>().NextUpdateTime.reset();  // forces a reload, which also updates the daily quests

  auto& vip = GetDataStore<Model::UserVipDataStore>();
  vip.SetVipDailyLog(login.UserVipDailyLog);
  // Both levels are the current one, so the data shows no rise: at level 3 it starts with 3, 3.
  vip.SetVipClassupData({login.User->VipLevel, login.User->VipLevel, login.User->Crystal});
  UpdateUserVipEffects(login.UserVipEffects);  // OnDestroy() then recalculates all battle powers

  GetDataStore<Model::HomeDataStore>().Reset(GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->DateTime);

  auto& user = GetDataStore<Model::UserDataStore>();
  // Ends the method for an account that isn't in the tutorial, so steps meant for all accounts
  // belong above this line.
  if (*user.TutorialState != AppConst::TutorialState::Running) return;
  // Moves a running tutorial to the step it resumes from: if the row of step 12 had 10 as its
  // ReturnTutorialId, the player would continue at 10. Without a row, the id stays unchanged.
  if (const auto step = MasterDataManager::Get<MasterData::Tutorials>().ListByKey(*user.TutorialId))
    user.TutorialId.Set(MasterConst::TutorialId(step->ReturnTutorialId));
}

}  // namespace Velnor
