#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetUserQuestsResponse {
  List<UserQuestEpisode> UserQuestEpisodes;
  WIRE(UserQuestEpisodes)
};

struct StartQuestRequest {
  int32_t QuestEpisodeId{}, UserDeckId{};
  WIRE(QuestEpisodeId, UserDeckId)
};

struct StartQuestResponse {
  int64_t UserQuestTransactionId{};
  int32_t NormalDropItemCount{}, RareDropItemCount{};
  WIRE(UserQuestTransactionId, NormalDropItemCount, RareDropItemCount)
};

struct SaveQuestRequest {
  int64_t UserQuestTransactionId{};
  Record<Models::QuestBattleResult> QuestBattleResult;
  WIRE(UserQuestTransactionId, QuestBattleResult)
};

struct SaveQuestResponse {
  int32_t IsFirstClear{}, QuestClearRankId{};
  std::optional<int32_t> ReleasedSeasonId, ReleasedChapterId, ReleasedEpisodeId;
  Record<Models::User> User;
  List<UserQuestEpisode> UserQuestEpisodes;
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  List<UserPerson> UserPersons;
  List<UserStill> UserStills;
  List<UserInterior> UserInteriors;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserSkill> UserSkills;
  List<UserVipEffect> UserVipEffects;
  List<CommonItem> DropItems;
  WIRE(IsFirstClear, QuestClearRankId, ReleasedSeasonId, ReleasedChapterId, ReleasedEpisodeId, User, UserQuestEpisodes,
       UserItems, UserCharacters, UserPersons, UserStills, UserInteriors, UserGalleryBonuses, UserSkills, UserVipEffects,
       DropItems)
};

struct SaveScenarioQuestRequest {
  int32_t QuestEpisodeId{};
  WIRE(QuestEpisodeId)
};

struct SaveScenarioQuestResponse {
  std::optional<int32_t> ReleasedSeasonId, ReleasedChapterId;
  Record<Models::User> User;
  List<UserQuestEpisode> UserQuestEpisodes;
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  List<UserPerson> UserPersons;
  List<UserStill> UserStills;
  List<UserInterior> UserInteriors;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserSkill> UserSkills;
  List<UserVipEffect> UserVipEffects;
  WIRE(ReleasedSeasonId, ReleasedChapterId, User, UserQuestEpisodes, UserItems, UserCharacters, UserPersons, UserStills,
       UserInteriors, UserGalleryBonuses, UserSkills, UserVipEffects)
};

struct SkipQuestRequest {
  int32_t QuestEpisodeId{}, UserDeckId{}, SkipCount{}, ActionPoint{};
  WIRE(QuestEpisodeId, UserDeckId, SkipCount, ActionPoint)
};

struct SkipQuestResponse {
  Record<Models::User> User;
  List<UserQuestEpisode> UserQuestEpisodes;
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  List<UserPerson> UserPersons;
  List<UserStill> UserStills;
  List<UserInterior> UserInteriors;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserSkill> UserSkills;
  List<UserVipEffect> UserVipEffects;
  List<List<CommonItem>> DropItems;
  WIRE(User, UserQuestEpisodes, UserItems, UserCharacters, UserPersons, UserStills, UserInteriors, UserGalleryBonuses,
       UserSkills, UserVipEffects, DropItems)
};

struct ContinueQuestRequest {
  int32_t QuestType{};
  int64_t UserQuestTransactionId{};
  WIRE(QuestType, UserQuestTransactionId)
};

struct GetUserAdventQuestsResponse {
  List<EventQuestSchedule> EventQuestSchedules;
  List<AdventSchedule> AdventSchedules;
  List<AdventQuest> AdventQuests;
  List<AdventQuestMissionReward> AdventQuestMissionRewards;
  List<AdventQuestDropItem> AdventQuestDropItems;
  List<EventQuestReward> EventQuestRewards;
  List<UserAdventQuest> UserAdventQuests;
  List<UserEventRewardHistory> UserEventRewardHistories;
  List<UserVipEffect> UserVipEffects;
  WIRE(EventQuestSchedules, AdventSchedules, AdventQuests, AdventQuestMissionRewards, AdventQuestDropItems, EventQuestRewards,
       UserAdventQuests, UserEventRewardHistories, UserVipEffects)
};

struct StartAdventQuestRequest {
  int32_t AdventQuestId{}, UserDeckId{};
  WIRE(AdventQuestId, UserDeckId)
};

