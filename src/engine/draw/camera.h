#pragma once
#include "engine/core/object.h"
#include "engine/draw/graphics.h"
#include "engine/scene/layout.h"

namespace Engine {

struct Ray {
  Vec3 origin, direction;
  Vec3 At(float distance) const { return origin + direction * distance; }
};

// What a camera sees, from where, and on how many pixels. Points of the screen are measured in pixels from its lower left
// corner; their z is the distance from the camera, along its view.
struct View {
  Matrix toCamera;
  Vec2 pixels;
  bool isOrthographic = true;
  float halfHeight = 1;  // of what it sees; in perspective, at distance 1
  float nearPlane = 0.3f, farPlane = 1000;

  static View OfScreen();  // straight on, a unit for each pixel

  Vec3 WorldToScreen(Vec3 world) const;
  Vec3 ScreenToWorld(Vec3 screen) const;
  Vec3 WorldToViewport(Vec3 world) const;  // parts of the screen in place of pixels
  Vec3 ViewportToWorld(Vec3 viewport) const;
  Ray ScreenToRay(Vec2 screen) const;
  // Where a finger there touches the plane of an object, in its own space; nothing when the view runs along the plane.
  std::optional<Vec2> ScreenToLocal(Vec2 screen, const Matrix& toWorld) const;
  float UnitsPerPixel(float distance) const;
  Projection ToScreen() const;
};

struct LayerMask {
  uint32_t bits = ~0u;
  bool Has(int layer) const { return bits >> layer & 1; }
};
bool FromText(const std::string& text, LayerMask& mask);  // the layers' names

// Draws the layers of its mask, in the order of the cameras' depths.
class Camera : public Component {
 public:
  float depth = 0;
  LayerMask layers;
  bool isOrthographic = true;
  float orthographicSize = 0;  // half the height that it sees; 0: one unit is one pixel
  float fieldOfView = 60;      // from top to bottom
  float nearPlane = 0.3f, farPlane = 1000;
  bool clears = false;  // otherwise it draws over what is there
  Color background{0, 0, 0, 0};
  std::shared_ptr<Texture> target;  // none: the screen
  bool isMain = false;
  LAYOUT(Camera, depth, layers, isOrthographic, orthographicSize, fieldOfView, nearPlane, farPlane, clears, background, isMain);

  static Ref<Camera> Main();  // the first one that is shown and marked so
  Engine::View View() const;
  void OnDraw(Drawing& drawing) override;
};

}  // namespace Engine
