/*
 * Puts server data about advent quests into the store's containers. Set() spreads a full response
 * over them, using the two setters that also work alone, while ApplyDailyQuest() merges progress
 * records by quest.
 */
#include "datastore/advent_quest_data_store.h"

namespace Velnor::Model {

AdventQuestDataStore::AdventQuestDataStore() = default;

void AdventQuestDataStore::Set(const GetUserAdventQuestsResponse& response) {
  Refill(Quests, response.UserAdventQuests, &UserAdventQuest::AdventQuestId);
  SetAdventQuests(response.AdventQuests);
  SetAdventSchedules(response.AdventSchedules);
  Refill(AdventQuestMissionRewards, response.AdventQuestMissionRewards);
  Refill(AdventQuestDropItems, response.AdventQuestDropItems);
}

void AdventQuestDataStore::SetAdventSchedules(const List<AdventSchedule>& schedules) {
  // Both containers get the same list, since IsNewAdventSchedule() checks the stored schedules
  // against the dictionary.
  Refill(AdventQuestSchedules, schedules, &AdventSchedule::Id);
  AddSchedules(NewAdventSchedulesDict, schedules, true);
}

void AdventQuestDataStore::SetAdventQuests(const List<AdventQuest>& quests) {
  Refill(AdventQuestEpisodes, quests, &AdventQuest::Id);
}

void AdventQuestDataStore::ApplyDailyQuest(const std::vector<UserAdventQuest>& userAdventQuests) {
  Merge(Quests, userAdventQuests, &UserAdventQuest::AdventQuestId);
}

std::vector<UserAdventQuest> AdventQuestDataStore::GetUserAdventQuestsByScheduleId(int scheduleId) const {
  std::vector<UserAdventQuest> found;
  // Records are keyed by quest, so finding those of a schedule takes a full pass; the result holds
  // copies and may be empty.
  for (auto& [id, quest] : *Quests)
    if (quest.AdventScheduleId == scheduleId) found.push_back(quest);
  return found;
}

}  // namespace Velnor::Model
