#pragma once
#include <optional>
#include <string>

#include "common/constants.h"
#include "engine/base/date_time.h"

namespace Velnor::DateTimeUtility {

using Engine::DateTime;
using Moment = std::optional<DateTime>;  // empty: the period has no start or no end

// Returns the remaining time as a text. formatKey: start of the text key; the unit is added, e.g. DAYS.
std::string ConvertTextLimitTime(Moment end, DateTime now, std::string formatKey = "DATE_REMAIN_TIME_FORMAT_");
std::string ConvertTextPeriod(DateTime start, DateTime end);
std::string ToYMDHM(DateTime dateTime);
std::string ToYMD_JP(DateTime dateTime);
std::string ToYMDHM_JP(DateTime dateTime);

// The end is exclusive if there is a start, otherwise inclusive.
bool WithinPeriod(Moment startAt, DateTime now, Moment endAt);
inline bool HasPeriodSpecified(DateTime startAt, DateTime endAt) { return startAt < endAt; }

// 1 (Monday) to 7 (Sunday).
Server::Const::AppConst::DayOfWeek GetDayOfWeek(DateTime dateTime);

// Parses year and month, e.g. "199804". Accepts 1900 to the month before `now`.
std::optional<DateTime> TryParseBirthday(std::string_view text, DateTime now);

}  // namespace Velnor::DateTimeUtility
