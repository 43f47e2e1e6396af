#pragma once
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/endpoints/event.h"

namespace Velnor::Model {

// The events, what they give, and how far the player is. Which of them is open, the screens see from its dates.
class EventQuestDataStore final : public DataStoreBase {
 public:
  using Episode = Server::Models::UserEventQuestEpisode;
  using History = Server::Models::UserEventRewardHistory;
  using Ranking = Server::Models::UserEventRankingObject;

  Collection<std::vector<Server::Models::EventQuestSchedule>> EventQuestSchedules{this};
  Records<Server::Models::EventQuestEpisode> EventQuestEpisodes{this};
  Collection<std::vector<Server::Models::EventQuestMissionReward>> EventQuestMissionRewards{this};
  Collection<std::vector<Server::Models::EventQuestReward>> EventQuestRewards{this};  // for points
  Collection<std::vector<Server::Models::EventRankingReward>> EventRankingRewards{this};
  Collection<std::vector<Server::Models::EventQuestDropItem>> EventQuestDropItems{this};

  Records<Episode> UserEventQuestEpisodes{this};                        // by episode
  Records<std::vector<History>> UserEventQuestRewardHistories{this};  // by schedule: the rewards for points that were granted
  Records<Ranking> UserEventRankings{this};                             // by schedule

  // By schedule, on this device: whether it is new, and how many granted rewards the player has seen.
  NewSchedules NewEventSchedulesDict{this, "NewEventScheduleIds",
                                     "存在しないEventScheduleIdに設定しています EventQuestDataStore SaveNewEvenQuestSchedule {schedule.id}"};
  SavedCollection<std::map<int, int>> ReceivableRewardCountDict{this, "NewEventReceivableRewardCounts"};

  void Set(const Server::Models::GetUserEventsResponse& response);
  void SetEventQuestSchedules(const std::vector<Server::Models::EventQuestSchedule>& schedules);
  void SetEventQuestEpisodes(const std::vector<Server::Models::EventQuestEpisode>& episodes);
  void SetEventQuestRewards(const std::vector<Server::Models::EventQuestReward>& rewards);

  void Apply(const std::vector<Episode>& episodes);
  void ApplyUserEventRewardHistories(const std::vector<History>& histories);
  void ApplyUserEventRankingObject(const Orsik::Network::Record<Ranking>& userRanking);

  int GetPointByEventScheduleId(int eventId) const;
  bool IsNewEventSchedule() const { return NewEventSchedulesDict.HasNew(); }
  void SaveNewEventQuestSchedule(int id, bool isNew) { NewEventSchedulesDict.Save(id, isNew); }
  void SaveReceivableRewardCount(int eventId, int count);
};

}  // namespace Velnor::Model
