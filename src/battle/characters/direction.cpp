/*
 * Turns angles and ground vectors into the eight field directions and back, counting 45-degree
 * steps clockwise from +z.
 */
#include "battle/characters/direction.h"

#include "engine/base/error.h"

namespace Velnor::Battle::DirectionExtension {

using namespace Engine;

Direction ToDirection(float degrees) {
  int angle = ToInt(std::round(degrees)) % 360;
  if (angle < 0) angle += 360;
  // Adding 22 centers each sector on its direction, and % 8 wraps the last half sector round to
  // Up: 350 gives 372 / 45 = 8, which becomes 0.
  return static_cast<Direction>((angle + 22) / 45 % 8);
}

Direction ToDirection(Vec3 way) { return ToDirection(std::atan2(way.x, way.z) / radians); }

Vec3 ToVector3(Direction direction) {
  if (!IsDefined(direction)) throw ArgumentError("unknown direction " + NameOf(direction));
  static constexpr float half = std::numbers::sqrt2_v<float> / 2;
  static const Vec3 ways[] = {{0, 0, 1},  {half, 0, half},   {1, 0},  {half, 0, -half},
                              {0, 0, -1}, {-half, 0, -half}, {-1, 0}, {-half, 0, half}};
  return ways[static_cast<int>(direction)];
}

}  // namespace Velnor::Battle::DirectionExtension
