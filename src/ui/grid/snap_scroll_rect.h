#pragma once
#include <deque>

#include "engine/motion/tween.h"
#include "engine/ui/scroll_area.h"
#include "framework/infinite_scroll_view.h"

namespace Velnor {

using namespace Engine;

// Horizontal pages: scrolling ends on a whole page.
class SnapScrollRect : public ScrollArea {
 public:
  bool snapEnable = true, flickEnable = true;                      // flickEnable: the player can drag the pages
  float scrollSpeed = 1, flashScrollSpeed = 0, snapSpeed = 0.25f;  // durations in seconds
  LAYOUT_OF(ScrollArea, SnapScrollRect, snapEnable, flickEnable, scrollSpeed, flashScrollSpeed, snapSpeed);

  void Setup(int pages) { itemCount = pages; }
  const Observable<int>& Index() const { return currentIndex; }  // page at the end of the last movement
  int GetRepeatIndex() const { return itemCount > 0 ? (index % itemCount + itemCount) % itemCount : 0; }  // target page
  Stream<> OnFinishEvent() const { return finish; }
  Stream<> OnRelease() const { return release; }  // the player has ended a drag

  // The Move functions do nothing during a drag.
  void MoveAt(int page, bool isFlash = false);  // wraps around; isFlash: takes flashScrollSpeed
  void MoveNext() { TurnTo(index + 1); }
  void MovePrev() { TurnTo(index - 1); }
  void MoveFirst() { MoveAt(0); }
  void StopMove();

  void OnDragBegin(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer& pointer) override;
  void OnScroll(float notches) override { TurnTo(index + (notches > 0 ? -1 : 1)); }

 private:
  void TurnTo(int page);  // stops at the first and last page, unless the pages repeat
  void Settle(float seconds);

  int itemCount = 0, index = 0;  // index: not wrapped if the pages repeat
  Observable<int> currentIndex{this};
  Subject<> finish{this}, release{this};
  std::deque<std::pair<double, float>> dragDeltas;  // time in seconds, movement in pixels
  Tween move;
};

NAMED_ENUM(AutoScrollType, None, Common, Custom)  // Common: every 5 seconds; Custom: every autoScrollInterval

// InfiniteScrollView whose rows are pages, optionally turned automatically.
class VelnorScrollView : public Orsik::InfiniteScrollView, public IDrag {
 public:
  AutoScrollType autoScrollType = AutoScrollType::None;
  float autoScrollInterval = 5;
  Ref<SnapScrollRect> snapScrollRect;  // default: the one on its own object
  LAYOUT_OF(InfiniteScrollView, VelnorScrollView, autoScrollType, autoScrollInterval, snapScrollRect);

  void Show(int count, RefreshItem refresh) override;
  void StartAutoScroll();
  void StopAutoScroll() { turning = {}; }
  void MoveFirst();

  void OnEnable() override { StartAutoScroll(); }
  void OnDisable() override { StopAutoScroll(); }
  void OnDragBegin(const Pointer&) override { StopAutoScroll(); }
  void OnDrag(const Pointer&) override {}
  void OnDragEnd(const Pointer&) override { StartAutoScroll(); }

 private:
  Task<> TurnPages();
  Task<> turning;
};

}  // namespace Velnor
