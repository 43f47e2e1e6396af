#include "framework/infinite_scroll_view.h"

#include "engine/scene/template.h"

namespace Orsik {

void InfiniteScrollView::Show(int count, RefreshItem refresh) {
  dataCount = count;
  refreshItem = std::move(refresh);
  if (items.empty()) MakeItems();
  for (std::size_t i = 0; i < items.size(); ++i) Fill(static_cast<int>(i));

  Vec2 size = scrollRect->content->Size();
  (isHorizontal ? size.x : size.y) = itemScale * count + space * std::max(0, count - 1);
  scrollRect->content->SetSize(size);
  isRefreshed = true;
}

void InfiniteScrollView::MakeItems() {
  isHorizontal = scrollRect->horizontal;
  itemScale = isHorizontal ? itemPrototype->Size().x : itemPrototype->Size().y;
  if (itemScale + space <= 0) throw InvalidOperation("the rows of a list need a length: " + object->name);
  itemPrototype->SetActive(false);
  for (int i = 0; i < instantateItemCount; ++i) {
    items.push_back(&Copy(*itemPrototype, scrollRect->content.Get()));
    items.back()->name = std::to_string(i);
    items.back()->SetActive(true);
    Place(i);
    OnInstantiateItem.Send(items.back());
  }
}

// Rows that stay in sight keep their object.
void InfiniteScrollView::Follow() {
  if (items.empty()) return;
  const Vec3 moved = scrollRect->content->transform.position;
  const int first = FloorToInt((isHorizontal ? -moved.x : moved.y) / (itemScale + space));
  const int count = static_cast<int>(items.size()), shift = std::clamp(first - currentItemNo, -count, count);
  currentItemNo = first;
  std::ranges::rotate(items, items.begin() + (shift < 0 ? count + shift : shift));
  for (int place = shift < 0 ? 0 : count - shift, end = place + std::abs(shift); place < end; ++place) {
    Place(place);
    Fill(place);
  }
}

void InfiniteScrollView::Place(int place) {
  const float distance = (itemScale + space) * (currentItemNo + place);
  items[place]->transform.position = isHorizontal ? Vec3(distance, 0) : Vec3(0, -distance);
}

void InfiniteScrollView::Fill(int place) {
  int index = currentItemNo + place;
  if (scrollRect->movement == ScrollMovement::Unrestricted && dataCount > 0) index = (index % dataCount + dataCount) % dataCount;
  const auto view = items[place]->Get<ViewBase>();
  const bool isShown = view && index >= 0 && index < dataCount;
  items[place]->SetActive(isShown);
  if (isShown) refreshItem(index, *view);
}

}  // namespace Orsik
