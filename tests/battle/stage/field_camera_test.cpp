/*
 * Checks by numbers how far a battle camera may travel and how it shakes. The visible half width
 * is computed once and passed to each Clamp(), so the expected limits depend on it as well as on
 * the range from Set().
 */
#include "battle/stage/field_camera.h"

#include <gtest/gtest.h>

using namespace Velnor::Battle;

namespace {

TEST(FieldCamera, StaysWithinTheLimitsOfTheWave) {
  const float seen = VisibleHalfWidth(10, 30, 16 / 9.0f);
  EXPECT_NEAR(seen, 4.764f, 0.001f);
  CameraConfiner confiner;
  EXPECT_EQ(confiner.Clamp(99, seen), 99) << "no limit before the first Set()";

  confiner.Set(0, 20);
  EXPECT_NEAR(confiner.Clamp(99, seen), 19.285f, 0.001f);
  EXPECT_NEAR(confiner.Clamp(-99, seen), -17.618f, 0.001f);
  EXPECT_EQ(confiner.Clamp(3, seen), 3);

  confiner.Set(10, 30);  // on the way to the next wave, the range grows immediately
  EXPECT_NEAR(confiner.Clamp(99, seen), 39.285f, 0.001f);

  // The left limit ends at 28 - 12 = 16 plus half of 4.764, which is 18.382. After 0.575 s it is
  // midway between 0.382 and that.
  confiner.Set(28, 12);  // after the arrival it shrinks slowly, without a jump
  EXPECT_NEAR(confiner.Clamp(0, seen), 0.382f, 0.001f);
  confiner.Advance(0.575f);
  EXPECT_NEAR(confiner.Clamp(0, seen), 9.382f, 0.001f);
  confiner.Advance(5);
  EXPECT_NEAR(confiner.Clamp(0, seen), 18.382f, 0.001f);
}

TEST(FieldCamera, ShakesAsStronglyAsTheHitAndStops) {
  const auto widest = [](float amplitude) {
    CameraShake shake;
    shake.Start(amplitude, 1);
    float far = 0;
    // Advance() runs after each sample, so 21 frames add up to 0.35 s, when the offset must be
    // exactly zero.
    for (int i = 0; i < 21; ++i, shake.Advance(1 / 60.0f)) far = std::max(far, shake.Offset().Length());
    EXPECT_EQ(shake.Offset(), Vec3());
    return far;
  };
  EXPECT_GT(widest(0.15f), 0.02f);
  EXPECT_NEAR(widest(0.5f), widest(0.25f) * 2, 0.001f);
}

}  // namespace
