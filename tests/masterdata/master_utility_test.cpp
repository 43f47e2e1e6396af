/*
 * Checks the conversion between date-times and the 32-bit seconds since 1970 used in master data,
 * in both directions, and the period tests built on such seconds. Going in, a date-time counts as
 * Japanese time (UTC+9) whatever its kind; coming back, the result follows deviceZone.
 */
#include "masterdata/master_utility.h"

#include <gtest/gtest.h>

#include <utility>

#include "engine/base/error.h"

using namespace Engine;
using namespace Velnor::MasterUtility;

TEST(MasterUtility, TreatsTimesAsJapanese) {
  // 9:00 in Japan is midnight UTC. Fractions round down, so half a second before 1970 gives -1,
  // and dates beyond the 32-bit range stop at its ends.
  const struct {
    DateTime time;
    int master;
  } cases[] = {
      {{2020, 1, 1, 9}, 1'577'836'800},
      {{2020, 1, 1, 9, 0, 0, 999, DateTimeKind::Utc}, 1'577'836'800},
      {{1970, 1, 1, 8, 59, 59, 500, DateTimeKind::Local}, -1},
      {{2038, 1, 19, 12, 14, 7}, INT32_MAX},
      {{2100, 1, 1}, INT32_MAX},
      {{1800, 1, 1}, INT32_MIN},
  };
  for (auto& [time, master] : cases) EXPECT_EQ(ToMasterDateTime(time), master);
  EXPECT_THROW(ToMasterDateTime(DateTime()), OutOfRange);
  EXPECT_EQ(ToMasterDateTime(DateTimeOffset{{2020, 1, 1}, {}}), 1'577'836'800);

  EXPECT_EQ(DateTimeFromMaster(1'577'836'800), DateTime(2020, 1, 1, 9));
  // The zone is global, so it must be put back for later tests.
  const TimeSpan before = std::exchange(deviceZone, TimeSpan{});
  EXPECT_EQ(DateTimeFromMaster(1'577'836'800), DateTime(2020, 1, 1));
  deviceZone = before;
}

TEST(MasterUtility, PeriodsIncludeTheirStartButNotTheirEnd) {
  EXPECT_TRUE(WithinPeriod(5, 5, 6));
  EXPECT_FALSE(WithinPeriod(6, 5, 6));
  EXPECT_FALSE(WithinPeriod(0, 0, 0));
  EXPECT_TRUE(WithinPeriod(DateTime(2020, 1, 1, 9), 1'577'836'800, 1'577'836'801));
  EXPECT_TRUE(HasPeriodSpecified(-1, 0));
  EXPECT_FALSE(HasPeriodSpecified(0, 0));
}
