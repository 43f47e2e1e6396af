#include "housing/room/vuvo_camera.h"

#include "engine/draw/canvas.h"

namespace Velnor::Vuvo2 {

// Initial position and zoom of the camera, and the outer edges of the room's surroundings.
struct Shot {
  Vec2 position;
  float zoom, side, top, bottom;
};
static const Shot& ShotOf(int size) {
  static constexpr Shot shots[] = {{{0, 0.36f}, 4, 6.9f, 3.7f, -4.5f}, {{0, -1}, 5, 8.75f, 3.7f, -6}, {{0, -2}, 6, 10.6f, 3.7f, -7.5f}};
  if (size < 1 || size > 3) throw InvalidOperation("存在しないサイズ: " + std::to_string(size));
  return shots[size - 1];
}

// Ratio by which the screen is narrower than the reference, at least 1. A narrow screen shows the same width and more height; the camera
// then moves down, so that the room is in the middle.
static float Narrowness() {
  const Vec2 pixels = View::OfScreen().pixels;
  return std::max(1.0f, Canvas::reference.x / Canvas::reference.y * pixels.y / pixels.x);
}
static Vec2 FirstPlace(const Shot& shot) { return shot.position - Vec2(0, (Narrowness() - 1) * shot.zoom / 2); }

void VuvoCamera::Initialize(int size, Stream<bool> onCameraDisable) {
  ChangeSize(size);
  onCameraDisable.Subscribe([this](bool isOff) { SetEnabled(!isOff); }).AddTo(*this);
}
void VuvoCamera::ChangeSize(int next) {
  const Shot& shot = ShotOf(next);
  size = next;
  narrowness = Narrowness();
  Rest();
  mainCamera->orthographicSize = ZoomMax();
  mainCamera->object->SetLocalPosition({FirstPlace(shot), -100});
}

void VuvoCamera::OnFrame() {
  Camera2DControllerBase::OnFrame();
  const float now = Narrowness();
  if (now == narrowness) return;
  const float before = std::exchange(narrowness, now);  // the aspect ratio has changed
  mainCamera->orthographicSize *= now / before;
  const Vec2 up{0, (before - now) * ShotOf(size).zoom / 2};
  mainCamera->object->SetLocalPosition(Clamp(mainCamera->object->LocalPosition() + Vec3(up)));
}

// The camera can move a little in all directions and, zoomed in, as far as the outer edges.
static constexpr Vec2 margin{1.2f, 0.8f};
static Vec2 Seen(const Camera& camera) { return Vec2(camera.View().pixels.x / camera.View().pixels.y, 1) * camera.orthographicSize; }
Vec2 VuvoCamera::RectMax() const {
  const Shot& shot = ShotOf(size);
  const Vec2 first = FirstPlace(shot) + margin, seen = Seen(*mainCamera);
  return {std::max(first.x, shot.side - seen.x), std::max(first.y, shot.top - seen.y)};
}
Vec2 VuvoCamera::RectMin() const {
  const Shot& shot = ShotOf(size);
  const Vec2 first = FirstPlace(shot) - margin, seen = Seen(*mainCamera);
  return {std::min(first.x, seen.x - shot.side), std::min(first.y, seen.y + shot.bottom)};
}
float VuvoCamera::ZoomMax() const { return ShotOf(size).zoom * Narrowness(); }

}  // namespace Velnor::Vuvo2
