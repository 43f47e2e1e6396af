/*
 * Defines the calls for daily quests and event quests, including rankings and event rewards. A
 * battle takes two calls: the start call returns a transaction id, and the save call sends that id
 * back with the battle result. Skipping replaces both with a single call that returns the drops at
 * once, and scenario episodes are saved without a start call. Replies that hand out rewards derive
 * from Holdings and add the quest's own records to it.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetUserDailyQuestsResponse {
  List<UserDailyQuestSchedule> UserDailyQuestSchedules;
  List<UserDailyQuest> UserDailyQuests;
  List<UserVipEffect> UserVipEffects;
  WIRE(UserDailyQuestSchedules, UserDailyQuests, UserVipEffects)
};

struct StartDailyQuestRequest {
  int32_t DailyQuestId{}, UserDeckId{};
  WIRE(DailyQuestId, UserDeckId)
};

struct StartDailyQuestResponse {
  // Keep this id until the battle is over: SaveDailyQuestRequest needs it to say which start the
  // result belongs to.
  int64_t UserDailyQuestTransactionId{};
  int32_t NormalDropItemCount{}, RareDropItemCount{};
  WIRE(UserDailyQuestTransactionId, NormalDropItemCount, RareDropItemCount)
};

// Names neither quest nor deck. Both were sent at the start, and the transaction id is the link to
// them.
struct SaveDailyQuestRequest {
  int64_t UserDailyQuestTransactionId{};
  Record<Models::QuestBattleResult> QuestBattleResult;
  WIRE(UserDailyQuestTransactionId, QuestBattleResult)
};

struct SaveDailyQuestResponse : Holdings {
  // IsFirstClear is a number, not a bool, and is 0 until the reply sets it.
  int32_t IsFirstClear{}, QuestClearRankId{};
  Record<Models::UserDailyQuestSchedule> UserDailyQuestSchedule;
  Record<Models::UserDailyQuest> UserDailyQuest;
  List<UserVipEffect> UserVipEffects;
  List<CommonItem> DropItems;
  // WIRE_OF names the base first, as the list after it holds just the struct's own fields. The
  // fields of Holdings needn't be repeated here.
  WIRE_OF(Holdings, IsFirstClear, QuestClearRankId, UserDailyQuestSchedule, UserDailyQuest, UserVipEffects, DropItems)
};

struct SkipDailyQuestRequest {
  // Four numbers of the same type, so a mix-up compiles unnoticed. Set them by name. ActionPoint
  // is the cost that the player was shown.
  int32_t DailyQuestId{}, UserDeckId{}, SkipCount{}, ActionPoint{};
  WIRE(DailyQuestId, UserDeckId, SkipCount, ActionPoint)
};

struct SkipDailyQuestResponse : Holdings {
  Record<Models::UserDailyQuestSchedule> UserDailyQuestSchedule;
  Record<Models::UserDailyQuest> UserDailyQuest;
  List<UserVipEffect> UserVipEffects;
  // A list of lists, while SaveDailyQuestResponse has one flat list. Code that shows the drops of
  // a battle has to go through one more level here.
  List<List<CommonItem>> DropItems;
  WIRE_OF(Holdings, UserDailyQuestSchedule, UserDailyQuest, UserVipEffects, DropItems)
};

struct PurchaseRetryCountRequest {
  // This is the id of the schedule, not the DailyQuestId that the start and skip requests use.
  // Both are int32_t, so the compiler won't notice if they are swapped.
  int32_t DailyQuestScheduleId{}, Price{};
  WIRE(DailyQuestScheduleId, Price)
};

struct PurchaseRetryCountResponse {
  Record<Models::User> User;
  Record<Models::UserDailyQuestSchedule> UserDailyQuestSchedule;
  WIRE(User, UserDailyQuestSchedule)
};

// Delivers the event definitions and the player's progress in one reply: the lists whose names
// begin with User hold the player's part, the others describe the events.
struct GetUserEventsResponse {
  List<EventQuestSchedule> EventQuestSchedules;
  List<EventQuestEpisode> EventQuestEpisodes;
  List<EventQuestMissionReward> EventQuestMissionRewards;
  List<EventQuestReward> EventQuestRewards;
  List<EventRankingReward> EventRankingRewards;
  List<EventQuestDropItem> EventQuestDropItems;
  List<AdventSchedule> AdventSchedules;
  List<UserEventQuestEpisode> UserEventQuestEpisodes;
  List<UserEventRewardHistory> UserEventRewardHistories;
  List<UserEventRankingObject> UserEventRankingObjects;
  List<UserVipEffect> UserVipEffects;
  WIRE(EventQuestSchedules, EventQuestEpisodes, EventQuestMissionRewards, EventQuestRewards, EventRankingRewards,
       EventQuestDropItems, AdventSchedules, UserEventQuestEpisodes, UserEventRewardHistories, UserEventRankingObjects,
       UserVipEffects)
};

struct GetEventRankingsRequest {
  int32_t EventQuestScheduleId{};
  WIRE(EventQuestScheduleId)
};

struct GetEventRankingsResponse {
  // Both lists have the same element type, so one piece of display code can serve either.
  List<EventRankingObject> EventRankingObjects, EventMyRankingObjects;
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  WIRE(EventRankingObjects, EventMyRankingObjects, UserEventRankingObject)
};

struct StartEventQuestRequest {
  int32_t EventQuestEpisodeId{}, UserDeckId{};
  WIRE(EventQuestEpisodeId, UserDeckId)
};

struct StartEventQuestResponse {
  // Plays the same part as UserDailyQuestTransactionId but has its own name and endpoint: an event
  // battle must be saved through SaveEventQuestRequest.
  int64_t UserEventQuestTransactionId{};
  int32_t NormalDropItemCount{}, RareDropItemCount{};
  WIRE(UserEventQuestTransactionId, NormalDropItemCount, RareDropItemCount)
};

struct SaveEventQuestRequest {
  int64_t UserEventQuestTransactionId{};
  Record<Models::QuestBattleResult> QuestBattleResult;
  WIRE(UserEventQuestTransactionId, QuestBattleResult)
};

struct SaveEventQuestResponse : Holdings {
  int32_t IsFirstClear{}, QuestClearRankId{};
  // A list, where the daily quest reply has a single record, so be ready to update more than one
  // episode.
  List<UserEventQuestEpisode> UserEventQuestEpisodes;
  List<UserVipEffect> UserVipEffects;
  List<CommonItem> DropItems;
  List<UserEventRewardHistory> UserEventRewardHistories;
  // The points come separately from DropItems, so a result screen that goes through the drops
  // alone would miss them.
  int32_t GetEventPoint{};
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  WIRE_OF(Holdings, IsFirstClear, QuestClearRankId, UserEventQuestEpisodes, UserVipEffects, DropItems,
          UserEventRewardHistories, GetEventPoint, UserEventRankingObject)
};

// Has no transaction id and no battle result: a scenario episode isn't started first, so the
// episode id is all there is to send.
struct SaveEventScenarioQuestRequest {
  int32_t EventQuestEpisodeId{};
  WIRE(EventQuestEpisodeId)
};

// Has no drops, clear rank or event points, unlike the reply for a battle. Whatever was gained has
// to be read from Holdings.
struct SaveEventScenarioQuestResponse : Holdings {
  List<UserEventQuestEpisode> UserEventQuestEpisodes;
  List<UserVipEffect> UserVipEffects;
  WIRE_OF(Holdings, UserEventQuestEpisodes, UserVipEffects)
};

struct SkipEventQuestRequest {
  int32_t EventQuestEpisodeId{}, UserDeckId{}, SkipCount{}, ActionPoint{};
  WIRE(EventQuestEpisodeId, UserDeckId, SkipCount, ActionPoint)
};

// Has no IsFirstClear or QuestClearRankId, as no battle was fought. The other fields match those
// of SaveEventQuestResponse, except that DropItems is nested.
struct SkipEventQuestResponse : Holdings {
  List<UserEventQuestEpisode> UserEventQuestEpisodes;
  List<UserVipEffect> UserVipEffects;
  List<List<CommonItem>> DropItems;
  List<UserEventRewardHistory> UserEventRewardHistories;
  int32_t GetEventPoint{};
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  WIRE_OF(Holdings, UserEventQuestEpisodes, UserVipEffects, DropItems, UserEventRewardHistories, GetEventPoint,
          UserEventRankingObject)
};

}  // namespace Models

namespace DailyQuest {
inline constexpr Endpoint<ApiModel, Models::GetUserDailyQuestsResponse>
    DailyQuestGetUserDailyQuestsPost{"/daily_quest/get_user_daily_quests"};
// The start is a transaction, so giving up on it leads back to the title, and the next login loads
// the state that the server has.
inline constexpr Endpoint<Models::StartDailyQuestRequest, Models::StartDailyQuestResponse>
    DailyQuestStartDailyQuestPost{"/daily_quest/start_daily_quest", transaction};
// Not a transaction, because battle results are resent automatically. Marking it as one would send
// the player to the title over a result that can still get through.
inline constexpr Endpoint<Models::SaveDailyQuestRequest, Models::SaveDailyQuestResponse>
    DailyQuestSaveDailyQuestPost{"/daily_quest/save_daily_quest"};
inline constexpr Endpoint<Models::SkipDailyQuestRequest, Models::SkipDailyQuestResponse>
    DailyQuestSkipDailyQuestPost{"/daily_quest/skip_daily_quest", transaction};
inline constexpr Endpoint<Models::PurchaseRetryCountRequest, Models::PurchaseRetryCountResponse>
    DailyQuestPurchaseRetryCountPost{"/daily_quest/purchase_retry_count", transaction};
}  // namespace DailyQuest

namespace Event {
inline constexpr Endpoint<ApiModel, Models::GetUserEventsResponse> EventGetUserEventsPost{"/event/get_user_events"};
inline constexpr Endpoint<Models::GetEventRankingsRequest, Models::GetEventRankingsResponse>
    EventGetEventRankingsPost{"/event/get_event_rankings"};
inline constexpr Endpoint<Models::StartEventQuestRequest, Models::StartEventQuestResponse>
    EventStartEventQuestPost{"/event/start_event_quest", transaction};
inline constexpr Endpoint<Models::SaveEventQuestRequest, Models::SaveEventQuestResponse>
    EventSaveEventQuestPost{"/event/save_event_quest"};
// A transaction, unlike the save calls for battles: there is no battle result here that would be
// resent, and the call can grant rewards.
inline constexpr Endpoint<Models::SaveEventScenarioQuestRequest, Models::SaveEventScenarioQuestResponse>
    EventSaveEventScenarioQuestPost{"/event/save_event_scenario_quest", transaction, "通信失敗"};
inline constexpr Endpoint<Models::SkipEventQuestRequest, Models::SkipEventQuestResponse>
    EventSkipEventQuestPost{"/event/skip_event_quest", transaction};
}  // namespace Event

}  // namespace Server
