#include "datastore/event_quest_data_store.h"

namespace Velnor::Model {

void EventQuestDataStore::Set(const Server::Models::GetUserEventsResponse& response) {
  SetEventQuestSchedules(response.EventQuestSchedules);
  AddSchedules(ReceivableRewardCountDict, response.EventQuestSchedules, 0);
  SetEventQuestEpisodes(response.EventQuestEpisodes);
  Refill(UserEventQuestEpisodes, response.UserEventQuestEpisodes, &Episode::EventQuestEpisodeId);
  Refill(EventQuestMissionRewards, response.EventQuestMissionRewards);
  SetEventQuestRewards(response.EventQuestRewards);
  Refill(EventRankingRewards, response.EventRankingRewards);
  Refill(EventQuestDropItems, response.EventQuestDropItems);
  UserEventQuestRewardHistories.Edit().clear();
  ApplyUserEventRewardHistories(response.UserEventRewardHistories);
  Refill(UserEventRankings, response.UserEventRankingObjects, &Ranking::EventQuestScheduleId);
}

void EventQuestDataStore::SetEventQuestSchedules(const std::vector<Server::Models::EventQuestSchedule>& schedules) {
  Refill(EventQuestSchedules, schedules);
  AddSchedules(NewEventSchedulesDict, schedules, true);
}

void EventQuestDataStore::SetEventQuestEpisodes(const std::vector<Server::Models::EventQuestEpisode>& episodes) {
  Refill(EventQuestEpisodes, episodes, &Server::Models::EventQuestEpisode::Id);
}

void EventQuestDataStore::SetEventQuestRewards(const std::vector<Server::Models::EventQuestReward>& rewards) {
  Refill(EventQuestRewards, rewards);
}

void EventQuestDataStore::Apply(const std::vector<Episode>& episodes) {
  if (Merge(UserEventQuestEpisodes, episodes, &Episode::EventQuestEpisodeId)) UserEventQuestEpisodes.Notify();
}

void EventQuestDataStore::ApplyUserEventRewardHistories(const std::vector<History>& histories) {
  for (auto& history : histories) {
    auto& known = UserEventQuestRewardHistories.Edit()[history.EventQuestScheduleId];
    if (std::ranges::find(known, history.Id, &History::Id) == known.end()) known.push_back(history);
  }
  UserEventQuestRewardHistories.Notify();
}

void EventQuestDataStore::ApplyUserEventRankingObject(const Orsik::Network::Record<Ranking>& userRanking) {
  if (!userRanking) return;
  UserEventRankings.Edit()[userRanking->EventQuestScheduleId] = *userRanking;
  UserEventRankings.Notify();
}

int EventQuestDataStore::GetPointByEventScheduleId(int eventId) const {
  const Ranking* ranking = UserEventRankings->Find(eventId);
  return ranking ? ranking->Point : 0;
}

void EventQuestDataStore::SaveReceivableRewardCount(int eventId, int count) {
  const auto [seen, isFirst] = ReceivableRewardCountDict.Edit().emplace(eventId, 0);
  if (!isFirst && seen->second >= count) return;
  if (!isFirst) seen->second = count;
  ReceivableRewardCountDict.NotifyAndSave();
}

}  // namespace Velnor::Model
