/*
 * Pans and zooms a camera by touch and wheel. Each frame compares the fingers with the grip of the
 * frame before and turns the difference into movement, or lets the last speed run out after
 * release. Pan and ZoomAt keep the unlimited position in `wanted` and put the camera at its
 * clamped copy; the orthographic and perspective classes supply scale, zoom and limits.
 */
#include "ui/camera_controller.h"

#include "engine/core/clock.h"
#include "framework/events.h"

namespace Velnor {

static constexpr float panDecay = 4, wheelDecay = 14;  // decay rates of pan inertia and wheel zoom, per second

void CameraControllerBase::OnCreate() {
  VorbexBase::OnCreate();
  Events::AddHandler(*this);
}
void CameraControllerBase::OnDestroy() {
  Events::RemoveHandler(*this);
  VorbexBase::OnDestroy();
}
void CameraControllerBase::OnEnable() {
  // The setting is shared by the whole app, so the old value is kept for OnDisable to restore.
  wasMultiTouch = std::exchange(Input::isMultiTouch, true);
  Rest();
}
void CameraControllerBase::OnDisable() { Input::isMultiTouch = wasMultiTouch; }

void CameraControllerBase::Rest() {
  grip = {};
  speed = {};
  wheel = 0;
  hasPinched = false;
}

// Returns the touches on descendants of this object. A single touch counts only while it drags a target that doesn't handle drags itself.
CameraControllerBase::Grip CameraControllerBase::Fingers() const {
  std::vector<const Pointer*> ours;
  for (const Pointer& finger : Input::Pointers())
    if (finger.target && finger.target->GetInParents<CameraControllerBase>().Get() == this) ours.push_back(&finger);
  if (ours.empty()) return {};
  if (ours.size() == 1) {
    const bool drags = ours[0]->isDragging && ours[0]->target->GetInParents<IDrag>().Get() == this;
    return drags ? Grip{1, ours[0]->position} : Grip();
  }
  const Vec2 a = ours[0]->position, b = ours[1]->position;
  // Only the first two touches count. The reach is at least 1 because OnFrame divides by it.
  return {2, (a + b) * 0.5f, std::max(1.0f, (a - b).Length())};
}

void CameraControllerBase::OnFrame() {
  VorbexBase::OnFrame();
  const float time = unscaledClock.Frame();
  const Grip now = Fingers();
  hasPinched = now.count > 1 || (hasPinched && TouchUtility::GetTouch());
  // The middle jumps when a finger is added or lifted, so `wanted` restarts at the camera, and
  // movement waits for a frame with an unchanged count.
  if (now.count != grip.count) wanted = mainCamera->object->LocalPosition();
  if (TouchUtility::GetTouchTrigger()) speed = {};
  if (now.count > 0 && now.count == grip.count) {
    const Vec2 movement = now.middle - grip.middle;
    Pan(movement);
    if (now.count > 1) ZoomAt(now.middle, now.reach / grip.reach);
    // Smooths the speed: a frame of 0.02 s takes over 40% of the new value, one of 0.05 s or more
    // all of it.
    if (time > 0) speed = Lerp(speed, movement * (1 / time), std::min(1.0f, time * 20));
  } else if (now.count == 0 && speed.Length() > 10) {
    Pan(speed * time);
    // The exponential makes the decay independent of the frame rate: after 0.25 s about 37% is
    // left.
    speed = speed * std::exp(-panDecay * time);
    wanted = mainCamera->object->LocalPosition();
  } else {
    speed = {};
  }
  grip = now;
  if (std::abs(wheel) > 0.001f) {
    // A frame of 0.02 s uses up 28% of the remaining wheel movement. The factors exp(part)
    // multiply to the exp of their sum, so splitting the zoom doesn't change its total.
    const float part = wheel * std::min(1.0f, wheelDecay * time);
    wheel -= part;
    wanted = mainCamera->object->LocalPosition();
    ZoomAt(mainCamera->View().pixels * 0.5f, std::exp(part));
  }
}

// Keeps the touched point under the fingers. At the limits the camera stops, and `wanted` follows the fingers until they return.
void CameraControllerBase::Pan(Vec2 pixels) {
  wanted = wanted - Vec3(pixels * UnitsPerPixel());
  mainCamera->object->SetLocalPosition(Clamp(wanted));
}
void CameraControllerBase::ZoomAt(Vec2 screen, float factor) {
  const Vec2 fromMiddle = screen - mainCamera->View().pixels * 0.5f;
  const float before = UnitsPerPixel();
  Zoom(factor);
  // A perspective zoom moves z; without this line the clamped `wanted` would undo it.
  wanted.z = mainCamera->object->LocalPosition().z;
  // Shifts the camera by what the point would drift: 100 pixels right of the middle, with the
  // scale going from 0.02 to 0.01, gives 1 unit to the right.
  wanted = wanted + Vec3(fromMiddle * (before - UnitsPerPixel()));
  mainCamera->object->SetLocalPosition(Clamp(wanted));
}

// ---------------------------------------------------------------- orthographic camera

float Camera2DControllerBase::UnitsPerPixel() const { return mainCamera->View().UnitsPerPixel(1); }
void Camera2DControllerBase::Zoom(float factor) {
  // A factor above 1 zooms in: size 6 and factor 2 give 3.
  mainCamera->orthographicSize = std::clamp(mainCamera->orthographicSize / factor, ZoomMin(), ZoomMax());
}
Vec3 Camera2DControllerBase::Clamp(Vec3 position) const {
  return {std::clamp(position.x, RectMin().x, RectMax().x), std::clamp(position.y, RectMin().y, RectMax().y), position.z};
}

// ---------------------------------------------------------------- perspective camera

float Camera3DControllerBase::UnitsPerPixel() const {
  // The camera's distance is -z, held at 0.1 or more so that the scale stays positive.
  return mainCamera->View().UnitsPerPixel(std::max(0.1f, -mainCamera->object->LocalPosition().z));
}
void Camera3DControllerBase::Zoom(float factor) {
  Vec3 position = mainCamera->object->LocalPosition();
  // Dividing brings the camera closer: -10 with factor 2 becomes -5.
  position.z /= factor;
  mainCamera->object->SetLocalPosition(Clamp(position));
}
Vec3 Camera3DControllerBase::Clamp(Vec3 position) const {
  const Vec3 low = BoxMin(), high = BoxMax();
  return {std::clamp(position.x, low.x, high.x), std::clamp(position.y, low.y, high.y), std::clamp(position.z, low.z, high.z)};
}

}  // namespace Velnor
