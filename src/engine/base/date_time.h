#pragma once
#include <compare>
#include <cstdint>
#include <functional>

namespace Engine {

// Duration in ticks of 100 ns. Days(), Hours() etc. truncate toward zero and are negative for a negative duration.
struct TimeSpan {
  static constexpr int64_t perMillisecond = 10'000, perSecond = 1000 * perMillisecond, perMinute = 60 * perSecond,
                           perHour = 60 * perMinute, perDay = 24 * perHour;
  int64_t ticks = 0;

  static TimeSpan FromDays(double days) { return Of(days, perDay); }
  static TimeSpan FromHours(double hours) { return Of(hours, perHour); }
  static TimeSpan FromMinutes(double minutes) { return Of(minutes, perMinute); }
  static TimeSpan FromSeconds(double seconds) { return Of(seconds, perSecond); }

  int Days() const { return static_cast<int>(ticks / perDay); }
  int Hours() const { return static_cast<int>(ticks / perHour % 24); }
  int Minutes() const { return static_cast<int>(ticks / perMinute % 60); }
  int Seconds() const { return static_cast<int>(ticks / perSecond % 60); }
  int Milliseconds() const { return static_cast<int>(ticks / perMillisecond % 1000); }
  double TotalMinutes() const { return static_cast<double>(ticks) / perMinute; }
  double TotalSeconds() const { return static_cast<double>(ticks) / perSecond; }

  auto operator<=>(const TimeSpan&) const = default;
  friend TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
  friend TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
  friend TimeSpan operator-(TimeSpan a) { return {-a.ticks}; }

 private:
  static TimeSpan Of(double count, int64_t unit);
};

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

// Date and time in ticks of 100 ns since 0001-01-01. `kind` is its time zone, which comparison and subtraction ignore: convert
// both sides to the same zone first.
struct DateTime {
  int64_t ticks = 0;
  DateTimeKind kind = DateTimeKind::Unspecified;

  DateTime() = default;
  DateTime(int64_t ticks, DateTimeKind kind);
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);

  // Now and Today are in the device's time zone.
  static DateTime Now();
  static DateTime Today() { return Now().Date(); }
  static DateTime UtcNow();

  int Year() const;
  int Month() const;
  int Day() const;
  int DayOfWeek() const { return static_cast<int>((ticks / TimeSpan::perDay + 1) % 7); }  // Sunday is 0
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  int Millisecond() const { return TimeOfDay().Milliseconds(); }
  DateTime Date() const { return {ticks - TimeOfDay().ticks, kind}; }
  TimeSpan TimeOfDay() const { return {ticks % TimeSpan::perDay}; }

  DateTime AddYears(int years) const { return AddMonths(12 * years); }
  DateTime AddMonths(int months) const;  // clamps the day to the length of the month
  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
  DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
  DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }

  // Conversion between UTC and the device's time zone. A time of unspecified kind is always converted.
  DateTime ToLocalTime() const;
  DateTime ToUniversalTime() const;

  friend bool operator==(DateTime a, DateTime b) { return a.ticks == b.ticks; }
  friend auto operator<=>(DateTime a, DateTime b) { return a.ticks <=> b.ticks; }
  friend TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
  friend DateTime operator+(DateTime a, TimeSpan b);
  friend DateTime operator-(DateTime a, TimeSpan b) { return a + -b; }
};

// Local time with its offset from UTC. Two values are equal if they are the same instant, even with different offsets.
struct DateTimeOffset {
  DateTime clock;  // local time
  TimeSpan offset;

  DateTime ToUniversalTime() const { return {(clock - offset).ticks, DateTimeKind::Utc}; }
  DateTime ToLocalTime() const { return ToUniversalTime().ToLocalTime(); }
  friend bool operator==(DateTimeOffset a, DateTimeOffset b) { return a.clock - a.offset == b.clock - b.offset; }
  friend auto operator<=>(DateTimeOffset a, DateTimeOffset b) { return a.clock - a.offset <=> b.clock - b.offset; }
};

inline const DateTime unixEpoch{1970, 1, 1, 0, 0, 0, 0, DateTimeKind::Utc};

extern TimeSpan deviceZone;                 // offset from UTC; setting time_zone, by default +09:00
extern std::function<DateTime()> utcClock;  // source of the current time; replaced by tests and scripted runs

}  // namespace Engine
