/*
 * Averages the latest movements of a drag and, if it ends soon enough after it began, emits that
 * mean when it is large enough along either axis.
 */
#include "ui/flickable.h"

#include "engine/core/clock.h"
#include "engine/draw/graphics.h"

namespace Velnor {

static constexpr std::size_t maxDragDeltas = 10;
static constexpr float minFlickDistance = 0.01f;  // mean per drag event, as a fraction of the screen's width or height

bool Flickable::IsQuick() const { return RealTime() - beginTime < flickThresholdTime; }

void Flickable::OnDragBegin(const Pointer&) {
  dragDeltas.clear();
  beginTime = RealTime();
}

void Flickable::OnDrag(const Pointer& pointer) {
  dragDeltas.push_back(pointer.delta);
  // Dropping the oldest lets the end of the drag decide, not its start.
  if (dragDeltas.size() > maxDragDeltas) dragDeltas.pop_front();
}

void Flickable::OnDragEnd(const Pointer&) {
  if (!IsQuick() || dragDeltas.empty()) return;
  Vec2 mean;
  for (const Vec2 delta : dragDeltas) mean = mean + delta * (1.0f / static_cast<float>(dragDeltas.size()));
  // On a screen 1000 pixels wide, a horizontal mean of 12 passes, 8 doesn't.
  const bool isFlick = std::abs(mean.x) > minFlickDistance * static_cast<float>(graphics->width) ||
                       std::abs(mean.y) > minFlickDistance * static_cast<float>(graphics->height);
  if (isFlick) OnFlick.Send(mean);
}

}  // namespace Velnor
