#pragma once
#include "common/velnor.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"

namespace Velnor {

// Touches anywhere on the screen, for components that aren't touched themselves.
namespace TouchUtility {
inline bool GetTouch() { return !Input::Pointers().empty(); }
inline bool GetTouchTrigger() { return Input::PressedAt().has_value(); }
inline Vec2 GetPos() { return GetTouch() ? Input::Pointers()[0].position : Vec2(); }
}  // namespace TouchUtility

// Enables and disables camera control by the player. Called over the event bus.
struct ICameraEnableHandler {
  virtual ~ICameraEnableHandler() = default;
  virtual void Enable() = 0;
  virtual void Disable() = 0;
};

// Lets the player move a camera: one finger pans, two fingers or the wheel zoom. Belongs on an ancestor of all touchable objects: it
// handles the drags that they don't handle, while taps stay with them. Objects outside this branch, such as the UI, are unaffected.
class CameraControllerBase : public VorbexBase, public ICameraEnableHandler, public IDrag, public IScroll {
 public:
  Ref<Camera> mainCamera;

  void Enable() override { SetEnabled(true); }
  void Disable() override { SetEnabled(false); }
  bool HasPinched() const { return hasPinched; }  // true from a pinch until all touches end, which then aren't taps
  void Rest();                                    // stops gesture, inertia and zoom

  void OnCreate() override;
  void OnDestroy() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnDrag(const Pointer&) override {}
  void OnScroll(float notches) override { wheel += notches * zoomSpeed; }
  LAYOUT_FIELDS(VorbexBase, mainCamera, zoomSpeed);

 protected:
  virtual float UnitsPerPixel() const = 0;      // size of a screen pixel on the viewed plane, in world units
  virtual void Zoom(float factor) = 0;          // 2: doubles the apparent size, within the limits
  virtual Vec3 Clamp(Vec3 position) const = 0;  // nearest allowed position, in the parent's space

 private:
  struct Grip {  // touches that control the camera: their midpoint and distance, in pixels
    int count = 0;
    Vec2 middle;
    float reach = 0;
  };
  Grip Fingers() const;
  void ZoomAt(Vec2 screen, float factor);
  void Pan(Vec2 pixels);

  float zoomSpeed = 0.12f;  // per wheel notch, as a logarithm
  float wheel = 0;          // zoom still to be applied, as a logarithm
  Grip grip;
  Vec3 wanted;              // camera position before it is clamped
  Vec2 speed;               // pixels per second
  bool hasPinched = false, wasMultiTouch = false;  // wasMultiTouch: value of Input::isMultiTouch to restore
};

// For an orthographic camera.
class Camera2DControllerBase : public CameraControllerBase {
 public:
  virtual Vec2 RectMax() const { return rectMax; }
  virtual Vec2 RectMin() const { return rectMin; }
  virtual float ZoomMin() const { return zoomMin; }  // limits of the camera's orthographicSize
  virtual float ZoomMax() const { return zoomMax; }
  LAYOUT_FIELDS(CameraControllerBase, rectMax, rectMin, zoomMin, zoomMax);

 protected:
  float UnitsPerPixel() const override;
  void Zoom(float factor) override;
  Vec3 Clamp(Vec3 position) const override;

 private:
  Vec2 rectMax{1, 1}, rectMin{-1, -1};
  float zoomMin = 2, zoomMax = 4.2f;
};

// For a perspective camera, which zooms by moving along z. It looks from negative z at the plane z = 0.
class Camera3DControllerBase : public CameraControllerBase {
 public:
  virtual Vec3 BoxMax() const { return boxMax; }
  virtual Vec3 BoxMin() const { return boxMin; }
  LAYOUT_FIELDS(CameraControllerBase, boxMax, boxMin);

 protected:
  float UnitsPerPixel() const override;
  void Zoom(float factor) override;
  Vec3 Clamp(Vec3 position) const override;

 private:
  Vec3 boxMax{1, 1, 1}, boxMin{-1, -1, -1};
};

}  // namespace Velnor
