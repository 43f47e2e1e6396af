/*
 * Checks the ranges of random numbers and that a seed repeats them; integer ranges exclude their
 * upper end.
 */
#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <climits>

using namespace Engine;

TEST(Random, StaysInItsRangesAndRepeats) {
  Random::Seed(7);
  int counts[6] = {};
  for (int i = 0; i < 6000; ++i) {
    const int die = Random::Range(-2, 4);
    ASSERT_TRUE(die >= -2 && die < 4);
    ++counts[die + 2];
    const float part = Random::Range(-1.5f, 0.5f);
    ASSERT_TRUE(part >= -1.5f && part <= 0.5f);
  }
  // 6000 draws over six values give about 1000 each.
  for (int count : counts) EXPECT_NEAR(count, 1000, 150);
  EXPECT_EQ(Random::Range(5, 5), 5);
  // An empty or reversed range returns its first argument.
  EXPECT_EQ(Random::Range(5, -5), 5);
  // The width of this range doesn't fit in an int.
  EXPECT_LT(Random::Range(INT_MIN, INT_MAX), INT_MAX);

  Random::Seed(7);
  const int first = Random::Range(0, 1000);
  Random::Seed(7);
  EXPECT_EQ(Random::Range(0, 1000), first);
}
