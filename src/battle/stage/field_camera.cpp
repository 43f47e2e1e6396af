/*
 * Calculations behind the battle camera: blending two shots, limiting x to the field, and a
 * decaying shake.
 */
#include "battle/stage/field_camera.h"

namespace Velnor::Battle {

using namespace Engine;

static constexpr float closingTime = 1.15f;

CameraShot Between(const CameraShot& from, const CameraShot& to, float share) {
  return {Lerp(from.point, to.point, share), Lerp(from.distance, to.distance, share)};
}

float VisibleHalfWidth(float distance, float fieldOfView, float aspect) {
  return distance * std::tan(fieldOfView / 2 * radians) * aspect;
}

void CameraConfiner::Set(float newCenter, float halfDistance) {
  center = newCenter;
  // Widening from 10 to 20 sets both ends to 20, so it applies at once. Narrowing from 20 to 10
  // starts at 20 and takes closingTime.
  from = to == 0 || halfDistance > to ? halfDistance : to;
  to = halfDistance;
  time = 0;
}

void CameraConfiner::Advance(float seconds) { time = std::min(time + seconds, closingTime); }

float CameraConfiner::HalfDistance() const { return Lerp(from, to, time / closingTime); }

float CameraConfiner::Clamp(float x, float visibleHalfWidth) const {
  if (to == 0) return x;
  // With center 0, half width 10 and visible half width 8, x stays between -6 and 8.8. If the
  // limits cross, their midpoint is used.
  const float left = center - HalfDistance() + visibleHalfWidth / 2, right = center + HalfDistance() - visibleHalfWidth * 0.15f;
  return left < right ? std::clamp(x, left, right) : (left + right) / 2;
}

void CameraShake::Start(float amplitudeGain, float frequencyGain) {
  amplitude = amplitudeGain;
  frequency = frequencyGain;
  time = 0;
}

Vec3 CameraShake::Offset() const {
  constexpr float duration = 0.35f, reach = 0.6f, speed = 70;
  if (time >= duration) return {};
  // Squared fading: halfway through, a quarter of the reach remains.
  const float left = 1 - time / duration, now = amplitude * reach * left * left, turn = time * speed * frequency;
  return {now * std::sin(turn), now * std::sin(turn * 1.37f + 1)};
}

}  // namespace Velnor::Battle
