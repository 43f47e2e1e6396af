/*
 * Shows long data through a small pool of cells. Show() stores the count and the callback, lets
 * Measure() derive the geometry and the pool, then sizes the content and fills the cells. After
 * that Follow(), run late in the frame, compares the scroll offset with firstLine and rotates
 * `items`, so that items[place] stands for index firstLine * perLine + place. Place() and Fill()
 * rely on that order and on the values of the last Measure().
 */
#include "framework/infinite_scroll_view.h"

#include "engine/scene/template.h"

namespace Orsik {

void InfiniteScrollView::OnCreate() {
  ViewBase::OnCreate();
  FindParts();
}

void InfiniteScrollView::FindParts() {
  if (!scrollRect) scrollRect = object->Get<ScrollArea>();
  if (!itemPrototype) itemPrototype = scrollRect->content->Children().at(0);
  itemPrototype->SetActive(false);
}

void InfiniteScrollView::Show(int count, RefreshItem refresh) {
  FindParts();  // may be called before OnCreate(), while the list is inactive
  dataCount = count;
  refreshItem = std::move(refresh);
  Measure();

  // Rounds up, with the perLine that Measure() has just set: 10 entries at 4 per line give 13 / 4
  // = 3 lines.
  const int lines = (count + perLine - 1) / perLine;
  Vec2 size = scrollRect->content->Size();
  (isHorizontal ? size.x : size.y) = std::max(0.0f, pitch * lines - space) + 2 * padding;
  scrollRect->content->SetSize(size);
  for (std::size_t i = 0; i < items.size(); ++i) Fill(static_cast<int>(i));
  isRefreshed = true;
}

void InfiniteScrollView::SetPortrait(Ref<Object> next) {
  portrait = std::move(next);
  if (refreshItem) Show(dataCount, refreshItem);
}

// Anchors a cell to the start of the content, from which Place() measures.
static void AnchorToStart(Transform& place, bool isHorizontal, bool isGrid) {
  // A list pins just its scroll axis and keeps the prototype's layout across it.
  if (isHorizontal || isGrid) place.anchorMin.x = place.anchorMax.x = place.pivot.x = 0;
  if (!isHorizontal || isGrid) place.anchorMin.y = place.anchorMax.y = place.pivot.y = 1;
}

// Calculates the arrangement, and creates as many cells as are visible at a time.
void InfiniteScrollView::Measure() {
  const Vec2 now = scrollRect->Viewport().Size(), wanted = itemPrototype->Size();
  // With a portrait a grid is calculated again, since dataCount helps decide whether the portrait
  // fits.
  if (!items.empty() && wanted == cell && (!isGrid || (now == viewport && !portrait))) return;
  if (wanted != cell)
    for (const auto& item : items) item->SetSize(wanted);  // the prototype has another size, e.g. that of a resized window
  viewport = now;
  cell = wanted;
  isHorizontal = scrollRect->horizontal;
  const auto [length, width] = isHorizontal ? std::pair(cell.x, cell.y) : std::pair(cell.y, cell.x);
  pitch = length + space;
  if (pitch <= 0) throw InvalidOperation("the cells of a list have no size: " + object->name);

  std::size_t count = instantateItemCount;
  if (isGrid) {
    const Vec2 content = scrollRect->content->Size();
    float across = isHorizontal ? content.y : content.x;
    // n cells have n - 1 gaps, hence one extra space on both sides of the division: 500 wide,
    // cells of 100 and gaps of 20 give 520 / 120 = 4.
    const auto fitting = [&](float size) { return FloorToInt((size + space) / (width + space)); };
    perLine = std::max(1, fitting(across));
    bool hasPortrait = false;
    if (portrait) {
      const float rest = across - portrait->Size().x;
      const int beside = fitting(rest), lines = FloorToInt((viewport.y - 2 * padding + space) / pitch);
      // Accepted if no column is lost or all entries fit into the visible lines: 3 columns and 4
      // lines hold 12.
      hasPortrait = beside > 0 && (beside == perLine || dataCount <= beside * lines);
      if (hasPortrait) across = rest, perLine = beside;
      portrait->SetActive(hasPortrait);
    }
    const float gaps = static_cast<float>(std::max(1, perLine - 1));
    // 700 wide, cells of 100 and a space of 40 give 5 columns: 600 / 4 = 150 is limited to 140,
    // which leaves a margin of 20.
    stride = std::min((across - width) / gaps, width * 1.4f);  // spread to both edges, with limited gaps
    margin = perLine > 1 ? (across - width - stride * gaps) / 2 : 0;
    if (hasPortrait) stride = std::min(stride, width + 2 * space), margin = 0;
    // The two extra lines cover those cut off at either edge.
    count = (FloorToInt((isHorizontal ? viewport.x : viewport.y) / pitch) + 2) * perLine;
  }
  for (; items.size() > count; items.pop_back()) items.back()->DetachAndDestroy();
  while (items.size() < count) {
    items.push_back(&Copy(*itemPrototype, scrollRect->content.Get()));
    items.back()->name = std::to_string(items.size() - 1);
    AnchorToStart(items.back()->transform, isHorizontal, isGrid);
    items.back()->SetActive(true);
    OnInstantiateItem.Send(items.back());
  }
  for (std::size_t i = 0; i < items.size(); ++i) Place(static_cast<int>(i));
}

void InfiniteScrollView::ScrollTo(int index) {
  float& moved = isHorizontal ? scrollRect->content->transform.position.x : scrollRect->content->transform.position.y;
  const float length = isHorizontal ? scrollRect->Viewport().Size().x : scrollRect->Viewport().Size().y;
  // Any offset from end - length to begin shows the whole line. With begin 440, end 550 and a view
  // of 300 that is 250 to 440: from 0 it scrolls to 250, from 300 not at all.
  const float begin = pitch * (index / perLine), end = begin + pitch - space + 2 * padding;
  const float now = isHorizontal ? -moved : moved, next = std::clamp(now, std::min(begin, end - length), begin);
  scrollRect->StopMovement();
  moved = isHorizontal ? -next : next;
}

// Moves the cells that have left the view to the other end. The others keep their object, so their state isn't lost.
void InfiniteScrollView::Follow() {
  if (items.empty()) return;
  if (isGrid && scrollRect->Viewport().Size() != viewport) Show(dataCount, refreshItem);
  const Vec3 moved = scrollRect->content->transform.position;
  const int first = FloorToInt(((isHorizontal ? -moved.x : moved.y) - padding) / pitch);
  const int count = static_cast<int>(items.size());
  // Shifts whole lines, so cells keep their column. With 9 cells in a list, moving on 2 lines
  // rotates by 2 and refills places 7 and 8; moving back 2 refills 0 and 1. A jump past the whole
  // pool skips the rotation and refills everything.
  const int shift = std::clamp(first - firstLine, -count, count) * perLine;
  firstLine = first;
  if (std::abs(shift) < count) std::ranges::rotate(items, items.begin() + (shift < 0 ? count + shift : shift));
  const int from = std::max(0, shift < 0 ? 0 : count - shift), to = std::min(count, shift < 0 ? -shift : count);
  for (int place = from; place < to; ++place) {
    Place(place);
    Fill(place);
  }
}

void InfiniteScrollView::Place(int place) {
  const float along = padding + pitch * (firstLine + place / perLine);
  const float across = margin + stride * static_cast<float>(place % perLine);
  items[place]->transform.position = isHorizontal ? Vec3(along, -across) : Vec3(across, -along);
}

void InfiniteScrollView::Fill(int place) {
  int index = firstLine * perLine + place;
  // The second addition and modulo bring negative indices into range: -1 of 10 becomes 9.
  if (scrollRect->movement == ScrollMovement::Unrestricted && dataCount > 0) index = (index % dataCount + dataCount) % dataCount;
  const auto view = items[place]->Get<ViewBase>();
  const bool isShown = view && index >= 0 && index < dataCount;
  items[place]->SetActive(isShown);
  if (!isShown) return;
  try {
    refreshItem(index, *view);
  } catch (const std::exception&) {  // hides only the cell that can't be shown
    LogException(std::current_exception());
    items[place]->SetActive(false);
  }
}

}  // namespace Orsik
