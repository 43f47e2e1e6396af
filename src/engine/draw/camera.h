#pragma once
#include "engine/core/object.h"
#include "engine/draw/graphics.h"
#include "engine/scene/layout.h"

namespace Engine {

struct Ray {
  Vec3 origin, direction;
  Vec3 At(float distance) const { return origin + direction * distance; }
};

// A camera's view, for conversions between world and screen. Screen positions are in pixels from the lower left corner; their z is the
// depth, measured in the viewing direction.
struct View {
  Matrix toCamera;  // from the world to the camera's space
  Vec2 pixels;      // size of the screen or the render target
  bool isOrthographic = true;
  float halfHeight = 1;  // half of the visible height, in units; in perspective, at distance 1
  float nearPlane = 0.3f, farPlane = 1000;

  static View OfScreen();  // orthographic, one unit per pixel, the world's origin at the center

  Vec3 WorldToScreen(Vec3 world) const;
  Vec3 ScreenToWorld(Vec3 screen) const;
  Vec3 WorldToViewport(Vec3 world) const;  // viewport: 0 to 1 instead of pixels
  Vec3 ViewportToWorld(Vec3 viewport) const;
  Ray ScreenToRay(Vec2 screen) const;
  // Projects a screen position onto the plane of an object, in its local space. Empty if the view is parallel to the plane.
  std::optional<Vec2> ScreenToLocal(Vec2 screen, const Matrix& toWorld) const;
  float UnitsPerPixel(float distance) const;
  Projection ToScreen() const;
};

struct LayerMask {
  uint32_t bits = ~0u;
  bool Has(int layer) const { return bits >> layer & 1; }
};
bool FromText(const std::string& text, LayerMask& mask);  // names of layers

// Renders the objects of its layers. Cameras with a higher depth draw on top.
class Camera : public Component {
 public:
  float depth = 0;
  LayerMask layers;
  bool isOrthographic = true;
  float orthographicSize = 0;  // half of the visible height, in units; 0: one unit per pixel
  float fieldOfView = 60;      // vertical, in degrees
  float nearPlane = 0.3f, farPlane = 1000;
  bool clears = false;  // fills the target with `background` first
  Color background{0, 0, 0, 0};
  std::shared_ptr<Texture> target;  // null: the screen
  bool isMain = false;
  LAYOUT(Camera, depth, layers, isOrthographic, orthographicSize, fieldOfView, nearPlane, farPlane, clears, background, isMain);

  static Ref<Camera> Main();  // the first running one with isMain; empty if there is none
  Engine::View View() const;
  void OnDraw(Drawing& drawing) override;
};

}  // namespace Engine
