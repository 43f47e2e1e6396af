/*
 * Converts points between the world, screen pixels and the viewport, in which the screen measures
 * 1 x 1, and builds the matching projection for drawing. WorldToScreen() and ScreenToWorld() are
 * inverses based on UnitsPerPixel(), with z as the depth in front of the camera; the viewport, ray
 * and local conversions build on them. Camera::View() fills in a View from the component's
 * settings, its object's placement and the size of its target.
 */
#include "engine/draw/camera.h"

#include "engine/draw/drawing.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

namespace Engine {

View View::OfScreen() {
  View view;
  view.pixels = {float(graphics->width), float(graphics->height)};
  // Makes one unit as large as one pixel in an orthographic view.
  view.halfHeight = view.pixels.y / 2;
  return view;
}

// In perspective, halfHeight is the half height seen at distance 1. With a value of 1 and 1000
// pixels, a pixel at distance 10 covers 2 * 1 * 10 / 1000 = 0.02 units.
float View::UnitsPerPixel(float distance) const { return 2 * halfHeight * (isOrthographic ? 1 : distance) / pixels.y; }

Vec3 View::WorldToScreen(Vec3 world) const {
  const Vec3 seen = toCamera.Point(world);
  const float unit = UnitsPerPixel(seen.z);
  return {seen.x / unit + pixels.x / 2, seen.y / unit + pixels.y / 2, seen.z};
}

Vec3 View::ScreenToWorld(Vec3 screen) const {
  const float unit = UnitsPerPixel(screen.z);
  return toCamera.Inverse().Point({(screen.x - pixels.x / 2) * unit, (screen.y - pixels.y / 2) * unit, screen.z});
}

Vec3 View::WorldToViewport(Vec3 world) const {
  const Vec3 screen = WorldToScreen(world);
  return {screen.x / pixels.x, screen.y / pixels.y, screen.z};
}
Vec3 View::ViewportToWorld(Vec3 viewport) const {
  return ScreenToWorld({viewport.x * pixels.x, viewport.y * pixels.y, viewport.z});
}

Ray View::ScreenToRay(Vec2 screen) const {
  // Two points under the same pixel, one unit of depth apart, give the direction for both kinds of
  // projection.
  const Vec3 start = ScreenToWorld({screen, nearPlane}), way = ScreenToWorld({screen, nearPlane + 1}) - start;
  return {start, way * (1 / way.Length())};
}

std::optional<Vec2> View::ScreenToLocal(Vec2 screen, const Matrix& toWorld) const {
  const Ray ray = ScreenToRay(screen);
  // Needn't have length 1, as its length cancels out in the quotient below. A ray parallel to the
  // plane gives no point.
  const Vec3 normal = Cross(toWorld.x, toWorld.y);
  const float towards = Dot(ray.direction, normal);
  if (towards == 0) return std::nullopt;
  return toWorld.Inverse().Point(ray.At(Dot(toWorld.origin - ray.origin, normal) / towards)).XY();
}

Projection View::ToScreen() const {
  const float depth = (farPlane - nearPlane) * 1.001f;  // objects on the far plane, such as backgrounds, stay visible
  Projection all{};
  const auto column = [&](int i, Vec3 seen, float w) {
    float* to = &all[4 * i];
    to[0] = seen.x / (halfHeight * pixels.x / pixels.y);
    to[1] = seen.y / halfHeight;
    // Maps the near plane to about -1 and the far plane to just under 1: for an orthographic view
    // from 0 to 1000, the far plane gets 1000 / 1001. In perspective this holds after the division
    // by w, which is the depth.
    to[2] = isOrthographic ? (2 * seen.z - w * (farPlane + nearPlane)) / depth
                           : (seen.z * (farPlane + nearPlane) - w * 2 * farPlane * nearPlane) / depth;
    to[3] = isOrthographic ? w : seen.z;
  };
  column(0, toCamera.x, 0);
  column(1, toCamera.y, 0);
  column(2, toCamera.z, 0);
  column(3, toCamera.origin, 1);
  return all;
}

bool FromText(const std::string& text, LayerMask& mask) {
  mask.bits = 0;
  for (const auto& name : SplitNames(text)) {
    const auto found = std::ranges::find(layerNames, name);
    if (found == layerNames.end()) return false;
    // A layer's bit is its position in layerNames, so the third name sets the value 4. After an
    // unknown name, the mask keeps the bits found before it.
    mask.bits |= 1u << (found - layerNames.begin());
  }
  return true;
}

View Camera::View() const {
  Engine::View view = View::OfScreen();
  if (target) {
    view.pixels = {float(target->width), float(target->height)};
    view.halfHeight = view.pixels.y / 2;
  }
  // A size of 0 keeps the scale of one unit per pixel. The next line must come later, since
  // perspective replaces either value with a tangent.
  if (orthographicSize > 0) view.halfHeight = orthographicSize;
  if (!isOrthographic) view.halfHeight = std::tan(fieldOfView / 2 * radians);
  const Matrix place = object->ToWorld();
  // Leaves out the object's scale, so that scaled parents don't zoom the view.
  view.toCamera = Matrix::Place(place.origin, place.Degrees(), {1, 1, 1}).Inverse();
  view.isOrthographic = isOrthographic;
  view.nearPlane = nearPlane;
  view.farPlane = farPlane;
  return view;
}

// The first running main camera in scene order wins; without one, the reference is empty.
Ref<Camera> Camera::Main() {
  for (Object* scene : Scenes::All())
    for (auto& camera : scene->AllInChildren<Camera>())
      if (camera->isMain && camera->IsRunning()) return camera;
  return {};
}

void Camera::OnDraw(Drawing& drawing) { drawing.Add(*this); }

}  // namespace Engine
