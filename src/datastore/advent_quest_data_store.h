#pragma once
#include <ranges>

#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/endpoints/quest.h"

namespace Velnor::Model {

// Quests against a visiting rival, open for a limited time. Each schedule is part of an event.
class AdventQuestDataStore final : public DataStoreBase {
 public:
  AdventQuestDataStore();

  Records<AdventQuest> AdventQuestEpisodes{this};
  Records<AdventSchedule> AdventQuestSchedules{this};
  Collection<std::vector<AdventQuestMissionReward>> AdventQuestMissionRewards{this};
  Collection<std::vector<AdventQuestDropItem>> AdventQuestDropItems{this};
  Records<UserAdventQuest> Quests{this};  // the player's progress, by quest

  Held<bool> IsFirstClear{this}, IsAllDifficultyClear{this};  // results of the last quest played
  NewSchedules NewAdventSchedulesDict{
      this, StorageKey::NewAdventScheduleIdsKey,
      "存在しないAdventScheduleIdに設定しています AdventQuestDataStore SaveNewAdvenQuestSchedule {schedule.id}"};

  void Set(const GetUserAdventQuestsResponse& response);
  void SetAdventSchedules(const List<AdventSchedule>& schedules);
  void SetAdventQuests(const List<AdventQuest>& quests);
  void ApplyDailyQuest(const std::vector<UserAdventQuest>& userAdventQuests);

  bool IsNewAdventSchedule() const { return NewAdventSchedulesDict.HasNew(std::views::values(*AdventQuestSchedules)); }
  void SaveNewAdventQuestSchedule(int id, bool isNew) { NewAdventSchedulesDict.Save(id, isNew); }
  std::vector<UserAdventQuest> GetUserAdventQuestsByScheduleId(int scheduleId) const;
};

}  // namespace Velnor::Model
