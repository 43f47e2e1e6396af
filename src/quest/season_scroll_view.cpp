/*
 * Lays out a row of posters around a fractional position, counted in posters, and turns drags,
 * page steps and direct selection into changes of it. SelectCell publishes the new index and then
 * moves the position there, while dragging moves the position alone and leaves the index until
 * release. Changes of position end in Place, which derives offset, scale and drawing order from
 * it. Show has to create the cells before a selection has any effect.
 */
#include "quest/season_scroll_view.h"

#include <cmath>

#include "engine/draw/canvas.h"
#include "engine/draw/graphics.h"
#include "engine/scene/template.h"
#include "media/sound_manager.h"

namespace Velnor {

static constexpr float smaller = 0.16f;  // by how much the posters at the sides are scaled down
static constexpr float flick = 0.02f;    // minimum speed that turns the page; posters per drag event

void SeasonScrollView::Show(int count, std::function<void(int index, Object& cell)> fill) {
  cellPrefab->SetActive(false);
  while (Count() < count) cells.push_back(&Copy(*cellPrefab));
  while (Count() > count) {
    cells.back()->Destroy();
    cells.pop_back();
  }
  for (int i = 0; i < count; ++i) {
    cells[i]->SetActive(true);
    fill(i, *cells[i]);
  }
  // A shorter list pulls the selection back to its last poster; a count of 0 gives -1, which
  // stands for no selection.
  if (*index >= count) index.Set(count - 1);
  Place();
}

void SeasonScrollView::SelectCell(int next, bool isMoved) {
  if (next < 0 || next >= Count()) return;
  index.Set(next);
  move.Kill();
  float to = static_cast<float>(next);
  // The position may run past the indices. With 5 posters at position 4 and next 0, the target is
  // 0 + 5 * round(4 / 5) = 5: one step forward, not four back.
  if (Count() > 2) to += static_cast<float>(Count()) * std::round((position - to) / static_cast<float>(Count()));  // shorter direction
  const auto place = [this](float now) {
    position = now;
    Place();
  };
  if (isMoved) move = MoveValue(this, [this] { return position; }, place, to, 0.35f, Ease::OutCubic);
  else place(to);
}

void SeasonScrollView::OnDrag(const Pointer& pointer) {
  // Scales step from canvas units to the real screen height, so that the speed comes out in
  // posters. Dragging left counts as forward.
  speed = -pointer.delta.x / (step * static_cast<float>(graphics->height) / Canvas::reference.y);
  position += speed;
  if (Count() <= 2) position = std::clamp(position, -0.3f, static_cast<float>(Count()) - 0.7f);
  Place();
}

void SeasonScrollView::OnDragEnd(const Pointer&) {
  // A flick adds half a poster before rounding: position 1.1 at speed 0.05 aims at 1.6 and lands
  // on 2, while a slow release goes back to 1.
  const float aim = std::abs(speed) > flick ? position + std::copysign(0.5f, speed) : position;
  const int next = static_cast<int>(std::round(aim));
  const int chosen = Count() > 2 ? Wrap(next) : std::clamp(next, 0, Count() - 1);
  if (chosen != *index) PlaySE(SEType::SeCmSwipe);
  SelectCell(chosen);
}

void SeasonScrollView::Place() {
  const float count = static_cast<float>(Count());
  std::vector<std::pair<float, Object*>> order;
  for (int i = 0; i < Count(); ++i) {
    float distance = static_cast<float>(i) - position;
    // Takes the shorter way round. With 5 posters at position 0, poster 4 gets 4 - 5 * round(0.8)
    // = -1 and stands on the left.
    if (Count() > 2) distance -= count * std::round(distance / count);
    Object& cell = *cells[i];
    const float far = std::abs(distance);
    cell.transform.position.x = cellPrefab->transform.position.x + step * distance;
    cell.transform.scale = Vec3(1, 1, 1) * (1 - smaller * std::min(far, 1.0f));
    for (const char* part : {"on", "name"}) cell.Find(part)->SetActive(far < 0.5f);
    cell.Find("off")->SetActive(far >= 0.5f);
    order.emplace_back(-far, &cell);
  }
  std::ranges::sort(order);
  for (auto& [far, cell] : order) cell->SetIndex(static_cast<int>(cells.size()) + 1);  // the nearest is drawn last
}

}  // namespace Velnor
