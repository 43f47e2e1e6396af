/*
 * Checks that a placement scales, rotates about z, then x, then y, that its inverse undoes this,
 * and that unusual floats convert to integers.
 */
#include "engine/base/math.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Math, RotatesAboutZThenXThenY) {
  const struct { Vec3 degrees, point, expected; } cases[] = {
      {{0, 0, 90}, {1, 0, 0}, {0, 1, 0}},
      {{0, 90, 0}, {0, 0, 1}, {1, 0, 0}},  // yaw 90 looks along +x
      {{90, 0, 0}, {0, 1, 0}, {0, 0, 1}},
      {{0, 90, 90}, {1, 0, 0}, {0, 1, 0}},
  };
  for (auto& [degrees, point, expected] : cases) {
    const Matrix turned = Matrix::Place({5, 6, 7}, degrees, {2, 2, 2});
    // Direction ignores the position but keeps the scale of 2.
    EXPECT_LT((turned.Direction(point) - expected * 2).Length(), 1e-5f);
    EXPECT_LT(((turned.Inverse() * turned).Point(point) - point).Length(), 1e-5f);
  }
}

TEST(Math, ConvertsEveryFloatToAnInteger) {
  EXPECT_EQ(ToInt(-1.9), -1);
  EXPECT_EQ(FloorToInt(-1.1), -2);
  // Values out of range are clamped and NaN gives 0; a plain cast would be undefined for both.
  EXPECT_EQ(ToInt(1e20), 2147483647);
  EXPECT_EQ(ToInt(std::nan("")), 0);
}
