#pragma once
#include <optional>
#include <string>

#include "common/constants.h"
#include "engine/base/date_time.h"

namespace Velnor::DateTimeUtility {

using Engine::DateTime;
using Moment = std::optional<DateTime>;  // none: the period is open there

std::string ConvertTextLimitTime(Moment end, DateTime now, std::string format = "DATE_REMAIN_TIME_FORMAT_");  // how much time is left
std::string ConvertTextPeriod(DateTime start, DateTime end);
std::string ToYMDHM(DateTime dateTime);
std::string ToYMD_JP(DateTime dateTime);
std::string ToYMDHM_JP(DateTime dateTime);

// The end is no part of a period that has a start, and the last moment of one that has none.
bool WithinPeriod(Moment startAt, DateTime now, Moment endAt);
inline bool HasPeriodSpecified(DateTime startAt, DateTime endAt) { return startAt < endAt; }

// From Monday, 1, to Sunday, 7.
Server::Const::AppConst::DayOfWeek GetDayOfWeek(DateTime dateTime);

// "199804": a month between 1900 and the last one.
std::optional<DateTime> TryParseBirthday(std::string_view text, DateTime now);

}  // namespace Velnor::DateTimeUtility
