/*
 * Defines the calls that take a player from launch to the home screen, along with account
 * transfer, tutorial progress and the profile. Each call pairs request and response structs from
 * Models with a constant Endpoint object, which a caller invokes like a function and awaits. Data
 * passes from one call to the next: the Uuid that a sign-up returns is a field of the login
 * request, and the login reply then delivers the player's characters, decks, items and other
 * records. The Endpoint objects keep no state between calls.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetServerInfoRequest {
  String Uuid;
  int32_t UserId{}, PlatformId{};
  String Version;
  // WIRE is given nothing but the fields, so a field added to a struct has to be added to its list
  // too.
  WIRE(Uuid, UserId, PlatformId, Version)
};

struct GetServerInfoResponse {
  String ClientVersion, Hostname, ClientUpdateLocation, AssetBundleHostname, ResourcesHostname, SourceVersion, CommitHash;
  int32_t MaintenanceState{};
  String MasterCryptoKey;
  int32_t ForcedUpdate{};
  WIRE(ClientVersion, Hostname, ClientUpdateLocation, AssetBundleHostname, ResourcesHostname, SourceVersion, CommitHash,
       MaintenanceState, MasterCryptoKey, ForcedUpdate)
};

struct MakeSessionResponse {
  String SessionId, TemporaryCommonKey;
  WIRE(SessionId, TemporaryCommonKey)
};

struct GetBannerVersionsResponse {
  List<BannerVersion> BannerVersions;
  WIRE(BannerVersions)
};

struct SignUpRequest {
  String Nickname;
  int32_t PlatformId{};
  String BrimwoldUuid, DeviceToken;
  WIRE(Nickname, PlatformId, BrimwoldUuid, DeviceToken)
};

// Shared by sign-up and /inherit/inherit, so a change here affects both: an account that is taken
// over arrives in the same form as a new one.
struct SignUpResponse {
  // Models:: is needed because field and type have the same name, and C++ doesn't let a name
  // change its meaning within a struct. Fields named differently from their type, such as
  // UserDecks, do without it.
  Record<Models::UserIdentity> UserIdentity;
  Record<Models::User> User;
  String Uuid, BrimwoldGuid;
  WIRE(UserIdentity, User, Uuid, BrimwoldGuid)
};

struct LoginRequest {
  String Uuid;
  int32_t UserId{}, PlatformId{};
  String BrimwoldUuid, Language;
  WIRE(Uuid, UserId, PlatformId, BrimwoldUuid, Language)
};

// This reply is also what restores the local state after a transaction that the player gave up on.
struct LoginResponse {
  String IdentificationKey;
  Record<Models::User> User;
  List<UserCharacter> UserCharacters;
  List<UserDeck> UserDecks;
  List<UserItem> UserItems;
  List<UserStill> UserStills;
  List<UserStillBoard> UserStillBoards;
  List<UserQuestEpisode> UserQuestEpisodes;
  List<UserPerson> UserPersons;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserStillGallery> UserStillGalleries;
  List<UserSkill> UserSkills;
  List<UserInterior> UserInteriors;
  List<UserFirstTutorial> UserFirstTutorials;
  Record<Models::UserVipDailyLog> UserVipDailyLog;
  List<UserVipEffect> UserVipEffects;
  String BrimwoldGuid;
  WIRE(IdentificationKey, User, UserCharacters, UserDecks, UserItems, UserStills, UserStillBoards, UserQuestEpisodes,
       UserPersons, UserGalleryBonuses, UserStillGalleries, UserSkills, UserInteriors, UserFirstTutorials, UserVipDailyLog,
       UserVipEffects, BrimwoldGuid)
};

// A transfer takes two calls: this one sends a password and gets a code, then InheritRequest sends
// code and password together.
struct GetInheritCodeRequest {
  String BrimwoldUuid, BrimwoldGuid, BrimwoldPassword, Uuid;
  WIRE(BrimwoldUuid, BrimwoldGuid, BrimwoldPassword, Uuid)
};

struct GetInheritCodeResponse {
  String BrimwoldInheritCode;
  WIRE(BrimwoldInheritCode)
};

// Has no Uuid or UserId, unlike the login request: the Uuid comes back in SignUpResponse.
struct InheritRequest {
  int32_t PlatformId{};
  String BrimwoldUuid, BrimwoldInheritCode, BrimwoldPassword, DeviceToken;
  WIRE(PlatformId, BrimwoldUuid, BrimwoldInheritCode, BrimwoldPassword, DeviceToken)
};

struct SaveFirstTutorialRequest {
  int32_t SceneNumber{};
  WIRE(SceneNumber)
};

struct SaveFirstTutorialResponse {
  Record<Models::UserFirstTutorial> UserFirstTutorial;
  WIRE(UserFirstTutorial)
};

struct SaveTutorialRequest {
  int32_t TutorialId{};
  // Optional, so that a missing value can be told apart from 0.
  std::optional<int32_t> Value1, Value2;
  // Keys and fields pair up by position: the third key, value2, belongs to Value2. Adding or
  // moving a field means changing both lists in the same way.
  WIRE_KEYS("tutorial_id,value1,value2",
            TutorialId, Value1, Value2)
};

struct GetUserProfileRequest {
  int32_t SelectUserId{};
  WIRE(SelectUserId)
};

struct GetUserProfileResponse {
  String PublicUserId, Nickname;
  int32_t Level{}, UserProfileIconId{};
  String ProfileText;
  // Can be empty, so check it before reading the time.
  std::optional<DateTime> NextNicknameChangedAt;
  List<UserProfileIcon> UserProfileIcons;
  // Plain numbers without ids: the position in the list is all that tells the entries apart.
  List<int32_t> QuestClearCounts, QuestCompleteCounts;
  // IsChangedNickname is a number here, while the flags of GetHomeInfoResponse are bool.
  int32_t PvpRank{}, PvpDeckMemberValue{}, PvpRankingRank{}, PvpRankingTotalPower{}, PvpRankingTotalWin{},
      UserCharacterGalleryCount{}, UserStillGalleryCount{}, UserVuvoLevel{}, IsChangedNickname{};
  WIRE(PublicUserId, Nickname, Level, UserProfileIconId, ProfileText, NextNicknameChangedAt, UserProfileIcons, QuestClearCounts,
       QuestCompleteCounts, PvpRank, PvpDeckMemberValue, PvpRankingRank, PvpRankingTotalPower, PvpRankingTotalWin,
       UserCharacterGalleryCount, UserStillGalleryCount, UserVuvoLevel, IsChangedNickname)
};

struct SaveNicknameRequest {
  String Nickname;
  WIRE(Nickname)
};

struct SaveProfileIconRequest {
  int32_t UserProfileIconId{};
  WIRE(UserProfileIconId)
};

struct SaveProfileTextRequest {
  String ProfileText;
  WIRE(ProfileText)
};

struct GetHomeInfoResponse {
  int32_t NoticeCount{}, MissionCount{}, DeliveryItemCount{};
  List<OfferWall> OfferWalls;
  List<HomeBanner> HomeBanners;
  bool IsReceivePvpReward{}, IsReceiveVuvoReward{};
  std::optional<DateTime> NewGachaStartAt;
  bool IsExcahngeShop{};
  List<EventQuestSchedule> EventQuestSchedules;
  List<EventQuestEpisode> EventQuestEpisodes;
  List<AdventSchedule> AdventSchedules;
  List<AdventQuest> AdventQuests;
  List<Gacha> Gachas;
  List<UserVipEffect> UserVipEffects;
  WIRE(NoticeCount, MissionCount, DeliveryItemCount, OfferWalls, HomeBanners, IsReceivePvpReward, IsReceiveVuvoReward,
       NewGachaStartAt, IsExcahngeShop, EventQuestSchedules, EventQuestEpisodes, AdventSchedules, AdventQuests, Gachas,
       UserVipEffects)
};

struct GetLoginBonusResponse {
  Record<Models::User> User;
  List<UserLoginBonus> UserLoginBonuses;
  List<LoginBonus> LoginBonuses;
  List<LoginBonusItem> LoginBonusItems;
  WIRE(User, UserLoginBonuses, LoginBonuses, LoginBonusItems)
};

}  // namespace Models

namespace App {
inline constexpr Endpoint<Models::GetServerInfoRequest, Models::GetServerInfoResponse>
    AppGetServerInfoPost{"/app/get_server_info"};
// ApiModel stands in as the request type of calls without parameters. Endpoint has a default
// argument for the request, so AppMakeSessionPost() is enough.
inline constexpr Endpoint<ApiModel, Models::MakeSessionResponse> AppMakeSessionPost{"/app/make_session"};
// The values fill Endpoint's members in order, so the log text, which is third, can only be given
// after the second. !transaction is simply false, the same as the default.
inline constexpr Endpoint<ApiModel, Models::GetBannerVersionsResponse>
    AppGetBannerVersionsPost{"/app/get_banner_versions", !transaction, "バナーバージョンの取得に失敗しました。"};
// A Download rather than an Endpoint: the caller passes the path of the target file, and awaiting
// the call yields no response object.
inline constexpr Download AppGetMasterDataPost{"/app/get_master_data"};
}  // namespace App

namespace Account {
inline constexpr Endpoint<Models::SignUpRequest, Models::SignUpResponse> AccountSignUpPost{"/account/sign_up"};
inline constexpr Endpoint<Models::LoginRequest, Models::LoginResponse> AccountLoginPost{"/account/login"};
}  // namespace Account

namespace Inherit {
inline constexpr Endpoint<Models::GetInheritCodeRequest, Models::GetInheritCodeResponse>
    InheritGetInheritCodePost{"/inherit/get_inherit_code"};
inline constexpr Endpoint<Models::InheritRequest, Models::SignUpResponse> InheritInheritPost{"/inherit/inherit"};
}  // namespace Inherit

namespace Tutorial {
inline constexpr Endpoint<Models::SaveFirstTutorialRequest, Models::SaveFirstTutorialResponse>
    TutorialSaveFirstTutorialPost{"/tutorial/save_first_tutorial"};
// The response type is shared with the profile calls below and with the one that adds character
// places, so a change to it reaches them all.
inline constexpr Endpoint<Models::SaveTutorialRequest, Models::RecoverActionPointResponse>
    TutorialSaveTutorialPost{"/tutorial/save_tutorial"};
}  // namespace Tutorial

namespace User {
// Within Server, User is the name of this namespace, while the player's record is Models::User.
// Code at this level therefore has to write Models:: to get the record.
inline constexpr Endpoint<Models::GetUserProfileRequest, Models::GetUserProfileResponse>
    UserGetUserProfilePost{"/user/get_user_profile", !transaction, "ユーザー情報取得失敗"};
inline constexpr Endpoint<Models::SaveNicknameRequest, Models::RecoverActionPointResponse>
    UserSaveNicknamePost{"/user/save_nickname", !transaction, "ニックネーム更新失敗"};
inline constexpr Endpoint<Models::SaveProfileIconRequest, Models::RecoverActionPointResponse>
    UserSaveProfileIconPost{"/user/save_profile_icon", !transaction, "アイコン更新失敗"};
inline constexpr Endpoint<Models::SaveProfileTextRequest, Models::RecoverActionPointResponse>
    UserSaveProfileTextPost{"/user/save_profile_text", !transaction, "自己紹介更新失敗"};
// Sends no amount or price, so the result is known only from the reply.
inline constexpr Endpoint<ApiModel, Models::RecoverActionPointResponse>
    UserRecoverActionPointPost{"/user/recover_action_point", transaction};
}  // namespace User

namespace Home {
inline constexpr Endpoint<ApiModel, Models::GetHomeInfoResponse> HomeGetHomeInfoPost{"/home/get_home_info"};
// A transaction despite the "get" in its name: the call can grant a bonus, and the reply brings
// the player's User record along.
inline constexpr Endpoint<ApiModel, Models::GetLoginBonusResponse> HomeGetLoginBonusPost{"/home/get_login_bonus", transaction};
}  // namespace Home

}  // namespace Server
