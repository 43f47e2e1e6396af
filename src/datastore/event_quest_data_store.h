#pragma once
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/endpoints/event.h"

namespace Velnor::Model {

// Events with their rewards and the player's progress. Some may not be open: screens check the dates.
class EventQuestDataStore final : public DataStoreBase {
 public:
  EventQuestDataStore();

  Collection<std::vector<EventQuestSchedule>> EventQuestSchedules{this};
  Records<EventQuestEpisode> EventQuestEpisodes{this};
  Collection<std::vector<EventQuestMissionReward>> EventQuestMissionRewards{this};
  Collection<std::vector<EventQuestReward>> EventQuestRewards{this};  // for event points
  Collection<std::vector<EventRankingReward>> EventRankingRewards{this};
  Collection<std::vector<EventQuestDropItem>> EventQuestDropItems{this};

  Records<UserEventQuestEpisode> UserEventQuestEpisodes{this};                       // the player's progress, by episode
  Records<std::vector<UserEventRewardHistory>> UserEventQuestRewardHistories{this};  // received point rewards, by schedule
  Records<UserEventRankingObject> UserEventRankings{this};                           // the player's points, by schedule

  // Saved on the device, by schedule: whether the player hasn't opened it yet, and how many of the received rewards the player has seen.
  NewSchedules NewEventSchedulesDict{this, StorageKey::NewEventScheduleIdsKey,
                                     "存在しないEventScheduleIdに設定しています EventQuestDataStore SaveNewEvenQuestSchedule {schedule.id}"};
  SavedCollection<std::map<int, int>> ReceivableRewardCountDict{this, StorageKey::NewEventReceivableRewardCountsKey};

  void Set(const GetUserEventsResponse& response);
  void SetEventQuestSchedules(const List<EventQuestSchedule>& schedules);
  void SetEventQuestEpisodes(const List<EventQuestEpisode>& episodes);
  void SetEventQuestRewards(const List<EventQuestReward>& rewards);

  void Apply(const std::vector<UserEventQuestEpisode>& episodes);
  void ApplyUserEventRewardHistories(const std::vector<UserEventRewardHistory>& histories);
  void ApplyUserEventRankingObject(const Record<UserEventRankingObject>& userRanking);

  int GetPointByEventScheduleId(int eventId) const;  // points that the player can spend
  int GetTotalPoint(int eventId) const;              // all points earned, which determine rewards and ranking
  int GetNextRewardScore(int eventId) const;   // points missing for the next reward; 0: none is left
  int ReceivableRewardCount(int eventId) const;  // rewards received since the player last looked at them
  bool IsNewEventSchedule() const { return NewEventSchedulesDict.HasNew(*EventQuestSchedules); }
  void SaveNewEventQuestSchedule(int id, bool isNew) { NewEventSchedulesDict.Save(id, isNew); }
  void SaveReceivableRewardCount(int eventId, int count);  // raises the number of seen rewards; 0 for a new event
};

}  // namespace Velnor::Model
