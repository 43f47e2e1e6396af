/*
 * Loads the profile of a player or an NPC, shows it, and lets players edit their own name,
 * introduction and icon. The presenter asks the model for the data and passes the model's
 * UserProfile and Icon to the view, which redraws everything from them. An edit goes from a dialog
 * to the server and, only if that succeeds, into the model, after which the view is drawn again.
 * NPC data is converted to the same structure as a player's, so the view needs no separate path
 * for it.
 */
#include "home/profile.h"

#include <array>

#include "calls/network_model_base.h"
#include "common/constants/player.h"
#include "common/constants/quests.h"
#include "common/game_constants.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/api_access_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "engine/base/random.h"
#include "framework/files/save_utility.h"
#include "home/profile_dialogs.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/roster.h"
#include "net/endpoints/account.h"
#include "net/endpoints/pvp.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

using namespace Server::Const;

// Holds the data on display and makes the server calls. Each call returns false on failure and
// then leaves UserProfile and Icon as they were.
class ProfileModel : public NetworkModelBase {
 public:
  Models::GetUserProfileResponse UserProfile;
  UserProfileIcon Icon;  // the one in use
  LAYOUT_OF(NetworkModelBase, ProfileModel);

  Task<bool> GetUserProfile(int userId);
  Task<bool> GetNpcProfile(int rankingId);
  Task<bool> SaveNicknameAPICall(std::string nickname);
  Task<bool> SaveIntroductionAPICall(std::string text);
  Task<bool> SaveIconAPICall(UserProfileIcon icon);

 private:
  static std::string GetNpcUserId(int npcId);
};

Task<bool> ProfileModel::GetUserProfile(int userId) {
  const auto reply = co_await CallApi(Models::GetUserProfileRequest{.SelectUserId = userId}, Server::User::UserGetUserProfilePost);
  if (!reply) co_return false;
  UserProfile = *reply.Data;
  // While Icon has no id, the first icon serves as a fallback until the one in use turns up. With
  // icons 3, 5 and 8 and 5 in use, Icon becomes 3, then 5, and 8 is passed over. This has to run
  // before the removal below, which may drop the icon in use from the list.
  for (auto& icon : UserProfile.UserProfileIcons)
    if (icon.Id == UserProfile.UserProfileIconId || !Icon.Id) Icon = icon;
  // Removes the icons of teams without their own emblem, except that of team 900, which represents them all.
  std::erase_if(UserProfile.UserProfileIcons, [](auto& icon) {
    if (icon.CategoryId != AppConst::ProfileIconCategories::Team) return false;
    const auto team = MasterDataManager::Get<MasterData::Teams>().ListByKey(icon.ReferenceId);
    // A team that isn't in the master data loses its icon too, and the test for it has to come
    // before the pointer is read.
    return !team || (team->IconName == "other" && team->Id != 900);
  });
  co_return true;
}

// Returns the player id that an NPC's profile shows. The server has none, so it is generated once and saved on this device.
std::string ProfileModel::GetNpcUserId(int npcId) {
  // The ids of all NPCs lie in one map under one key, so it is loaded and saved as a whole.
  auto known = VelnorSaveUtility::LoadOrDefault<std::map<int32_t, std::string>>(StorageKey::NpcUserIdsKey);
  // Adds an empty string for an NPC not seen before, which marks its id as not generated yet. As a
  // reference into the map, it also puts the new id into what is saved below.
  auto& id = known[npcId];
  if (id.empty()) {
    for (int i = 0; i < 8; ++i) id += "0123456789ABCDEF"[Random::Range(0, 16)];
    VelnorSaveUtility::Save(StorageKey::NpcUserIdsKey, known);
  }
  return id;
}

Task<bool> ProfileModel::GetNpcProfile(int rankingId) {
  const auto reply = co_await CallApi(Models::GetPvpNpcProfileRequest{.PvpRankingId = rankingId}, Server::Pvp::PvpGetPvpNpcProfilePost);
  if (!reply || !reply->PvpNpcProfile) co_return false;
  const auto& npc = *reply->PvpNpcProfile;
  // Has no id of its own. The category and the reference are enough to load the image.
  Icon = {.CategoryId = npc.ProfileIconCategoryId, .ReferenceId = npc.ProfileIconReferenceId};
  // Replaces the whole profile. Fields not named here get their defaults, so nothing of an earlier
  // profile remains, such as its icon list or the date of the next name change. The three counts
  // are in order of difficulty, as the view expects.
  UserProfile = {.PublicUserId = GetNpcUserId(npc.PvpInitialNpcId), .Nickname = npc.Nickname,
                 .Level = npc.Level, .ProfileText = npc.ProfileText,
                 .QuestClearCounts = {npc.QuestNormalClearCount, npc.QuestHardClearCount, npc.QuestVeryHardClearCount},
                 .QuestCompleteCounts = {npc.QuestNormalCompleteCount, npc.QuestHardCompleteCount, npc.QuestVeryHardCompleteCount},
                 .PvpRank = npc.PvpRank, .PvpDeckMemberValue = npc.MemberCount, .PvpRankingRank = npc.Rank,
                 .PvpRankingTotalPower = npc.BattlePower, .PvpRankingTotalWin = npc.TotalWin, .UserVuvoLevel = npc.VuvoLevel};
  co_return true;
}

