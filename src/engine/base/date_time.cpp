/*
 * Implements dates and time spans on a count of 100-nanosecond ticks since 0001-01-01, and leaves
 * the calendar rules to std::chrono. The constructor from parts turns them into ticks and
 * delegates to the one that checks the range, which sums and conversions pass through as well. The
 * current time comes from utcClock, which can be replaced, and local time is that time shifted by
 * deviceZone.
 */
#include "engine/base/date_time.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/base/error.h"

namespace Engine {
namespace {

using namespace std::chrono;

// The first tick that is no longer valid.
constexpr int64_t endOfTime = 3'652'059 * TimeSpan::perDay;  // 10000-01-01
constexpr sys_days firstDay = year{1} / 1 / 1;

// The division drops the time of day; as ticks aren't negative, it rounds down to the start of the
// day.
year_month_day Calendar(DateTime time) { return firstDay + days{time.ticks / TimeSpan::perDay}; }

int64_t Ticks(year_month_day date) {
  // Without ok(), chrono would carry a day such as February 30 over into March.
  if (!date.ok() || date.year() < year{1} || date.year() > year{9999}) throw OutOfRange("There is no such date.");
  return (sys_days{date} - firstDay).count() * TimeSpan::perDay;
}

int64_t Ticks(int hour, int minute, int second, int millisecond) {
  // Parts that are too large throw instead of carrying over: 24:00 isn't midnight of the next day.
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59 || millisecond < 0 || millisecond > 999)
    throw OutOfRange("There is no such time of day.");
  return hour * TimeSpan::perHour + minute * TimeSpan::perMinute + second * TimeSpan::perSecond +
         millisecond * TimeSpan::perMillisecond;
}

}  // namespace

// Nine hours ahead of UTC unless it is set to something else.
TimeSpan deviceZone{9 * TimeSpan::perHour};

std::function<DateTime()> utcClock = [] {
  // The unit of system_clock differs between platforms, so it is brought to nanoseconds first.
  auto sinceEpoch = duration_cast<nanoseconds>(system_clock::now().time_since_epoch());
  return unixEpoch + TimeSpan{sinceEpoch.count() / 100};
};

TimeSpan TimeSpan::Of(double count, int64_t unit) {
  double ticks = std::round(count * static_cast<double>(unit));
  // Written as a negation so that NaN is refused too. 2^63 is the first positive double that
  // int64_t can't hold, and casting it would be undefined.
  if (!(std::abs(ticks) < 0x1p63)) throw OutOfRange("The time span is too long.");
  return {static_cast<int64_t>(ticks)};
}

DateTime::DateTime(int64_t ticks, DateTimeKind kind) : ticks(ticks), kind(kind) {
  if (ticks < 0 || ticks >= endOfTime) throw OutOfRange("The time is outside the years 1 to 9999.");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond, DateTimeKind kind)
    : DateTime(Ticks(std::chrono::year{year} / month / day) + Ticks(hour, minute, second, millisecond), kind) {}

DateTime DateTime::UtcNow() { return utcClock(); }
DateTime DateTime::Now() { return UtcNow().ToLocalTime(); }

int DateTime::Year() const { return static_cast<int>(Calendar(*this).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).day())); }

DateTime DateTime::AddMonths(int months) const {
  auto date = Calendar(*this) + std::chrono::months{months};
  // A day that the target month lacks becomes its last day: January 31 plus one month gives
  // February 28 or 29.
  if (!date.ok()) date = date.year() / date.month() / last;
  return {Ticks(date) + TimeOfDay().ticks, kind};
}

DateTime operator+(DateTime a, TimeSpan b) {
  int64_t sum;  // on overflow, the constructor refuses endOfTime
  return {__builtin_add_overflow(a.ticks, b.ticks, &sum) ? endOfTime : sum, a.kind};
}

// Clamps to the valid range, so that converting a default DateTime (the first instant) doesn't throw.
static DateTime Moved(DateTime time, TimeSpan offset, DateTimeKind kind) {
  // A time that already has the target kind isn't shifted again. With a zone of nine hours, the
  // first instant converted to UTC would be nine hours below zero and becomes 0 instead.
  return time.kind == kind ? time : DateTime{std::clamp(time.ticks + offset.ticks, int64_t{0}, endOfTime - 1), kind};
}
DateTime DateTime::ToLocalTime() const { return Moved(*this, deviceZone, DateTimeKind::Local); }
DateTime DateTime::ToUniversalTime() const { return Moved(*this, -deviceZone, DateTimeKind::Utc); }

}  // namespace Engine