struct StartAdventQuestResponse {
  int64_t UserAdventQuestTransactionId{};
  int32_t NormalDropItemCount{}, RareDropItemCount{};
  WIRE(UserAdventQuestTransactionId, NormalDropItemCount, RareDropItemCount)
};

struct SaveAdventQuestRequest {
  int64_t UserAdventQuestTransactionId{};
  Record<Models::QuestBattleResult> QuestBattleResult;
  WIRE(UserAdventQuestTransactionId, QuestBattleResult)
};

struct SaveAdventQuestResponse {
  int32_t IsFirstClear{}, IsAllDifficultyClear{}, QuestClearRankId{};
  Record<Models::User> User;
  List<UserAdventQuest> UserAdventQuests;
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  List<UserPerson> UserPersons;
  List<UserStill> UserStills;
  List<UserInterior> UserInteriors;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserSkill> UserSkills;
  List<UserVipEffect> UserVipEffects;
  List<CommonItem> DropItems;
  List<UserEventRewardHistory> UserEventRewardHistories;
  int32_t GetEventPoint{};
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  WIRE(IsFirstClear, IsAllDifficultyClear, QuestClearRankId, User, UserAdventQuests, UserItems, UserCharacters, UserPersons,
       UserStills, UserInteriors, UserGalleryBonuses, UserSkills, UserVipEffects, DropItems, UserEventRewardHistories,
       GetEventPoint, UserEventRankingObject)
};

struct SkipAdventQuestRequest {
  int32_t AdventQuestId{}, UserDeckId{}, SkipCount{}, ActionPoint{};
  WIRE(AdventQuestId, UserDeckId, SkipCount, ActionPoint)
};

struct SkipAdventQuestResponse {
  Record<Models::User> User;
  List<UserAdventQuest> UserAdventQuests;
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  List<UserPerson> UserPersons;
  List<UserStill> UserStills;
  List<UserInterior> UserInteriors;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserSkill> UserSkills;
  List<UserVipEffect> UserVipEffects;
  List<List<CommonItem>> DropItems;
  List<UserEventRewardHistory> UserEventRewardHistories;
  int32_t GetEventPoint{};
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  WIRE(User, UserAdventQuests, UserItems, UserCharacters, UserPersons, UserStills, UserInteriors, UserGalleryBonuses,
       UserSkills, UserVipEffects, DropItems, UserEventRewardHistories, GetEventPoint, UserEventRankingObject)
};

}  // namespace Models

namespace Quest {
inline constexpr Endpoint<ApiModel, Models::GetUserQuestsResponse> QuestGetUserQuestsPost{"/quest/get_user_quests"};
inline constexpr Endpoint<Models::StartQuestRequest, Models::StartQuestResponse> QuestStartQuestPost{"/quest/start_quest"};
inline constexpr Endpoint<Models::SaveQuestRequest, Models::SaveQuestResponse> QuestSaveQuestPost{"/quest/save_quest"};
inline constexpr Endpoint<Models::SaveScenarioQuestRequest, Models::SaveScenarioQuestResponse>
    QuestSaveScenarioQuestPost{"/quest/save_scenario_quest"};
inline constexpr Endpoint<Models::SkipQuestRequest, Models::SkipQuestResponse> QuestSkipQuestPost{"/quest/skip_quest"};
inline constexpr Endpoint<Models::ContinueQuestRequest, Models::RecoverActionPointResponse>
    QuestContinueQuestPost{"/quest/continue_quest"};
}  // namespace Quest

namespace Advent {
inline constexpr Endpoint<ApiModel, Models::GetUserAdventQuestsResponse>
    AdventGetUserAdventQuestsPost{"/advent/get_user_advent_quests"};
inline constexpr Endpoint<Models::StartAdventQuestRequest, Models::StartAdventQuestResponse>
    AdventStartAdventQuestPost{"/advent/start_advent_quest"};
inline constexpr Endpoint<Models::SaveAdventQuestRequest, Models::SaveAdventQuestResponse>
    AdventSaveAdventQuestPost{"/advent/save_advent_quest"};
inline constexpr Endpoint<Models::SkipAdventQuestRequest, Models::SkipAdventQuestResponse>
    AdventSkipAdventQuestPost{"/advent/skip_advent_quest"};
}  // namespace Advent

}  // namespace Server
