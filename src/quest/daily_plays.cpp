/*
 * Works out how many plays a daily quest schedule has left, whether another can be bought, at what
 * price, and which message explains that none is left. Schedules for today use free plays and then
 * paid ones; those of other weekdays have a limit each and one in common. CountOf and
 * LimitOverText rely on CanBuy, which checks the common limit through CountOfOtherDays.
 */
#include "quest/daily_plays.h"

#include "common/color_type.h"
#include "common/constants/quests.h"
#include "common/game_constants.h"
#include "common/text_manager.h"

namespace Velnor {

using Model::DailyQuestDataStore;
using Model::GetDataStore;

static int MaxUnlocksPerSchedule() { return Constants::GetInt("DAILY_QUEST_UNLOCK_COUNT"); }

std::string DailyPlays::Count::ToText() const {
  const std::string left = std::to_string(Left);
  if (Max < 1) return TextManager::Format("DAILY_QUEST_POSSIBLE_VALUE_FORMAT", left);
  return TextManager::Format("COMMON_FRACTION", Left < 1 ? AddColorTag(left, ColorType::NumNotEnough) : left, Max);
}

DailyPlays::Count DailyPlays::CountOf(const ScheduleData& schedule, AppConst::DayOfWeek today) {
  // Bought plays count against the limit whether used or still open. With a limit of 3, one used
  // and one open leave 1.
  const int bought = schedule.PaidPlayCount + schedule.RetryReaminingCount;
  if (schedule.IsOfOtherDay(today)) {
    // An open play that was already bought is enough, even if no further one can be bought.
    const bool isPossible = schedule.RetryReaminingCount || CanBuy(schedule, today);
    const std::string caption = isPossible                 ? Text("DAILY_QUEST_REMAIN_UNLOCK_POSSIBLE")
                                : schedule.PaidPlayCount ? Text("DAILY_QUEST_REAMIN_UNLOCKED")
                                                         : Text("DAILY_QUEST_REAMIN_UNLOCK_IMPOSSIBLE");
    return {caption, std::max(0, MaxUnlocksPerSchedule() - bought), MaxUnlocksPerSchedule()};
  }
  const int free = schedule.FreePlayCountMax(), freeLeft = free - schedule.FreePlayCount(), most = schedule.PaidPlayCountMax();
  // While free plays are left, just these are shown; the paid ones appear once they are used up.
  if (freeLeft > 0) return {Text("DAILY_QUEST_REMAIN_FREE_POSSIBLE"), freeLeft, free};
  return {Text("DAILY_QUEST_REMAIN_RETRY_POSSIBLE"), std::max(0, most - bought), most};
}

DailyPlays::Count DailyPlays::CountOfOtherDays(AppConst::DayOfWeek today) {
  const auto& store = GetDataStore<DailyQuestDataStore>();
  const int most = Constants::GetInt("DAILY_QUEST_MAX_UNLOCK");
  const int taken = store.GetOtherDayOfWeekTotalPlayCount(today) + store.GetTotalRetryReaminingCountAtOtherDayOfWeek(today);
  return {Text("DAILY_QUEST_REMAIN_TOTAL_PLAYABLE_COUNT"), std::max(0, most - taken), most};
}

bool DailyPlays::CanBuy(const ScheduleData& schedule, AppConst::DayOfWeek today) {
  const int bought = schedule.PaidPlayCount + schedule.RetryReaminingCount;
  if (!schedule.IsOfOtherDay(today)) return bought < schedule.PaidPlayCountMax();
  // Another weekday's schedule must be below its own limit and the common one.
  return bought < MaxUnlocksPerSchedule() && CountOfOtherDays(today).Left > 0;
}

int DailyPlays::PriceOf(const ScheduleData& schedule, AppConst::DayOfWeek today) {
  return schedule.IsOfOtherDay(today) ? GetDataStore<DailyQuestDataStore>().GetCostOtherDayOfWeek(today) : schedule.PaidPlayCost();
}

std::string DailyPlays::LimitOverText(const ScheduleData& schedule, AppConst::DayOfWeek today) {
  if (schedule.CountPlaysLeft(today) || CanBuy(schedule, today)) return "";
  if (schedule.Category == AppConst::DailyQuestCategory::Daily) return Text("DAILY_QUEST_RETRY_LIMIT_OVER");
  // Tells apart two reasons: the schedule's own unlocks are all played, or something else stops
  // it. With a limit of 2, two played give the first text; one played with the common limit
  // reached gives the second.
  const bool isDone = schedule.IsOfOtherDay(today) && schedule.PaidPlayCount >= MaxUnlocksPerSchedule();
  return Text(isDone ? "DAILY_QUEST_CURRENT_DAY_CLEARED" : "DAILY_QUEST_UNLOCK_LIMIT_OVER");
}

}  // namespace Velnor
