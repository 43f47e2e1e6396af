#include "datastore/advent_quest_data_store.h"

namespace Velnor::Model {

void AdventQuestDataStore::Set(const Server::Models::GetUserAdventQuestsResponse& response) {
  Refill(Quests, response.UserAdventQuests, &Quest::AdventQuestId);
  SetAdventQuests(response.AdventQuests);
  SetAdventSchedules(response.AdventSchedules);
  Refill(AdventQuestMissionRewards, response.AdventQuestMissionRewards);
  Refill(AdventQuestDropItems, response.AdventQuestDropItems);
}

void AdventQuestDataStore::SetAdventSchedules(const std::vector<Server::Models::AdventSchedule>& schedules) {
  Refill(AdventQuestSchedules, schedules, &Server::Models::AdventSchedule::Id);
  AddSchedules(NewAdventSchedulesDict, schedules, true);
}

void AdventQuestDataStore::SetAdventQuests(const std::vector<Server::Models::AdventQuest>& quests) {
  Refill(AdventQuestEpisodes, quests, &Server::Models::AdventQuest::Id);
}

void AdventQuestDataStore::ApplyDailyQuest(const std::vector<Quest>& userAdventQuests) {
  if (Merge(Quests, userAdventQuests, &Quest::AdventQuestId)) Quests.Notify();
}

std::vector<AdventQuestDataStore::Quest> AdventQuestDataStore::GetUserAdventQuestsByScheduleId(int scheduleId) const {
  std::vector<Quest> found;
  for (auto& [id, quest] : *Quests)
    if (quest.AdventScheduleId == scheduleId) found.push_back(quest);
  return found;
}

}  // namespace Velnor::Model