Task<bool> ProfileModel::SaveNicknameAPICall(std::string nickname) {
  const auto reply = co_await CallApi(Models::SaveNicknameRequest{.Nickname = nickname}, Server::User::UserSaveNicknamePost);
  if (!reply) co_return false;
  // Updates every label that subscribes to the nickname, such as the one on PlayerPlate. The copy
  // in UserProfile is for this screen, which redraws without loading the profile again.
  Model::GetDataStore<Model::UserDataStore>().Nickname.Set(nickname);
  UserProfile.Nickname = nickname;
  // Starts the new waiting time for the name button. If the reply has no user, the earlier date
  // stays.
  if (reply->User) UserProfile.NextNicknameChangedAt = reply->User->NextNicknameChangedAt;
  co_return true;
}
Task<bool> ProfileModel::SaveIntroductionAPICall(std::string text) {
  const auto reply = co_await CallApi(Models::SaveProfileTextRequest{.ProfileText = text}, Server::User::UserSaveProfileTextPost);
  if (reply) UserProfile.ProfileText = text;
  co_return bool(reply);
}
Task<bool> ProfileModel::SaveIconAPICall(UserProfileIcon icon) {
  const auto reply = co_await CallApi(Models::SaveProfileIconRequest{.UserProfileIconId = icon.Id}, Server::User::UserSaveProfileIconPost);
  // The server only needs the id, but the whole icon is kept because the view loads the image by
  // category and reference.
  if (reply) Icon = icon;
  co_return bool(reply);
}

// ---------------------------------------------------------------- profile view

static std::string NumberOrNone(int number, const char* format) {
  // Values below 1 count as not set: 0 gives the placeholder text, 1 is formatted.
  return number < 1 ? Text("COMMON_PARAMETER_INIT") : TextManager::Format(format, number);
}

// Picks the largest unit that fits at least once: 90000 seconds use DAYS, 7200 use HOURS, and 59
// use MINUTES. Exactly 86400 already counts as DAYS.
static std::string UntilNextName(TimeSpan left) {
  const char* unit = left.TotalSeconds() >= 86400 ? "DAYS" : left.TotalSeconds() >= 3600 ? "HOURS" : "MINUTES";
  return TextManager::Format(std::string("PROFILE_NAME_CHANGE_DATE_REMAIN_TIME_FORMAT_") + unit, left);
}

class ProfileView : public ViewBase {
 public:
  Ref<VelnorButton> nicknameChangeButton, introductionChangeButton, iconChangeButton;
  LAYOUT_OF(ViewBase, ProfileView, iconImage, emblemImage, nicknameText, nextNicknameText, playerLevelText, vuvoLevelText, introductionText,
            playerIdText, storyClearTexts, storyCompleteTexts, pvpTexts, nicknameChangeButton, introductionChangeButton, iconChangeButton);

  // Has to be called before Show, which looks at the introduction button to tell whether the
  // profile is the player's own.
  void SetButtonsActive(bool isOwn) {
    for (auto& button : {nicknameChangeButton, introductionChangeButton, iconChangeButton}) button->object->SetActive(isOwn);
    nextNicknameText->object->SetActive(isOwn);
  }
  void Show(const Models::GetUserProfileResponse& profile, const UserProfileIcon& icon);

 private:
  void LoadProfileImage(const UserProfileIcon& icon);
  Ref<Image> iconImage, emblemImage;
  Ref<Label> nicknameText, nextNicknameText, playerLevelText, vuvoLevelText, introductionText, playerIdText;
  std::vector<Ref<Label>> storyClearTexts, storyCompleteTexts;  // by difficulty
  std::vector<Ref<Label>> pvpTexts;  // rank, position, members, power, wins
  Subscription imageLoad;
};

