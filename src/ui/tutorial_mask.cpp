/*
 * Covers its bounds except for a hole over the target, using up to four bands around it. The hole
 * is computed anew for each draw, so it follows a moving target.
 */
#include "ui/tutorial_mask.h"

#include "engine/draw/drawing.h"

namespace Velnor {

Rect TutorialMask::Hole() const {
  // An empty hole leaves no gap: the lower and upper bands then cover everything.
  if (!target || !target->IsActiveInTree()) return {};
  const Rect bounds = target->Frame().Bounds();
  const Matrix toLocal = object->ToWorld().Inverse() * target->ToWorld();
  // Two opposite corners suffice only while the target isn't rotated against the mask.
  const Vec2 from = toLocal.Point(Vec3(bounds.x, bounds.y, 0)).XY(),
             to = toLocal.Point(Vec3(bounds.x + bounds.width, bounds.y + bounds.height, 0)).XY();
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

void TutorialMask::Draw(Batch& batch, const Rect& bounds) {
  Use(batch, nullptr);
  const Rect hole = Hole();
  // Cuts the hole at the bounds. With bounds from 0 to 100 and a hole from 80 to 120, `right` is
  // 100 and the right band is skipped.
  const float left = std::clamp(hole.x, bounds.x, bounds.x + bounds.width),
              right = std::clamp(hole.x + hole.width, left, bounds.x + bounds.width);
  const float low = std::clamp(hole.y, bounds.y, bounds.y + bounds.height),
              high = std::clamp(hole.y + hole.height, low, bounds.y + bounds.height);
  for (const Rect& band : {Rect{bounds.x, bounds.y, bounds.width, low - bounds.y},
                           Rect{bounds.x, high, bounds.width, bounds.y + bounds.height - high},
                           Rect{bounds.x, low, left - bounds.x, high - low}, Rect{right, low, bounds.x + bounds.width - right, high - low}})
    if (band.width > 0 && band.height > 0) DrawImage(batch, nullptr, band, batch.Tint(color), {});
}

}  // namespace Velnor
