/*
 * Tracks the daily quests and the schedules that group them, with their play counts, states and
 * prices for paid plays. Setup() builds both from the master tables, ApplyAll() then overlays the
 * player's records, and the subscriptions from Initialize() react to level and VIP changes. The
 * quest dictionary and the schedule share the same quest objects, so an update reaches both.
 * Schedules compute values from their quests, so their subscribers are notified of quest changes
 * too.
 */
#include "datastore/daily_quest_data_store.h"

#include "common/color_type.h"
#include "common/utility.h"
#include "datastore/parameter_map.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "engine/base/format.h"
#include "masterdata/master_data_manager.h"
#include "net/utility.h"

namespace Velnor::Model {

DailyQuestDataStore::DailyQuestDataStore() = default;

using MasterDataManager::Get;
using Cost = MasterData::DailyQuestCostT;
using Category = AppConst::DailyQuestCategory;
using SubCategory = AppConst::DailyQuestSubCategory;
using EpisodeState = AppConst::EpisodeState;

// Also counts changes, as a true result adds 1. Unlike a search that stops at the first match, it
// visits every item, so updates made inside value all run.
static int Sum(const auto& items, auto value) {
  int sum = 0;
  for (auto& item : items) sum = Add(sum, std::invoke(value, item));
  return sum;
}

static const MasterData::QuestMissionT& MissionRow(int id) { return *Get<MasterData::QuestMissions>().ListByKey(id); }

QuestData::QuestData(const MasterData::DailyQuestT& master)
    : DailyQuestT(master),
      Missions{{MissionRow(QuestMissionId1)}, {MissionRow(QuestMissionId2)}, {MissionRow(QuestMissionId3)}} {}

bool QuestData::UpdateUserData(const UserDailyQuest& record) {
  using Server::Utility::IntToBool;
  // This check and the conversions below come before the first assignment, so a record rejected
  // here leaves the quest unchanged.
  if (!record.State) throw InvalidOperation(Format("The daily quest {0} has no state.", record.DailyQuestId));
  const bool isClear[] = {IntToBool(record.IsClearMission1), IntToBool(record.IsClearMission2),
                          IntToBool(record.IsClearMission3)};

  bool isChanged = std::exchange(FreePlayCount, record.PlayCount) != record.PlayCount;
  // std::exchange stores the new value and returns the old one to compare. The |= evaluates its
  // right side even after a change was found; a short-circuiting || would skip assignments.
  isChanged |= std::exchange(State, static_cast<EpisodeState>(*record.State)) != *record.State;
  for (int i = 0; i < AppConst::QuestMissionNum; ++i) isChanged |= std::exchange(Missions[i].IsClear, isClear[i]) != isClear[i];
  return isChanged;
}

bool QuestData::UpdateUserLevel(int level) {
  // Only these two states depend on the level. With UnlockPlayerLevel 10, the quest is hidden at
  // level 9 and unlocked at 10.
  if (State != EpisodeState::Hide && State != EpisodeState::Unlocked) return false;  // already played
  const EpisodeState next = level < UnlockPlayerLevel ? EpisodeState::Hide : EpisodeState::Unlocked;
  return std::exchange(State, next) != next;
}

static AppConst::DayOfWeek DayOf(const MasterData::DailyQuestScheduleT& master) {
  if (master.Category != Category::DayOfWeek) return AppConst::DayOfWeek::None;
  // Exp and Coin are tolerated with a logged error and no weekday, whereas other values outside
  // the week throw and stop the construction.
  if (master.SubCategory == SubCategory::Exp || master.SubCategory == SubCategory::Coin) {
    LogError("DailyQuestScheduleマスタのCategoryがDayOfWeekなのに、Exp/Coinが指定されている");
    return AppConst::DayOfWeek::None;
  }
  if (master.SubCategory < SubCategory::Monday || master.SubCategory > SubCategory::Sunday)
    throw ArgumentError(Format("DailyQuestScheduleマスターのSubCategoryに定義されていない値が設定されている: {0}", master.SubCategory));
  // The cast relies on both enums using the same numbers for Monday to Sunday.
  return static_cast<AppConst::DayOfWeek>(master.SubCategory);
}

ScheduleData::ScheduleData(const MasterData::DailyQuestScheduleT& master)
    : DailyQuestScheduleT(master), DayOfWeek(DayOf(master)) {}

int ScheduleData::FreePlayCount() const {
  return Sum(Quests, [](auto& quest) { return quest->FreePlayCount; });
}
int ScheduleData::FreePlayCountMax() const {
  return FreePlay + *GetDataStore<VipEffectDataStore>().DailyChallengeFreePlayCountUp;
}
int ScheduleData::PaidPlayCountMax() const {
  return Retry + *GetDataStore<VipEffectDataStore>().DailyChallengeRetryCountUp;
}
int ScheduleData::CountFreePlaysLeft(AppConst::DayOfWeek currentDayOfWeek) const {
  // With a maximum of 3 and 2 plays made, 1 is left. The lower bound of 0 matters when the maximum
  // drops below the plays already made, as it includes a VIP bonus.
  return IsOfOtherDay(currentDayOfWeek) ? 0 : std::max(0, Subtract(FreePlayCountMax(), FreePlayCount()));
}
int ScheduleData::CountPlaysLeft(AppConst::DayOfWeek currentDayOfWeek) const {
  // Paid plays still remaining count on other days too; only the free ones are tied to the
  // weekday.
  return Add(RetryReaminingCount, CountFreePlaysLeft(currentDayOfWeek));
}
int ScheduleData::ClearMissionNum() const {
  return Sum(Quests, [](auto& quest) { return quest->ClearMissionNum(); });
}

// The number of paid plays already made selects the price row, and the kind of schedule selects
// the column.
int ScheduleData::PaidPlayCost() const {
  const auto& store = GetDataStore<DailyQuestDataStore>();
  if (Category == Category::DayOfWeek) return store.GetCost(&Cost::DayOfWeek, PaidPlayCount);
  if (SubCategory == SubCategory::Coin) return store.GetCost(&Cost::EveryDayCoinBattle, PaidPlayCount);
  if (SubCategory == SubCategory::Exp) return store.GetCost(&Cost::EveryDayExpBattle, PaidPlayCount);
  throw ArgumentError("DailyQuestScheduleマスタのCategoryがDailyなのに、Exp/Coin以外が指定されている");
}

EpisodeState ScheduleData::State() const {
  const auto count = [&](EpisodeState state) {
    return std::ranges::count_if(Quests, [&](auto& quest) { return quest->State == state; });
  };
  // The order of the checks sets the priority: one unlocked quest decides for the whole schedule,
  // while Complete and Hide need all quests to agree. Complete with Hide gives NotCleared, and
  // Complete with Cleared gives Cleared. A schedule without quests counts as Complete.
  if (count(EpisodeState::Unlocked)) return EpisodeState::Unlocked;
  if (count(EpisodeState::Complete) == std::ssize(Quests)) return EpisodeState::Complete;
  if (count(EpisodeState::Hide) == std::ssize(Quests)) return EpisodeState::Hide;
  return count(EpisodeState::Hide) + count(EpisodeState::NotCleared) ? EpisodeState::NotCleared : EpisodeState::Cleared;
}

Color ScheduleData::DayOfWeekColor() const {
  if (DayOfWeek == AppConst::DayOfWeek::None)
    throw InvalidOperation(Format("クエストの種類がDayOfWeekではありません。 Category={0}", Category));
  constexpr ColorType colors[] = {ColorType::DailyQuestRed,   ColorType::DailyQuestRed,  ColorType::DailyQuestGreen,
                                  ColorType::DailyQuestGreen, ColorType::DailyQuestBlue, ColorType::DailyQuestBlue,
                                  ColorType::DailyQuestYellow};
  // The table starts with Monday at index 0 and ends with Sunday at 6.
  return GetColor(colors[DayOfWeek - AppConst::DayOfWeek::Monday]);
}

bool ScheduleData::IsOfOtherDay(AppConst::DayOfWeek currentDayOfWeek) const {
  // Schedules of the Daily category are open on every day, so they are never of another day.
  return Category == Category::DayOfWeek && DayOfWeek != currentDayOfWeek;
}

int ScheduleData::GetSequence(AppConst::DayOfWeek currentDayOfWeek) const {
  // Sort key: daily schedules first, then today's, then the other days in the order of the week.
  if (Category == Category::Daily) return 0;
  return IsOfOtherDay(currentDayOfWeek) ? DayOfWeek + 1 : 1;
}

bool ScheduleData::UpdateUserData(const UserDailyQuestSchedule& record) {
  // Stored in a variable first, and used on the right of || below, so that both counts are updated
  // even if the first has changed.
  const bool isPlayed = std::exchange(PaidPlayCount, record.RetryCount) != record.RetryCount;
  return std::exchange(RetryReaminingCount, record.RetryRemainingCount) != record.RetryRemainingCount || isPlayed;
}

void DailyQuestDataStore::Initialize() {
  const auto& vip = GetDataStore<VipEffectDataStore>();
  // The VIP effects are read whenever a limit or price is asked for, so no data has to change
  // here; subscribers just need to ask again.
  Merge(vip.DailyChallengeFreePlayCountUp.WithoutValue(), vip.DailyChallengeRetryCountUp.WithoutValue(),
        vip.DailyChallengeRetryCostRate.WithoutValue()).Subscribe([this] { Schedules.Notify(); }).AddTo(*this);
  GetDataStore<UserDataStore>().Level.Subscribe([this](int level) {
    if (!Sum(*Quests, [&](auto& entry) { return entry.second->UpdateUserLevel(level); })) return;
    Quests.Notify();
    Schedules.Notify();
  }).AddTo(*this);
}

void DailyQuestDataStore::Setup() {
  // The table points to the master rows instead of copying them, so Setup() must run again if
  // those rows are replaced.
  costs = Utility::CreateTable(Get<MasterData::DailyQuestCosts>(), &Cost::RetryCount, [](const Cost& row) { return &row; });
  auto& quests = Quests.Edit();
  auto& schedules = Schedules.Edit();
  quests.clear();
  schedules.clear();
  LoadedAt = {};
  // Schedules must exist before the quests are linked to them; at() throws if a quest names an
  // unknown schedule.
  for (auto& row : Get<MasterData::DailyQuestSchedules>())
    schedules[MasterDailyQuestScheduleId(row.Id)] = std::make_shared<ScheduleData>(row);
  for (auto& row : Get<MasterData::DailyQuests>()) {
    const auto quest = quests[MasterDailyQuestId(row.Id)] = std::make_shared<QuestData>(row);
    // Sets the initial state from the current level, without waiting for the next level change.
    quest->UpdateUserLevel(*GetDataStore<UserDataStore>().Level);
    schedules.at(MasterDailyQuestScheduleId(row.DailyQuestScheduleId))->Quests.push_back(quest);
  }
  Quests.Notify();
  Schedules.Notify();
}

void DailyQuestDataStore::ApplyAll(const std::vector<UserDailyQuestSchedule>& schedules,
                                   const std::vector<UserDailyQuest>& quests) {
  const auto apply = [](auto& entries, auto& record, auto id) {
    bool isChanged = false;
    const auto* known = entries.Find(id);
    // A record that throws leaves isChanged false, and the remaining records are still applied.
    if (known) LogExceptions([&] { isChanged = (*known)->UpdateUserData(record); });  // invalid records are skipped
    else LogError("not found master id:" + id.ToString());
    return isChanged;
  };
  const int changedSchedules = Sum(schedules, [&](auto& record) {
    return apply(*Schedules, record, MasterDailyQuestScheduleId(record.DailyQuestScheduleId));
  });
  const int changedQuests = Sum(quests, [&](auto& record) {
    return apply(*Quests, record, MasterDailyQuestId(record.DailyQuestId));
  });
  // Notified only after both lists are applied, so that subscribers never see new schedules with
  // old quests.
  if (changedQuests) Quests.Notify();
  if (changedQuests || changedSchedules) Schedules.Notify();
}

int DailyQuestDataStore::GetOtherDayOfWeekTotalPlayCount(AppConst::DayOfWeek currentDayOfWeek) const {
  return Sum(*Schedules, [&](auto& entry) {
    return entry.second->IsOfOtherDay(currentDayOfWeek) ? entry.second->PaidPlayCount : 0;
  });
}
int DailyQuestDataStore::GetTotalRetryReaminingCountAtOtherDayOfWeek(AppConst::DayOfWeek currentDayOfWeek) const {
  return Sum(*Schedules, [&](auto& entry) {
    return entry.second->IsOfOtherDay(currentDayOfWeek) ? entry.second->RetryReaminingCount : 0;
  });
}
int DailyQuestDataStore::GetCostOtherDayOfWeek(AppConst::DayOfWeek currentDayOfWeek) const {
  // Paid plays count whether used or not: 2 made and 1 remaining on other days select the price
  // row for 3.
  return GetCost(&Cost::DayOfWeekRelease, Add(GetOtherDayOfWeekTotalPlayCount(currentDayOfWeek),
                                              GetTotalRetryReaminingCountAtOtherDayOfWeek(currentDayOfWeek)));
}

int DailyQuestDataStore::GetCost(int Cost::*price, int playCount) const {
  // Counts beyond the table use its last row: with 5 rows, a count of 9 reads row 4. This needs
  // RetryCount values that run from 0 without gaps, and Setup() to have run.
  const Cost* row = costs.at(std::min<std::size_t>(playCount, costs.size() - 1));
  return AtRate(*GetDataStore<VipEffectDataStore>().DailyChallengeRetryCostRate, row->*price);
}

}  // namespace Velnor::Model
