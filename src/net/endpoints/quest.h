/*
 * Declares the bodies and endpoints for normal, scenario and advent quests. A battle quest takes
 * two calls: the start call returns a transaction id, and the save call sends an id of that name
 * back with the battle result. Scenario quests and skips need no such id and finish in one call.
 * The advent types mirror the normal ones but use their own id fields and add event points and
 * ranking data. The start, skip and scenario calls pass transaction, whereas both battle save
 * calls and the continue call leave that argument at its default.
 */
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
  // UserDeckId is 32-bit, although many other ids that begin with User, such as
  // UserQuestTransactionId, are 64-bit.
  int32_t QuestEpisodeId{}, UserDeckId{};
  WIRE(QuestEpisodeId, UserDeckId)
};

struct StartQuestResponse {
  // Keep this value until the quest is saved, since SaveQuestRequest and ContinueQuestRequest both
  // have a field for it.
  int64_t UserQuestTransactionId{};
  int32_t NormalDropItemCount{}, RareDropItemCount{};
  WIRE(UserQuestTransactionId, NormalDropItemCount, RareDropItemCount)
};

struct SaveQuestRequest {
  int64_t UserQuestTransactionId{};
  // The battle result is supplied by the caller here, the opposite of SavePvpRequest, whose
  // response reports the winner.
  Record<Models::QuestBattleResult> QuestBattleResult;
  WIRE(UserQuestTransactionId, QuestBattleResult)
};

struct SaveQuestResponse : Holdings {
  int32_t IsFirstClear{}, QuestClearRankId{};
  // Each is empty when there is nothing to report, and each has to be tested by itself, because
  // one may be set while the others are not.
  std::optional<int32_t> ReleasedSeasonId, ReleasedChapterId, ReleasedEpisodeId;
  List<UserQuestEpisode> UserQuestEpisodes;
  List<UserVipEffect> UserVipEffects;
  List<CommonItem> DropItems;
  WIRE_OF(Holdings, IsFirstClear, QuestClearRankId, ReleasedSeasonId, ReleasedChapterId, ReleasedEpisodeId, UserQuestEpisodes,
          UserVipEffects, DropItems)
};

struct SaveScenarioQuestRequest {
  // The episode id is the whole request: there is no start call for scenarios, so there is no
  // transaction id or battle result to send.
  int32_t QuestEpisodeId{};
  WIRE(QuestEpisodeId)
};

struct SaveScenarioQuestResponse : Holdings {
  // There is no ReleasedEpisodeId here, so code shared with SaveQuestResponse cannot count on that
  // field.
  std::optional<int32_t> ReleasedSeasonId, ReleasedChapterId;
  List<UserQuestEpisode> UserQuestEpisodes;
  List<UserVipEffect> UserVipEffects;
  WIRE_OF(Holdings, ReleasedSeasonId, ReleasedChapterId, UserQuestEpisodes, UserVipEffects)
};

struct SkipQuestRequest {
  // SkipCount and ActionPoint are separate inputs and neither is derived from the other here, so
  // the caller must set both or they stay 0.
  int32_t QuestEpisodeId{}, UserDeckId{}, SkipCount{}, ActionPoint{};
  WIRE(QuestEpisodeId, UserDeckId, SkipCount, ActionPoint)
};

struct SkipQuestResponse : Holdings {
  List<UserQuestEpisode> UserQuestEpisodes;
  List<UserVipEffect> UserVipEffects;
  // The drops are nested one level deeper than in SaveQuestResponse. With inner lists of three and
  // two items the outer size is 2 while the number of items is 5, so counting or showing all drops
  // means walking both levels.
  List<List<CommonItem>> DropItems;
  WIRE_OF(Holdings, UserQuestEpisodes, UserVipEffects, DropItems)
};

struct ContinueQuestRequest {
  // This request carries a quest type beside the transaction id, which the save requests do not
  // have.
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
  // The name differs from the field in StartQuestResponse but the type is the same 64-bit integer,
  // so the compiler will not notice if the two kinds of id are mixed up.
  int64_t UserAdventQuestTransactionId{};
  int32_t NormalDropItemCount{}, RareDropItemCount{};
  WIRE(UserAdventQuestTransactionId, NormalDropItemCount, RareDropItemCount)
};

