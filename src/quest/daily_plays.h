#pragma once
#include "common/constants.h"
#include "datastore/daily_quest_data_store.h"

// Remaining plays of a daily quest schedule. After the free ones, more can be bought for rubies or crystals. Schedules of other
// weekdays have no free plays, and together they have a limit.
namespace Velnor::DailyPlays {

using namespace Server::Const;
using Model::ScheduleData;

struct Count {
  std::string Caption;
  int Left = 0, Max = 0;  // Max 0: Left is shown alone
  std::string ToText() const;
};
Count CountOf(const ScheduleData& schedule, AppConst::DayOfWeek today);
Count CountOfOtherDays(AppConst::DayOfWeek today);  // total for all schedules of other weekdays

bool CanBuy(const ScheduleData& schedule, AppConst::DayOfWeek today);
int PriceOf(const ScheduleData& schedule, AppConst::DayOfWeek today);  // of one more play, in rubies or crystals
std::string LimitOverText(const ScheduleData& schedule, AppConst::DayOfWeek today);  // empty while plays are left or can be bought

}  // namespace Velnor::DailyPlays
