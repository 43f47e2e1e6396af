/*
 * Moves a content object inside a viewport by drag, inertia, wheel or scrollbar. Positions are
 * derived from the content's transform: its corner relative to the viewport gives both the
 * position and the distance past the ends. Input callbacks shift the content at once, while
 * OnLateFrame turns drags into speed, applies inertia and springing, and then updates the knob.
 * Dragging the scrollbar goes the other way, through SetPosition.
 */
#include "engine/ui/scroll_area.h"

#include "engine/core/clock.h"
#include "engine/ui/button.h"

namespace Engine {

static constexpr float slowing = 0.135f;   // part of the speed that remains after a second
static constexpr float springTime = 0.1f;  // time constant of springing back, in seconds
static constexpr float wheelStep = 80;          // units per notch

const Object& ScrollArea::Viewport() const { return viewport ? *viewport : *object; }

Vec2 ScrollArea::Overflow() const {
  if (!content) return {};
  const Vec2 more = content->Size() - Viewport().Size();
  return {horizontal ? std::max(0.0f, more.x) : 0, vertical ? std::max(0.0f, more.y) : 0};
}

// Returns the content's upper left corner, relative to that of the viewport: (0, 0) at the start; scrolling moves it to the left and up.
static Vec2 CornerOf(const Object& content, const Object& viewport) {
  const Rect outside = viewport.Frame().Bounds(), inside = content.Frame().Bounds();
  const Vec2 place = content.LocalPosition().XY();
  return {place.x + inside.x - outside.x, place.y + inside.y + inside.height - outside.y - outside.height};
}

// The corner runs from 0 to -overflow.x in x but from 0 to overflow.y in y, hence the different
// formulas. Content 1000 high in a viewport of 400 has an overflow of 600, and a corner at 150
// gives 1 - 150 / 600 = 0.75. An axis without overflow reports its start instead of dividing by
// zero.
Vec2 ScrollArea::Position() const {
  const Vec2 overflow = Overflow(), corner = CornerOf(*content, Viewport());
  return {overflow.x > 0 ? -corner.x / overflow.x : 0, overflow.y > 0 ? 1 - corner.y / overflow.y : 1};
}

void ScrollArea::SetPosition(Vec2 position) {
  const Vec2 overflow = Overflow(), corner = CornerOf(*content, Viewport());
  Shift({horizontal ? -position.x * overflow.x - corner.x : 0, vertical ? (1 - position.y) * overflow.y - corner.y : 0});
}

void ScrollArea::Shift(Vec2 by) { content->transform.position = content->transform.position + Vec3(by); }

Vec2 ScrollArea::Beyond() const {
  if (movement == ScrollMovement::Unrestricted) return {};
  const Vec2 overflow = Overflow(), corner = CornerOf(*content, Viewport());
  return {horizontal ? corner.x - std::clamp(corner.x, -overflow.x, 0.0f) : 0,
          vertical ? corner.y - std::clamp(corner.y, 0.0f, overflow.y) : 0};
}

void ScrollArea::OnDragBegin(const Pointer& pointer) {
  isDragged = true;
  speed = dragged = {};
  lastDrag = ToLocal(Viewport(), pointer.position).value_or(Vec2());
}

void ScrollArea::OnDrag(const Pointer& pointer) {
  const auto place = ToLocal(Viewport(), pointer.position);
  if (!content || !place) return;
  Vec2 by = *place - std::exchange(lastDrag, *place);
  by = {horizontal ? by.x : 0, vertical ? by.y : 0};
  const Vec2 beyond = Beyond();
  if (beyond.x != 0) by.x *= 0.4f;  // resistance past the end
  if (beyond.y != 0) by.y *= 0.4f;
  Shift(by);
  if (movement == ScrollMovement::Clamped) Shift(Beyond() * -1);
  dragged = dragged + by;
}

void ScrollArea::FollowSpeed() {
  // Blends 60% of the newest speed into the old one: 10 units in 0.02 s are 500 per second, which
  // lifts a speed of 0 to 300. Without elapsed time, `dragged` is kept for the next call.
  if (DeltaTime() > 0) speed = Lerp(speed, std::exchange(dragged, {}) * (1 / DeltaTime()), 0.6f);
}

void ScrollArea::OnDragEnd(const Pointer&) {
  isDragged = false;
  if (dragged != Vec2()) FollowSpeed();  // moved and released within one frame
}

void ScrollArea::OnScroll(float notches) {
  if (!content) return;
  Shift({horizontal && !vertical ? notches * wheelStep : 0, vertical ? -notches * wheelStep : 0});
  // Goes back to the end at once, even if the movement is elastic.
  Shift(Beyond() * -1);
}

static bool IsTouched(const Object& area) {
  return std::ranges::any_of(Input::Pointers(), [&](const Pointer& pointer) {
    const Object* one = pointer.target.Get();
    while (one && one != &area) one = one->Parent();
    return one;
  });
}

void ScrollArea::OnLateFrame() {
  if (!content) return;
  const float time = DeltaTime();
  if (isDragged) {
    FollowSpeed();
  } else {
    if (IsTouched(*object)) speed = {};
    Shift(speed * time);
    // The power makes slowing independent of the frame rate: two frames of half a second leave
    // 0.367 * 0.367, again 0.135.
    speed = speed * std::pow(slowing, time);
    if (speed.Length() < 5) speed = {};
    const Vec2 beyond = Beyond();
    if (beyond != Vec2()) {
      const bool isNear = beyond.Length() < 0.5f || movement == ScrollMovement::Clamped;
      // With frames of 0.02 s a fifth of the distance goes each time, from 50 to 40 to 32. The
      // minimum keeps a frame longer than springTime from overshooting.
      Shift(beyond * (isNear ? -1 : -std::min(1.0f, time / springTime)));
      speed = {beyond.x != 0 ? 0 : speed.x, beyond.y != 0 ? 0 : speed.y};
    }
  }
  if (scrollbar) scrollbar->Show(*this);
}

void Scrollbar::Show(ScrollArea& shown) {
  area = &shown;
  const Vec2 overflow = shown.Overflow();
  object->SetActive(overflow != Vec2());
  if (!knob || overflow == Vec2()) return;
  const Vec2 whole = shown.content->Size(), part = shown.Viewport().Size(), position = shown.Position();
  Transform& place = knob->transform;
  if (shown.vertical) {
    // Scaling by 1 - length keeps the knob inside the bar: 400 of 1000 visible at position 0.75
    // gives 0.45 to 0.85. Elastic movement can take Position() outside 0 to 1, hence the clamp.
    const float length = std::max(0.08f, part.y / whole.y), low = Clamp01(position.y) * (1 - length);
    place.anchorMin.y = low;
    place.anchorMax.y = low + length;
  } else {
    const float length = std::max(0.08f, part.x / whole.x), low = Clamp01(position.x) * (1 - length);
    place.anchorMin.x = low;
    place.anchorMax.x = low + length;
  }
}

void Scrollbar::OnDrag(const Pointer& pointer) {
  const auto place = ToLocal(*object, pointer.position);
  if (!area || !place) return;
  const Rect bounds = object->Frame().Bounds();
  const Vec2 part{Clamp01((place->x - bounds.x) / std::max(1.0f, bounds.width)),
                  Clamp01((place->y - bounds.y) / std::max(1.0f, bounds.height))};
  // Otherwise remaining inertia would carry the content away from the chosen position.
  area->StopMovement();
  area->SetPosition(part);
}

}  // namespace Engine