struct SaveAdventQuestRequest {
  int64_t UserAdventQuestTransactionId{};
  Record<Models::QuestBattleResult> QuestBattleResult;
  WIRE(UserAdventQuestTransactionId, QuestBattleResult)
};

struct SaveAdventQuestResponse : Holdings {
  // IsAllDifficultyClear exists only for advent quests; in exchange, this response has none of the
  // Released ids of SaveQuestResponse.
  int32_t IsFirstClear{}, IsAllDifficultyClear{}, QuestClearRankId{};
  List<UserAdventQuest> UserAdventQuests;
  List<UserVipEffect> UserVipEffects;
  List<CommonItem> DropItems;
  List<UserEventRewardHistory> UserEventRewardHistories;
  int32_t GetEventPoint{};
  // Qualified because the member has the same name as its type.
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  WIRE_OF(Holdings, IsFirstClear, IsAllDifficultyClear, QuestClearRankId, UserAdventQuests, UserVipEffects, DropItems,
          UserEventRewardHistories, GetEventPoint, UserEventRankingObject)
};

struct SkipAdventQuestRequest {
  int32_t AdventQuestId{}, UserDeckId{}, SkipCount{}, ActionPoint{};
  WIRE(AdventQuestId, UserDeckId, SkipCount, ActionPoint)
};

struct SkipAdventQuestResponse : Holdings {
  List<UserAdventQuest> UserAdventQuests;
  List<UserVipEffect> UserVipEffects;
  // Nested in the same way as in SkipQuestResponse, while SaveAdventQuestResponse has a flat list.
  List<List<CommonItem>> DropItems;
  List<UserEventRewardHistory> UserEventRewardHistories;
  int32_t GetEventPoint{};
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  WIRE_OF(Holdings, UserAdventQuests, UserVipEffects, DropItems, UserEventRewardHistories, GetEventPoint,
          UserEventRankingObject)
};

}  // namespace Models

namespace Quest {
inline constexpr Endpoint<ApiModel, Models::GetUserQuestsResponse> QuestGetUserQuestsPost{"/quest/get_user_quests"};
inline constexpr Endpoint<Models::StartQuestRequest, Models::StartQuestResponse> QuestStartQuestPost{"/quest/start_quest", transaction};
// Only the path is given, so the transaction argument keeps its default, unlike the start call
// above.
inline constexpr Endpoint<Models::SaveQuestRequest, Models::SaveQuestResponse> QuestSaveQuestPost{"/quest/save_quest"};
inline constexpr Endpoint<Models::SaveScenarioQuestRequest, Models::SaveScenarioQuestResponse>
    QuestSaveScenarioQuestPost{"/quest/save_scenario_quest", transaction, "通信失敗"};
inline constexpr Endpoint<Models::SkipQuestRequest, Models::SkipQuestResponse>
    QuestSkipQuestPost{"/quest/skip_quest", transaction, "スキップAPIの呼び出しに失敗しました。"};
// Continuing answers with RecoverActionPointResponse and not with a quest type, so it returns no
// new transaction id field of the StartQuestResponse kind.
inline constexpr Endpoint<Models::ContinueQuestRequest, Models::RecoverActionPointResponse>
    QuestContinueQuestPost{"/quest/continue_quest"};
}  // namespace Quest

namespace Advent {
inline constexpr Endpoint<ApiModel, Models::GetUserAdventQuestsResponse>
    AdventGetUserAdventQuestsPost{"/advent/get_user_advent_quests"};
inline constexpr Endpoint<Models::StartAdventQuestRequest, Models::StartAdventQuestResponse>
    AdventStartAdventQuestPost{"/advent/start_advent_quest", transaction};
inline constexpr Endpoint<Models::SaveAdventQuestRequest, Models::SaveAdventQuestResponse>
    AdventSaveAdventQuestPost{"/advent/save_advent_quest"};
inline constexpr Endpoint<Models::SkipAdventQuestRequest, Models::SkipAdventQuestResponse>
    AdventSkipAdventQuestPost{"/advent/skip_advent_quest", transaction};
}  // namespace Advent

}  // namespace Server
