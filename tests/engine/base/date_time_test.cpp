/*
 * Checks calendar arithmetic, zone conversion, the replaceable clock and the parts of time spans.
 * The local times expected here are nine hours ahead of UTC. Results outside the calendar or the
 * range of a span must throw.
 */
#include "engine/base/date_time.h"

#include <gtest/gtest.h>

#include <array>
#include <utility>

#include "engine/base/error.h"

using namespace Engine;

TEST(DateTime, ReadsAndCountsTheCalendar) {
  DateTime time{2024, 2, 29, 23, 59, 58, 7};
  // A tick is 100 ns, so the 7 ms appear as 70,000 at the end.
  EXPECT_EQ(time.ticks, 638'448'479'980'070'000);
  EXPECT_EQ((std::array{time.Year(), time.Month(), time.Day(), time.Hour(), time.Minute(), time.Second(), time.Millisecond()}),
            (std::array{2024, 2, 29, 23, 59, 58, 7}));
  // Days count from Sunday = 0, so 4 is Thursday.
  EXPECT_EQ(time.DayOfWeek(), 4);
  EXPECT_EQ(time.Date(), DateTime(2024, 2, 29));
  // The target year has no 29 February, so the day is cut to 28.
  EXPECT_EQ(time.AddYears(1).Date(), DateTime(2025, 2, 28));
  EXPECT_EQ(time.AddMonths(-12).Day(), 28);
  EXPECT_EQ(time.AddSeconds(2).AddDays(0.5), DateTime(2024, 3, 1, 12, 0, 0, 7));
  EXPECT_EQ(DateTime().Year(), 1);
  EXPECT_EQ(DateTime().DayOfWeek(), 1);

  EXPECT_THROW(DateTime(2023, 2, 29), OutOfRange);
  EXPECT_THROW(DateTime(2023, 2, 28, 24), OutOfRange);
  EXPECT_THROW(DateTime().AddSeconds(-1), OutOfRange);
  EXPECT_THROW(DateTime(9999, 12, 31).AddMonths(1), OutOfRange);
  // 1.06e7 days still fit into 64-bit ticks (about 9.16e18), but no longer once the ticks of the
  // year 9999 are added.
  EXPECT_THROW(DateTime(9999, 12, 31).AddDays(1.06e7), OutOfRange);
  EXPECT_THROW(TimeSpan::FromDays(1e12), OutOfRange);
}

TEST(DateTime, ConvertsBetweenZones) {
  DateTime utc{2024, 1, 1, 20, 0, 0, 0, DateTimeKind::Utc};
  auto local = utc.ToLocalTime();
  EXPECT_EQ(local, DateTime(2024, 1, 2, 5));
  EXPECT_EQ(local.kind, DateTimeKind::Local);
  EXPECT_EQ(local.ToLocalTime(), local);
  EXPECT_EQ(local.ToUniversalTime(), utc);
  // Nine hours earlier would lie before year 1, so the result stays at the minimum.
  EXPECT_EQ(DateTime().ToUniversalTime(), DateTime());
  // Compares instants: 15:00 at -5 hours is 20:00 UTC.
  EXPECT_EQ((DateTimeOffset{DateTime(2024, 1, 1, 15), TimeSpan::FromHours(-5)}), (DateTimeOffset{utc, {}}));
}

TEST(DateTime, TheClockCanBeSet) {
  auto before = std::exchange(utcClock, [] { return DateTime(2024, 1, 1, 15, 30, 0, 0, DateTimeKind::Utc); });
  // 15:30 UTC is already 0:30 of the next day here, which moves Today() as well.
  EXPECT_EQ(DateTime::Now(), DateTime(2024, 1, 2, 0, 30));
  EXPECT_EQ(DateTime::Today(), DateTime(2024, 1, 2));
  utcClock = before;
  EXPECT_GT(DateTime::Now(), DateTime(2024, 1, 1));
}

TEST(TimeSpan, PartsHaveTheSignOfTheWhole) {
  auto span = TimeSpan::FromDays(-1.5) - TimeSpan::FromMinutes(2.25);
  EXPECT_EQ((std::array{span.Days(), span.Hours(), span.Minutes(), span.Seconds()}), (std::array{-1, -12, -2, -15}));
  EXPECT_DOUBLE_EQ(span.TotalMinutes(), -2162.25);
}
