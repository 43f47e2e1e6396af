#pragma once
#include "common/constants.h"
#include "datastore/daily_quest_data_store.h"

// How often the quests of a schedule can be played today: first for nothing, then for crystals. Those of another weekday cost from the
// first play on, and all of them together have a limit.
namespace Velnor::DailyPlays {

using namespace Server::Const;
using Model::ScheduleData;

struct Count {
  std::string Caption;
  int Left = 0, Most = 0;
  std::string ToText() const;
};
Count CountOf(const ScheduleData& schedule, AppConst::DayOfWeek today);
Count CountOfOtherDays(AppConst::DayOfWeek today);  // of all together

bool CanBuy(const ScheduleData& schedule, AppConst::DayOfWeek today);
int PriceOf(const ScheduleData& schedule, AppConst::DayOfWeek today);
std::string LimitOverText(const ScheduleData& schedule, AppConst::DayOfWeek today);  // none as long as there is a way to play

}  // namespace Velnor::DailyPlays
