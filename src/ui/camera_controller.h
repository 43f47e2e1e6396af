#pragma once
#include "common/velnor.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"

namespace Velnor {

// The fingers on the screen, for whoever follows them without being touched.
namespace TouchUtility {
inline bool GetTouch() { return !Input::Pointers().empty(); }
inline bool GetTouchTrigger() { return Input::PressedAt().has_value(); }
inline Vec2 GetPos() { return GetTouch() ? Input::Pointers()[0].position : Vec2(); }
}  // namespace TouchUtility

// Lets the player move cameras, or not. It is on the event bus.
struct ICameraEnableHandler {
  virtual ~ICameraEnableHandler() = default;
  virtual void Enable() = 0;
  virtual void Disable() = 0;
};

// Moves a camera by hand: one finger pans, two zoom, and so does the wheel. It stands above all that can be touched, and hears of what is
// dragged there: a tap stays a tap, and what lies on a canvas of its own keeps its touches.
class CameraControllerBase : public VorbexBase, public ICameraEnableHandler, public IDrag, public IScroll {
 public:
  Ref<Camera> mainCamera;

  void Enable() override { SetEnabled(true); }
  void Disable() override { SetEnabled(false); }
  bool HasPinched() const { return hasPinched; }  // until the last finger has left: what they let go of then is no tap
  void Rest();                                    // it stands where it is now

  void OnCreate() override;
  void OnDestroy() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnDrag(const Pointer&) override {}
  void OnScroll(float notches) override { wheel += notches * zoomSpeed; }
  LAYOUT_FIELDS(VorbexBase, mainCamera, zoomSpeed);

 protected:
  virtual float UnitsPerPixel() const = 0;         // of what it looks at
  virtual void Zoom(float factor) = 0;             // 2: all looks twice as large, as far as it may
  virtual Vec3 Clamp(Vec3 position) const = 0;     // where it may stand, in its parent

 private:
  struct Grip {  // by so many fingers, around this point of the screen, so far from it
    int count = 0;
    Vec2 middle;
    float reach = 0;
  };
  Grip Fingers() const;
  void ZoomAt(Vec2 screen, float factor);
  void Pan(Vec2 pixels);

  float zoomSpeed = 0.12f;  // of a notch
  float wheel = 0;          // still to be zoomed
  Grip grip;
  Vec3 wanted;              // where the fingers would have it, were there no bounds
  Vec2 speed;               // in pixels a second
  bool hasPinched = false, hadManyFingers = false;
};

// For one that sees all at one size.
class Camera2DControllerBase : public CameraControllerBase {
 public:
  virtual Vec2 RectMax() const { return rectMax; }
  virtual Vec2 RectMin() const { return rectMin; }
  virtual float ZoomMin() const { return zoomMin; }  // half the height that it sees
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

// For one with perspective, which comes nearer. It looks along z at what stands at 0.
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
