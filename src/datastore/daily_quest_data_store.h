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

// Daily quest with the player's progress.
struct QuestData : MasterData::DailyQuestT {
  struct Mission : MasterData::QuestMissionT {
    bool IsClear = false;
  };
  Mission Missions[AppConst::QuestMissionNum];
  int FreePlayCount = 0;  // free plays used today
  AppConst::EpisodeState State = AppConst::EpisodeState::Hide;

  explicit QuestData(const MasterData::DailyQuestT& master);
  int ClearMissionNum() const { return static_cast<int>(std::ranges::count(Missions, true, &Mission::IsClear)); }
  bool UpdateUserData(const UserDailyQuest& record);  // returns whether anything has changed
  bool UpdateUserLevel(int level);  // hides or unlocks a quest that hasn't been played; returns whether that has changed anything
};

// Quests that share a daily limit of plays. Open every day, or on one weekday.
struct ScheduleData : MasterData::DailyQuestScheduleT {
  AppConst::DayOfWeek DayOfWeek;  // None: every day
  std::vector<std::shared_ptr<QuestData>> Quests;
  int PaidPlayCount = 0;        // paid plays used today
  int RetryReaminingCount = 0;  // paid plays bought, but not used yet

  explicit ScheduleData(const MasterData::DailyQuestScheduleT& master);
  int FreePlayCount() const;
  int FreePlayCountMax() const;
  int PaidPlayCountMax() const;
  int TotalPlayCount() const { return FreePlayCount() + PaidPlayCount; }
  int TotalPlayCountMax() const { return FreePlayCountMax() + PaidPlayCountMax(); }
  int CountFreePlaysLeft(AppConst::DayOfWeek currentDayOfWeek) const;  // 0 if the quests aren't open on this weekday
  int CountPlaysLeft(AppConst::DayOfWeek currentDayOfWeek) const;      // including paid ones that aren't used yet
  int PaidPlayCost() const;  // price of the next paid play, in crystals
  int ClearMissionNum() const;
  int TotalMissionNum() const { return AppConst::QuestMissionNum * static_cast<int>(Quests.size()); }
  AppConst::EpisodeState State() const;  // combined state of its quests
  Color DayOfWeekColor() const;
  int GetSequence(AppConst::DayOfWeek currentDayOfWeek) const;  // sort order: open every day, open today, then Monday to Sunday
  bool IsOfOtherDay(AppConst::DayOfWeek currentDayOfWeek) const;
  bool UpdateUserData(const UserDailyQuestSchedule& record);
};

// Daily quests with their remaining plays and prices. Callers pass the current weekday, which depends on the server time.
class DailyQuestDataStore final : public DataStoreBase {
 public:
  DailyQuestDataStore();

  Collection<Dictionary<MasterDailyQuestScheduleId, std::shared_ptr<ScheduleData>>> Schedules{this};
  Collection<Dictionary<MasterDailyQuestId, std::shared_ptr<QuestData>>> Quests{this};

  DateTime LoadedAt;  // when the player's progress was requested

  void Setup();  // called when the master tables are loaded
  void ApplyAll(const std::vector<UserDailyQuestSchedule>& schedules,
                const std::vector<UserDailyQuest>& quests);
  void ApplyDailyQuestSchedule(const UserDailyQuestSchedule& schedule) { ApplyAll({schedule}, {}); }
  void ApplyDailyQuest(const UserDailyQuest& quest) { ApplyAll({}, {quest}); }

  // Quests that aren't open today can be played for crystals. All of them share these counts, which determine the price.
  int GetOtherDayOfWeekTotalPlayCount(AppConst::DayOfWeek currentDayOfWeek) const;
  int GetTotalRetryReaminingCountAtOtherDayOfWeek(AppConst::DayOfWeek currentDayOfWeek) const;
  int GetCostOtherDayOfWeek(AppConst::DayOfWeek currentDayOfWeek) const;

  int GetCost(int MasterData::DailyQuestCostT::*price, int playCount) const;  // price: column; playCount: paid plays so far

 private:
  void Initialize() override;

  std::vector<const MasterData::DailyQuestCostT*> costs;  // by the number of paid plays so far
};

}  // namespace Velnor::Model
