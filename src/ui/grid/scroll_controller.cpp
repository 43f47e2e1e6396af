/*
 * Turns arrow clicks into tweens to the neighbouring item edge of a scroll area, and works out
 * from the same offsets in each late frame which arrows are shown.
 */
#include "ui/grid/scroll_controller.h"

namespace Velnor {

void ScrollController::OnStart() {
  VorbexBase::OnStart();
  nextButton->OnClick().Subscribe([this] { Next(); }).AddTo(*this);
  prevButton->OnClick().Subscribe([this] { Prev(); }).AddTo(*this);
}

// Current and maximum scroll offset.
static std::pair<float, float> ScrollOffsetOf(const ScrollArea& area) {
  // Position() is a fraction of the overflow. Vertically it is 1 at the start, hence the inversion
  // here and in Move().
  const Vec2 length = area.Overflow(), part = area.Position();
  return area.horizontal ? std::pair(length.x * part.x, length.x) : std::pair(length.y * (1 - part.y), length.y);
}

void ScrollController::Move(int way) {
  const auto [now, end] = ScrollOffsetOf(*scrollView);
  if (end <= 0) return;
  // Rounding to whole pixels keeps an offset such as 299.99 from yielding its own edge again. With
  // step 100, offset 250 is 2.5 items and leads to 300 or 200; offset 300 leads to 400 or 200.
  const float items = std::round(now) / step;
  const float to = step * (way > 0 ? std::floor(items) + 1 : std::ceil(items) - 1);
  const float part = std::clamp(to, 0.0f, end) / end;
  scrollView->StopMovement();
  move.Kill();
  move = MoveValue(this, [this] { return scrollView->Position(); }, [this](Vec2 at) { scrollView->SetPosition(at); },
                   scrollView->horizontal ? Vec2(part, scrollView->Position().y) : Vec2(scrollView->Position().x, 1 - part), duration);
}

void ScrollController::OnLateFrame() {
  const auto [now, end] = ScrollOffsetOf(*scrollView);
  nextButton->object->SetActive(end > 0 && now < end - 1);
  prevButton->object->SetActive(end > 0 && now > 1);
}

}  // namespace Velnor
