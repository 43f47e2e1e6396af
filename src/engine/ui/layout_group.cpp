/*
 * Arranges the active children of an object in a row, column or grid, and fits objects to their
 * content. PreferredSize() measures without changing anything, while Arrange() and Fit() set sizes
 * and positions. Arrange() completes nested fitters and groups first, because it needs their sizes
 * to place them.
 */
#include "engine/ui/layout_group.h"

#include <limits>

#include "engine/core/clock.h"

namespace Engine {

static constexpr float unlimited = std::numeric_limits<float>::infinity();

Vec2 PreferredSize(const Object& object, float width) {
  const auto measured = object.Get<IMeasured>();
  return measured ? measured->PreferredSize(width) : object.Size();
}

int LayoutGroup::Columns(float width) const {
  const float available = width - left - right;
  // n columns have n - 1 gaps, so one spacing is added first: a width of 320 with cells of 100 and
  // a spacing of 10 gives 330 / 110 = 3.
  return std::max(1, ToInt((available + spacing) / std::max(1.0f, cellSize.x + spacing)));
}

Vec2 LayoutGroup::PreferredSize(float width) {
  Vec2 size;
  int count = 0;
  for (const Object* child : object->Children()) {
    if (!child->IsActive()) continue;
    ++count;
    const Vec2 own = sizesChildren ? Engine::PreferredSize(*child, width - left - right) : child->Size();
    if (direction == ArrangeDirection::Row) size = {size.x + own.x, std::max(size.y, own.y)};
    if (direction == ArrangeDirection::Column) size = {std::max(size.x, own.x), size.y + own.y};
  }
  const float gaps = spacing * std::max(0, count - 1);
  if (direction == ArrangeDirection::Row) size.x += gaps;
  if (direction == ArrangeDirection::Column) size.y += gaps;
  if (direction == ArrangeDirection::Grid) {
    // Rounds the rows up: 7 children in 3 columns need 2 + 1.
    const int columns = Columns(width), rows = count / columns + (count % columns > 0);
    size = {std::min(count, columns) * (cellSize.x + spacing) - spacing, rows * (cellSize.y + spacing) - spacing};
    // Without children, the line above would give a negative size, -spacing.
    if (!count) size = {};
  }
  return size + Vec2(left + right, top + bottom);
}

// An object that is activated during a frame is drawn in that frame, but gets its first OnLateFrame() only in the next. So it is arranged
// here, and again just before drawing, when its content is complete.
void LayoutGroup::OnEnable() {
  Arrange();
  beforeDrawing = EveryLateFrame().Take(1).Subscribe([this] { Arrange(); });
}
void SizeFitter::OnEnable() {
  Fit();
  beforeDrawing = EveryLateFrame().Take(1).Subscribe([this] { Fit(); });
}

void LayoutGroup::Arrange() {
  for (const Object* child : object->Children()) {  // innermost first, so that nested groups are complete in the same frame
    if (!child->IsActive()) continue;
    if (const auto fitter = child->Get<SizeFitter>()) fitter->Fit();
    if (const auto group = child->Get<LayoutGroup>()) group->Arrange();
  }
  // A row measures its children without a width limit, so their texts don't wrap.
  const float width = direction == ArrangeDirection::Row ? unlimited : object->Size().x;
  const Vec2 needed = PreferredSize(width);
  if (fitsSize) {
    const Vec2 now = object->Size();
    object->SetSize(direction == ArrangeDirection::Row ? Vec2(needed.x, now.y) : Vec2(now.x, needed.y));
  }
  // Read after SetSize(), as the bounds depend on the new size.
  const Rect bounds = object->Frame().Bounds();
  const Vec2 free = Vec2(bounds.width, bounds.height) - needed;
  // The upper left corner of the content. With 40 units free in height, an align.y of 1 keeps it
  // at the top and 0 moves it down by 40.
  const Vec2 begin(bounds.x + left + free.x * align.x, bounds.y + bounds.height - top - free.y * (1 - align.y));
  // The content's extent across the direction, without padding; smaller children are aligned
  // within it.
  const float inner = direction == ArrangeDirection::Row ? needed.y - top - bottom : needed.x - left - right;

  const int columns = direction == ArrangeDirection::Grid ? Columns(width) : 0;
  Vec2 next = begin;
  int place = 0;
  for (Object* child : object->Children()) {
    if (!child->IsActive()) continue;
    if (columns) child->SetSize(cellSize);
    else if (sizesChildren) child->SetSize(Engine::PreferredSize(*child, width - left - right));
    const Vec2 size = child->Size(), pivot = child->transform.pivot;
    Vec2 corner = next;  // the upper left one
    if (direction == ArrangeDirection::Row) {
      corner.y -= (inner - size.y) * (1 - align.y);
      next.x += size.x + spacing;
    } else if (direction == ArrangeDirection::Column) {
      corner.x += (inner - size.x) * align.x;
      next.y -= size.y + spacing;
    } else {
      ++place;
      // Prepares the cell of the following child: after four children in 3 columns, `place` is 4,
      // which is column 1 in row 1, both counted from 0.
      next = begin + Vec2(place % columns * (cellSize.x + spacing), -(place / columns) * (cellSize.y + spacing));
    }
    // Converts the corner to the pivot's position: for a size of 40 x 20 and a centered pivot, 20
    // to the right and 10 down.
    child->SetLocalPosition({corner.x + size.x * pivot.x, corner.y - size.y * (1 - pivot.y), child->transform.position.z});
  }
}

void SizeFitter::Fit() {
  // If only the height is fitted, the content is measured at the present width. Padding is taken
  // off that width first, so that the content wraps inside it.
  const Vec2 now = object->Size(), wanted = PreferredSize(*object, width ? unlimited : now.x - padding.x) + padding;
  object->SetSize({width ? wanted.x : now.x, height ? wanted.y : now.y});
}

}  // namespace Engine
