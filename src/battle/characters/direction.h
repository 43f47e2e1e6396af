#pragma once
#include "battle/kinds.h"
#include "engine/base/math.h"

// Conversions for the eight directions on the field. Up is away from the camera.
namespace Velnor::Battle::DirectionExtension {

Direction ToDirection(float degrees);  // clockwise, 0: Up
Direction ToDirection(Engine::Vec3 way);
constexpr float ToEulerAngleY(Direction direction) { return static_cast<int>(direction) * 45.0f; }
Engine::Vec3 ToVector3(Direction direction);  // unit vector
constexpr bool IsLeft(Direction direction) { return direction >= Direction::LeftDown && direction <= Direction::LeftUp; }

}  // namespace Velnor::Battle::DirectionExtension
