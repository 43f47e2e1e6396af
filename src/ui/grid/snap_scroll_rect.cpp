/*
 * Scrolls an area page by page and can turn the pages by a timer. Moves by code, wheel or flick
 * store their target in index and pass through Settle(), whose tween publishes the page when it
 * completes. With snapping on, a slow drag settles on the nearest page instead. Each drag's end
 * then sends the release event, on which the view restarts its interval.
 */
#include "ui/grid/snap_scroll_rect.h"

#include "engine/core/clock.h"
#include "engine/draw/graphics.h"

namespace Velnor {

static constexpr double flickTime = 0.1;   // seconds before the release in which the speed of a flick is measured
static constexpr float flickSpeed = 0.6f;  // screen widths per second

void SnapScrollRect::StopMove() {
  dragDeltas.clear();
  move.Kill();
}

void SnapScrollRect::Settle(float seconds) {
  StopMovement();
  move.Kill();
  // Repeating pages keep the unwrapped index, so that the motion continues in the same direction:
  // after page 4 of 5 comes index 5 and position 5 / 4 = 1.25, while GetRepeatIndex() reports page
  // 0. A single page stays at 0, which also avoids dividing by zero.
  const int page = movement == ScrollMovement::Unrestricted ? index : GetRepeatIndex();
  const float to = itemCount > 1 ? static_cast<float>(page) / static_cast<float>(itemCount - 1) : 0;
  move = MoveValue(this, [this] { return Position().x; }, [this](float x) { SetPosition({x, Position().y}); }, to, seconds);
  move.OnComplete([this] {
    currentIndex.Set(GetRepeatIndex());
    finish.Send();
  });
}

void SnapScrollRect::MoveAt(int page, bool isFlash) {
  if (IsDragged()) return;
  index = page;
  Settle(isFlash ? flashScrollSpeed : scrollSpeed);
}

void SnapScrollRect::TurnTo(int page) {
  MoveAt(movement == ScrollMovement::Unrestricted ? page : std::clamp(page, 0, std::max(0, itemCount - 1)));
}

void SnapScrollRect::OnDragBegin(const Pointer& pointer) {
  ScrollArea::OnDragBegin(pointer);
  StopMove();
  // This entry without movement marks the start of the drag, so that a drag shorter than flickTime
  // is divided by its real duration.
  dragDeltas.emplace_back(unscaledClock.Now(), 0);
}

void SnapScrollRect::OnDrag(const Pointer& pointer) {
  if (!flickEnable) return;
  ScrollArea::OnDrag(pointer);
  dragDeltas.emplace_back(unscaledClock.Now(), pointer.delta.x);
}

void SnapScrollRect::OnDragEnd(const Pointer& pointer) {
  ScrollArea::OnDragEnd(pointer);
  const float place = itemCount > 1 ? Position().x * static_cast<float>(itemCount - 1) : 0;
  index = ToInt(std::nearbyint(place));
  const double now = unscaledClock.Now(), since = std::max(now - flickTime, dragDeltas.empty() ? now : dragDeltas.front().first);
  float moved = 0;
  for (auto [when, delta] : dragDeltas)
    if (when >= since) moved += delta;
  // Example: -90 pixels in the last 0.1 s on a width of 1080 give -0.83, which is a flick. A
  // negative speed moves on to the higher page, so place 1.2 leads to page 2. The lower limit of
  // 0.01 s avoids a division by zero.
  const float speed = moved / static_cast<float>(std::max(now - since, 0.01)) / static_cast<float>(graphics->width);
  if (flickEnable && std::abs(speed) > flickSpeed) TurnTo(ToInt(speed > 0 ? std::floor(place) : std::ceil(place)));
  else if (snapEnable) Settle(snapSpeed);
  release.Send();
}

void VelnorScrollView::Show(int count, RefreshItem refresh) {
  InfiniteScrollView::Show(count, std::move(refresh));
  if (!snapScrollRect) {
    snapScrollRect = object->Get<SnapScrollRect>();
    if (!snapScrollRect) return;
    snapScrollRect->OnRelease().Subscribe([this] {
      turning = {};  // restarts the interval, so that the new page stays for its full time
      StartAutoScroll();
    }).AddTo(*this);
  }
  snapScrollRect->SetEnabled(count > 1);
  snapScrollRect->Setup(count);
  StartAutoScroll();
}

void VelnorScrollView::StartAutoScroll() {
  // While a timer runs, a further call leaves its interval untouched; to restart it, clear turning
  // first.
  if (autoScrollType == AutoScrollType::None || dataCount < 2 || !snapScrollRect || turning.IsRunning()) return;
  turning = TurnPages();
}

Task<> VelnorScrollView::TurnPages() {
  for (;;) {
    co_await UnscaledDelay(autoScrollType == AutoScrollType::Common ? 5 : autoScrollInterval);
    snapScrollRect->MoveNext();
  }
}

void VelnorScrollView::MoveFirst() {
  // The jump comes first, so the move that follows has no distance left to travel, but still
  // resets index and sends the finish event.
  snapScrollRect->SetPosition({0, 0});
  snapScrollRect->MoveFirst();
}

}  // namespace Velnor
