#pragma once
#include "common/velnor.h"
#include "engine/core/stream.h"
#include "engine/input/input.h"
#include "engine/motion/tween.h"

namespace Velnor {

// Carousel of posters, with the selected one in front. It can be dragged, and snaps to a poster. Three or more wrap around.
class SeasonScrollView : public ViewBase, public IDrag, public IScroll {
 public:
  Ref<Object> cellPrefab;
  float step = 306;
  LAYOUT_OF(ViewBase, SeasonScrollView, cellPrefab, step);

  void Show(int count, std::function<void(int index, Object& cell)> fill);
  const Observable<int>& Index() const { return index; }  // selected poster
  void SelectCell(int next, bool isMoved = true);
  void SelectNextCell() { SelectCell(Wrap(*index + 1)); }
  void SelectPrevCell() { SelectCell(Wrap(*index - 1)); }

  void OnDragBegin(const Pointer&) override { move.Kill(); }
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer& pointer) override;
  void OnScroll(float notches) override { notches > 0 ? SelectPrevCell() : SelectNextCell(); }

 private:
  int Count() const { return static_cast<int>(cells.size()); }
  int Wrap(int place) const { return Count() ? (place % Count() + Count()) % Count() : 0; }
  void Place();

  std::vector<Ref<Object>> cells;
  float position = 0, speed = 0;  // in posters; speed: per drag event
  Observable<int> index{this, -1};
  Tween move;
};

}  // namespace Velnor