// Emblems and other icons have separate images, of which one is active at a time. The picture is
// loaded into that one.
void ProfileView::LoadProfileImage(const UserProfileIcon& icon) {
  const bool isTeam = icon.CategoryId == AppConst::ProfileIconCategories::Team;
  iconImage->object->SetActive(!isTeam);
  emblemImage->object->SetActive(isTeam);
  imageLoad = ProfileImageLoader::LoadProfileImage(icon.ReferenceId, icon.CategoryId, isTeam ? *emblemImage : *iconImage);
}

// Sets every text anew from the given data and keeps none of it, so it can be called again after
// each edit.
void ProfileView::Show(const Models::GetUserProfileResponse& profile, const UserProfileIcon& icon) {
  LoadProfileImage(icon);
  nicknameText->text = profile.Nickname;
  playerLevelText->text = TextManager::Format("CHARACTER_PASSIVE_SKILL_LEVEL", profile.Level);
  vuvoLevelText->text = TextManager::Format("CHARACTER_PASSIVE_SKILL_LEVEL", profile.UserVuvoLevel);
  // The hint to write an introduction appears only where the player can edit it. Another player's
  // empty text stays empty.
  const bool showsPlaceholder = profile.ProfileText.empty() && introductionChangeButton->object->IsActive();
  introductionText->text = showsPlaceholder ? Text("PROFILE_INTRODUCTION_PLACEHOLDER") : std::string(profile.ProfileText);
  introductionText->tint = showsPlaceholder ? Color(0.5f, 0.5f, 0.6f) : Color();
  playerIdText->text = "ID " + profile.PublicUserId;

  // The server's time decides, so changing the device's clock doesn't shorten the wait.
  const DateTime now = Model::ServerNow();
  const auto next = profile.NextNicknameChangedAt;
  // Without a date there is no wait. With one, the difference passed to UntilNextName is never
  // negative, since this also tests that the date isn't past.
  const bool mustWait = next && *next >= now;
  nextNicknameText->text = mustWait ? UntilNextName(*next - now) : Text("PROFILE_NAME_CHANGE_TEXT");
  // The button stays tappable while it is grayed out: the presenter then shows the reason instead
  // of the dialog.
  nicknameChangeButton->SetGrayout(mustWait);

  // Difficulty 1 is counted at index 0, so an episode of difficulty 2 raises battles[1]. Other
  // difficulties are left out, which keeps the index within the array.
  std::array<int, 3> battles{};  // episodes by difficulty, without scenarios
  for (auto& episode : MasterDataManager::Get<MasterData::QuestEpisodes>())
    if (episode.Type != AppConst::EpisodeType::Scenario && episode.Difficulty >= 1 && episode.Difficulty <= 3)
      ++battles[episode.Difficulty - 1];
  // Writes one fraction per label, for example 12 cleared of 40 episodes. Missing counts read as
  // 0, but battles has three entries, so a layout may have at most three labels per list.
  const auto show = [&](auto& labels, auto& counts) {
    for (std::size_t i = 0; i < labels.size(); ++i)
      labels[i]->text = TextManager::Format("COMMON_FRACTION", i < counts.size() ? counts[i] : 0, battles[i]);
  };
  show(storyClearTexts, profile.QuestClearCounts);
  show(storyCompleteTexts, profile.QuestCompleteCounts);

  // The order has to match that of pvpTexts, which may have at most five labels.
  const std::string pvp[] = {profile.PvpRank < 1 ? Text("COMMON_PARAMETER_INIT") : PvpRanksExtensions::NameOf(profile.PvpRank),
                             NumberOrNone(profile.PvpRankingRank, "PROFILE_FORMAT_RANKING"),
                             NumberOrNone(profile.PvpDeckMemberValue, "COMMON_SET_COMMA"),
                             NumberOrNone(profile.PvpRankingTotalPower, "COMMON_SET_COMMA"),
                             NumberOrNone(profile.PvpRankingTotalWin, "COMMON_SET_COMMA")};
  for (std::size_t i = 0; i < pvpTexts.size(); ++i) pvpTexts[i]->text = pvp[i];
}

// ---------------------------------------------------------------- screen

class ProfilePresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, ProfilePresenter, view, model);

  Task<> Enter() override {
    // Without arguments the screen shows the player's own profile, with the edit buttons.
    const auto arguments = GameManager::GetArguments<ProfileSceneArguments>().value_or(
        ProfileSceneArguments{.SelectUserId = *Model::GetDataStore<Model::UserDataStore>().UserId, .IsOwnData = true});
    const bool isLoaded = arguments.IsNpc ? co_await model->GetNpcProfile(arguments.SelectUserId)
                                         : co_await model->GetUserProfile(arguments.SelectUserId);
    // Leaves before anything is drawn, as there is no profile to show.
    if (!isLoaded) co_return ReturnToPreviousScreen();
    view->SetButtonsActive(arguments.IsOwnData);
    Show();
  }

 protected:
  void Initialize() override {
    view->nicknameChangeButton->OnClick().Subscribe([this] {
      if (view->nicknameChangeButton->IsGrayout()) OverLayText::Show(Text("PROFILE_ERROR_NICKNAME_CHANGE_PERIOD"));
      else ShowNicknameChangeDialog().Forget();
    }).AddTo(*this);
    view->introductionChangeButton->OnClick().Subscribe([this] { ShowIntroductionChangeDialog().Forget(); }).AddTo(*this);
    view->iconChangeButton->OnClick().Subscribe([this] { ShowIconChangeDialog().Forget(); }).AddTo(*this);
  }

 private:
  void Show() { view->Show(model->UserProfile, model->Icon); }

  // Opens an edit dialog. If the server rejects the input, the dialog stays open for another try.
  template <class View>
  Task<> Edit(typename View::Parameter parameter, std::function<Task<bool>(View&)> save) {
    // The parameter and the save function are taken by value, so they live in the coroutine while
    // the dialog is open, after the caller's temporaries are gone.
    const auto dialog = co_await CustomDialog<View>::Open(std::move(parameter));
    // 0 stands for the OK button and anything else for cancel, which skips saving and goes
    // straight to closing.
    while (co_await FirstOf(dialog->OnClickOkButton().First(), dialog->OnClickCancelButton().First()) == 0) {
      if (!co_await save(**dialog)) continue;
      // The save function has already updated the model, so the new value is on the screen before
      // the dialog closes.
      Show();
      break;
    }
    co_await dialog->Close();
  }
  Task<> ShowNicknameChangeDialog() {
    // The same limit goes into the note that the player reads and into the input field, so the two
    // can't differ.
    const int limit = Constants::GetInt("MAX_NICKNAME_TEXT_COUNT");
    // The values are positional and have to follow the order of the parameter type's fields.
    // PROFILE_ERROR_NICKNAME is only the beginning of a text key: FindError in the dialog appends
    // the kind of error.
    return Edit<ProfileNicknameChangeDialogView>(
        {Text("DIALOG_INPUT_NAME_PROFILE"), Text("DIALOG_INPUT_NAME_DESCRIPTION_PROFILE"),
         TextManager::Format("DIALOG_INPUT_NAME_WARNING_1_PROFILE", limit) + "　" + Text("DIALOG_INPUT_NAME_WARNING_2_PROFILE"),
         Text("DIALOG_PLACEHOLDER_NAME_PROFILE"), "PROFILE_ERROR_NICKNAME", model->UserProfile.Nickname, limit},
        [this](ProfileNicknameChangeDialogView& dialog) { return model->SaveNicknameAPICall(dialog.InputText()); });
  }
  Task<> ShowIntroductionChangeDialog() {
    const int limit = Constants::GetInt("MAX_PROFILE_TEXT_COUNT");
    // Passes the stored introduction, which may be empty, and not the placeholder that the view
    // shows in its place.
    return Edit<ProfileIntroductionChangeDialogView>(
        {Text("PROFILE_INTRODUCTION_TITLE"), Text("PROFILE_INTRODUCTION_MESSAGE"),
         TextManager::Format("DIALOG_INPUT_NAME_WARNING_1_PROFILE", limit), Text("PROFILE_INTRODUCTION_PLACEHOLDER"),
         "PROFILE_ERROR_INTRODUCTION", model->UserProfile.ProfileText, limit},
        [this](ProfileIntroductionChangeDialogView& dialog) { return model->SaveIntroductionAPICall(dialog.InputText()); });
  }
  Task<> ShowIconChangeDialog() {
    return Edit<ProfileIconChangeDialogView>(
        {model->Icon.Id, model->UserProfile.UserProfileIcons},
        [this](ProfileIconChangeDialogView& dialog) { return model->SaveIconAPICall(dialog.SelectedUserProfileIcon); });
  }

  Ref<ProfileView> view;
  Ref<ProfileModel> model;
};

class ProfileScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, ProfileScene);
};

}  // namespace Velnor
