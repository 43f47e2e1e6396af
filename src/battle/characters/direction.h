#pragma once
#include "battle/kinds.h"
#include "engine/base/math.h"

// The eight ways in which one goes or looks on the field: up leads away from the camera.
namespace Velnor::Battle::DirectionExtension {

Direction ToDirection(float degrees);  // clockwise, from up
Direction ToDirection(Engine::Vec3 way);
constexpr float ToEulerAngleY(Direction direction) { return static_cast<int>(direction) * 45.0f; }
Engine::Vec3 ToVector3(Direction direction);  // of length 1
constexpr bool IsLeft(Direction direction) { return direction >= Direction::LeftDown && direction <= Direction::LeftUp; }

}  // namespace Velnor::Battle::DirectionExtension
