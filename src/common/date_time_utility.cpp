/*
 * Formats dates and remaining times with patterns from the text table, checks periods and reads a
 * birthday from typed text. The current time is passed in by the caller.
 */
#include "common/date_time_utility.h"

#include <algorithm>

#include "common/text_manager.h"
#include "engine/base/utf8.h"

namespace Velnor::DateTimeUtility {

std::string ConvertTextLimitTime(Moment end, DateTime now, std::string formatKey) {
  if (!end) return Text("DATE_LIMIT_NOTHING");
  // A moment that has passed counts as zero time left, which selects MINUTES below.
  const Engine::TimeSpan left = std::max(*end - now, Engine::TimeSpan());
  // The largest unit that isn't zero selects the text: a day and five hours use DAYS, 40 minutes
  // use MINUTES.
  return TextManager::Format(formatKey + (left.Days() > 0 ? "DAYS" : left.Hours() > 0 ? "HOURS" : "MINUTES"), left);
}

std::string ConvertTextPeriod(DateTime start, DateTime end) {
  return TextManager::Format("COMMON_DATETIME_YMDHM_PERIOD", start, end);
}
std::string ToYMDHM(DateTime dateTime) { return Engine::ToText(dateTime, Text("COMMON_DATETIME_YMDHM")); }
std::string ToYMD_JP(DateTime dateTime) { return Engine::ToText(dateTime, Text("COMMON_DATETIME_YMD_JP")); }
std::string ToYMDHM_JP(DateTime dateTime) { return Engine::ToText(dateTime, Text("COMMON_DATETIME_YMDHM_JP")); }

bool WithinPeriod(Moment startAt, DateTime now, Moment endAt) {
  if (startAt && now < *startAt) return false;
  return !endAt || now < *endAt || (!startAt && now == *endAt);
}

Server::Const::AppConst::DayOfWeek GetDayOfWeek(DateTime dateTime) {
  // Moves 0 to the end of the week and keeps 1 to 6: (0 + 6) % 7 + 1 = 7, (1 + 6) % 7 + 1 = 1.
  return static_cast<Server::Const::AppConst::DayOfWeek>((dateTime.DayOfWeek() + 6) % 7 + 1);
}

std::optional<DateTime> TryParseBirthday(std::string_view text, DateTime now) {
  const std::u32string digits = Engine::ToCharacters(text);
  // Counts characters, not bytes, since a full-width digit takes three bytes in UTF-8.
  if (digits.size() != 6) return {};
  int number = 0;
  for (char32_t digit : digits) {
    if (digit >= U'０') digit -= U'０' - U'0';  // full-width digits, from an input method
    if (digit < U'0' || digit > U'9') return {};
    number = number * 10 + static_cast<int>(digit - U'0');
  }
  const int year = number / 100, month = number % 100;
  if (year < 1900 || month < 1 || month > 12) return {};
  const DateTime birthday(year, month, 1);
  // With 15 May as now, the limit is 15 April: 1 April is accepted, 1 May isn't.
  if (birthday > now.AddMonths(-1)) return {};
  return birthday;
}

}  // namespace Velnor::DateTimeUtility
