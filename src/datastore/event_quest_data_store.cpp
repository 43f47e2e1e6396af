/*
 * Copies event records from server responses into observable collections, and derives point and
 * reward counts from them on request. Set takes a full response, while the Apply methods merge
 * single changes. The number of received rewards that the player hasn't seen isn't stored: it is
 * the size of the event's reward history minus a count saved on the device. Set therefore has to
 * load the histories before it corrects that saved count.
 */
#include "datastore/event_quest_data_store.h"

namespace Velnor::Model {

EventQuestDataStore::EventQuestDataStore() = default;

void EventQuestDataStore::Set(const GetUserEventsResponse& response) {
  SetEventQuestSchedules(response.EventQuestSchedules);
  AddSchedules(ReceivableRewardCountDict, response.EventQuestSchedules, 0);
  SetEventQuestEpisodes(response.EventQuestEpisodes);
  Refill(UserEventQuestEpisodes, response.UserEventQuestEpisodes, &UserEventQuestEpisode::EventQuestEpisodeId);
  Refill(EventQuestMissionRewards, response.EventQuestMissionRewards);
  SetEventQuestRewards(response.EventQuestRewards);
  Refill(EventRankingRewards, response.EventRankingRewards);
  Refill(EventQuestDropItems, response.EventQuestDropItems);
  // Only a list that is present clears the known histories; the next call by itself only adds to
  // them.
  if (!response.UserEventRewardHistories.IsNull()) UserEventQuestRewardHistories.Edit().clear();
  ApplyUserEventRewardHistories(response.UserEventRewardHistories);
  for (auto& schedule : response.EventQuestSchedules) {
    const int unseen = ReceivableRewardCount(schedule.Id);
    if (unseen >= 0) continue;  // negative: the event has restarted, so the stored count is too high
    // Adding the negative difference lowers the saved count to the number received: with 2
    // received and 5 saved, unseen is -3 and 5 becomes 2.
    ReceivableRewardCountDict.Edit()[schedule.Id] += unseen;
    ReceivableRewardCountDict.NotifyAndSave();
  }
  Refill(UserEventRankings, response.UserEventRankingObjects, &UserEventRankingObject::EventQuestScheduleId);
}

void EventQuestDataStore::SetEventQuestSchedules(const List<EventQuestSchedule>& schedules) {
  Refill(EventQuestSchedules, schedules);
  AddSchedules(NewEventSchedulesDict, schedules, true);
}

void EventQuestDataStore::SetEventQuestEpisodes(const List<EventQuestEpisode>& episodes) {
  Refill(EventQuestEpisodes, episodes, &EventQuestEpisode::Id);
}

void EventQuestDataStore::SetEventQuestRewards(const List<EventQuestReward>& rewards) {
  Refill(EventQuestRewards, rewards);
}

void EventQuestDataStore::Apply(const std::vector<UserEventQuestEpisode>& episodes) {
  Merge(UserEventQuestEpisodes, episodes, &UserEventQuestEpisode::EventQuestEpisodeId);
}

void EventQuestDataStore::ApplyUserEventRewardHistories(const std::vector<UserEventRewardHistory>& histories) {
  for (auto& history : histories) {
    auto& known = UserEventQuestRewardHistories.Edit()[history.EventQuestScheduleId];
    // The id check lets the same history arrive twice without being counted twice in
    // ReceivableRewardCount.
    if (std::ranges::find(known, history.Id, &UserEventRewardHistory::Id) == known.end()) known.push_back(history);
  }
  UserEventQuestRewardHistories.Notify();
}

void EventQuestDataStore::ApplyUserEventRankingObject(const Record<UserEventRankingObject>& userRanking) {
  if (!userRanking) return;
  UserEventRankings.Edit()[userRanking->EventQuestScheduleId] = *userRanking;
  UserEventRankings.Notify();
}

int EventQuestDataStore::GetPointByEventScheduleId(int eventId) const {
  const UserEventRankingObject* ranking = UserEventRankings->Find(eventId);
  return ranking ? ranking->Point : 0;
}

int EventQuestDataStore::GetTotalPoint(int eventId) const {
  const UserEventRankingObject* ranking = UserEventRankings->Find(eventId);
  return ranking ? ranking->TotalPoint : 0;
}

int EventQuestDataStore::GetNextRewardScore(int eventId) const {
  const int total = GetTotalPoint(eventId);
  int next = 0;
  // Finds the lowest threshold above the total; next stays 0 until there is one. With a total of
  // 120 and rewards at 100, 200 and 300, next becomes 200 and the result is 80.
  for (auto& reward : *EventQuestRewards)
    if (reward.EventQuestScheduleId == eventId && reward.TotalPoint > total)
      next = next ? std::min(next, reward.TotalPoint) : reward.TotalPoint;
  return next ? next - total : 0;
}

int EventQuestDataStore::ReceivableRewardCount(int eventId) const {
  const auto* granted = UserEventQuestRewardHistories->Find(eventId);
  const auto seen = ReceivableRewardCountDict->find(eventId);
  return static_cast<int>(granted ? granted->size() : 0) - (seen == ReceivableRewardCountDict->end() ? 0 : seen->second);
}

void EventQuestDataStore::SaveReceivableRewardCount(int eventId, int count) {
  // For a new event this stores 0 and ignores count, so rewards already received still count as
  // unseen. Otherwise emplace changes nothing, and only a higher count is saved.
  const auto [seen, isFirst] = ReceivableRewardCountDict.Edit().emplace(eventId, 0);
  if (!isFirst && seen->second >= count) return;
  if (!isFirst) seen->second = count;
  ReceivableRewardCountDict.NotifyAndSave();
}

}  // namespace Velnor::Model
