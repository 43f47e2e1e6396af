#pragma once
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/endpoints/quest.h"

namespace Velnor::Model {

// Quests for a limited time, in schedules that belong to events.
class AdventQuestDataStore final : public DataStoreBase {
 public:
  using Quest = Server::Models::UserAdventQuest;

  Records<Server::Models::AdventQuest> AdventQuestEpisodes{this};
  Records<Server::Models::AdventSchedule> AdventQuestSchedules{this};
  Collection<std::vector<Server::Models::AdventQuestMissionReward>> AdventQuestMissionRewards{this};
  Collection<std::vector<Server::Models::AdventQuestDropItem>> AdventQuestDropItems{this};
  Records<Quest> Quests{this};  // the player's progress, by quest

  Observable<bool> IsFirstClear{this}, IsAllDifficultyClear{this};  // by the last battle
  NewSchedules NewAdventSchedulesDict{this, "NewAdventScheduleIds",
                                      "存在しないAdventScheduleIdに設定しています AdventQuestDataStore SaveNewAdvenQuestSchedule {schedule.id}"};

  void Set(const Server::Models::GetUserAdventQuestsResponse& response);
  void SetAdventSchedules(const std::vector<Server::Models::AdventSchedule>& schedules);
  void SetAdventQuests(const std::vector<Server::Models::AdventQuest>& quests);
  void ApplyDailyQuest(const std::vector<Quest>& userAdventQuests);

  void SaveNewAdventQuestSchedule(int id, bool isNew) { NewAdventSchedulesDict.Save(id, isNew); }
  std::vector<Quest> GetUserAdventQuestsByScheduleId(int scheduleId) const;
};

}  // namespace Velnor::Model
