#include "engine/ui/layout_group.h"

namespace Engine {

Vec2 PreferredSize(const Object& object) {
  const auto measured = object.Get<IMeasured>();
  return measured ? measured->PreferredSize() : object.Size();
}

int LayoutGroup::Columns() const {
  const float room = object->Size().x - left - right;
  return std::max(1, ToInt((room + spacing) / std::max(1.0f, cellSize.x + spacing)));
}

Vec2 LayoutGroup::PreferredSize() const {
  Vec2 size;
  int count = 0;
  for (const Object* child : object->Children()) {
    if (!child->IsActive()) continue;
    ++count;
    const Vec2 own = sizesChildren ? Engine::PreferredSize(*child) : child->Size();
    if (direction == ArrangeDirection::Row) size = {size.x + own.x, std::max(size.y, own.y)};
    if (direction == ArrangeDirection::Column) size = {std::max(size.x, own.x), size.y + own.y};
  }
  const float gaps = spacing * std::max(0, count - 1);
  if (direction == ArrangeDirection::Row) size.x += gaps;
  if (direction == ArrangeDirection::Column) size.y += gaps;
  if (direction == ArrangeDirection::Grid) {
    const int columns = Columns(), rows = (count + columns - 1) / columns;
    size = {std::min(count, columns) * (cellSize.x + spacing) - spacing, rows * (cellSize.y + spacing) - spacing};
    if (!count) size = {};
  }
  return size + Vec2(left + right, top + bottom);
}

void LayoutGroup::Arrange() {
  const Vec2 needed = PreferredSize();
  if (fitsSize) {
    Vec2 size = object->Size();
    if (direction != ArrangeDirection::Column) size.y = needed.y;
    if (direction != ArrangeDirection::Grid) size.x = needed.x;
    if (direction == ArrangeDirection::Column) size.y = needed.y;
    object->SetSize(size);
  }
  const Rect bounds = object->Frame().Bounds();
  const Vec2 free = Vec2(bounds.width, bounds.height) - needed;
  const Vec2 begin(bounds.x + left + free.x * align.x, bounds.y + bounds.height - top - free.y * (1 - align.y));
  const float inner = direction == ArrangeDirection::Row ? needed.y - top - bottom : needed.x - left - right;

  const int columns = direction == ArrangeDirection::Grid ? Columns() : 0;
  Vec2 next = begin;
  int place = 0;
  for (Object* child : object->Children()) {
    if (!child->IsActive()) continue;
    if (columns) child->SetSize(cellSize);
    else if (sizesChildren) child->SetSize(Engine::PreferredSize(*child));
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
      next = begin + Vec2(place % columns * (cellSize.x + spacing), -(place / columns) * (cellSize.y + spacing));
    }
    child->SetLocalPosition({corner.x + size.x * pivot.x, corner.y - size.y * (1 - pivot.y), child->transform.position.z});
  }
}

void SizeFitter::Fit() {
  const Vec2 wanted = PreferredSize(*object) + padding, now = object->Size();
  object->SetSize({width ? wanted.x : now.x, height ? wanted.y : now.y});
}

}  // namespace Engine
