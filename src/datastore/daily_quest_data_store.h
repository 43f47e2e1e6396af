#pragma once
#include "common/constants/quests.h"
#include "common/typed_id.h"
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "engine/base/dictionary.h"
#include "masterdata/table.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/quests.h"
#include "net/records.h"

namespace Velnor::Model {

// A daily quest, and how far the player is with it today.
struct QuestData : MasterData::DailyQuestT {
  struct Mission : MasterData::QuestMissionT {
    bool IsClear = false;
  };
  Mission Missions[AppConst::QuestMissionNum];
  int FreePlayCount = 0;
  AppConst::EpisodeState State = AppConst::EpisodeState::Hide;

  explicit QuestData(const MasterData::DailyQuestT& master);
  int ClearMissionNum() const { return static_cast<int>(std::ranges::count(Missions, true, &Mission::IsClear)); }
  bool UpdateUserData(const UserDailyQuest& record);  // whether anything has changed
  bool UpdateUserLevel(int level);
};

// Quests that share their plays of a day: one set for every day, one for each weekday.
struct ScheduleData : MasterData::DailyQuestScheduleT {
  AppConst::DayOfWeek DayOfWeek;  // None: every day
  std::vector<std::shared_ptr<QuestData>> Quests;
  int PaidPlayCount = 0;        // made today
  int RetryReaminingCount = 0;  // bought and not made yet

  explicit ScheduleData(const MasterData::DailyQuestScheduleT& master);
  int FreePlayCount() const;
  int FreePlayCountMax() const;
  int PaidPlayCountMax() const;
  int TotalPlayCount() const { return FreePlayCount() + PaidPlayCount; }
  int TotalPlayCountMax() const { return FreePlayCountMax() + PaidPlayCountMax(); }
  int CountFreePlaysLeft(AppConst::DayOfWeek currentDayOfWeek) const;  // none on another day than its own
  int CountPlaysLeft(AppConst::DayOfWeek currentDayOfWeek) const;      // free ones, and those that were bought
  int PaidPlayCost() const;  // of the next one, in crystals
  int ClearMissionNum() const;
  int TotalMissionNum() const { return AppConst::QuestMissionNum * static_cast<int>(Quests.size()); }
  AppConst::EpisodeState State() const;  // of all its quests together
  Color DayOfWeekColor() const;
  int GetSequence(AppConst::DayOfWeek currentDayOfWeek) const;  // every day's, today's, then from Monday on
  bool IsOfOtherDay(AppConst::DayOfWeek currentDayOfWeek) const;
  bool UpdateUserData(const UserDailyQuestSchedule& record);
};

// The daily quests with their plays and prices. The caller says which day it is: the server's clock decides that.
class DailyQuestDataStore final : public DataStoreBase {
 public:
  DailyQuestDataStore();

  Collection<Dictionary<MasterDailyQuestScheduleId, std::shared_ptr<ScheduleData>>> Schedules{this};
  Collection<Dictionary<MasterDailyQuestId, std::shared_ptr<QuestData>>> Quests{this};

  DateTime LoadedAt;  // when the player's own were asked for

  void Setup();  // when the master tables are there
  void ApplyAll(const std::vector<UserDailyQuestSchedule>& schedules,
                const std::vector<UserDailyQuest>& quests);
  void ApplyDailyQuestSchedule(const UserDailyQuestSchedule& schedule) { ApplyAll({schedule}, {}); }
  void ApplyDailyQuest(const UserDailyQuest& quest) { ApplyAll({}, {quest}); }

  // Quests of another weekday can be opened for crystals.
  int GetOtherDayOfWeekTotalPlayCount(AppConst::DayOfWeek currentDayOfWeek) const;
  int GetTotalRetryReaminingCountAtOtherDayOfWeek(AppConst::DayOfWeek currentDayOfWeek) const;
  int GetCostOtherDayOfWeek(AppConst::DayOfWeek currentDayOfWeek) const;

  int GetCost(int MasterData::DailyQuestCostT::*price, int playCount) const;

 private:
  void Initialize() override;

  std::vector<const MasterData::DailyQuestCostT*> costs;  // by the plays that were paid before
};

}  // namespace Velnor::Model
