#pragma once
#include <deque>

#include "engine/motion/tween.h"
#include "engine/ui/scroll_area.h"
#include "framework/infinite_scroll_view.h"

namespace Velnor {

using namespace Engine;

// Pages side by side: it comes to rest on a whole one.
class SnapScrollRect : public ScrollArea {
 public:
  bool snapEnable = true, flickEnable = true;                      // without flicks only code moves it
  float scrollSpeed = 1, flashScrollSpeed = 0, snapSpeed = 0.25f;  // how many seconds each kind of move takes
  LAYOUT_OF(ScrollArea, SnapScrollRect, snapEnable, flickEnable, scrollSpeed, flashScrollSpeed, snapSpeed);

  void Setup(int pages) { itemCount = pages; }
  const Observable<int>& Index() const { return currentIndex; }  // the page that it has come to last
  int GetRepeatIndex() const { return itemCount > 0 ? (index % itemCount + itemCount) % itemCount : 0; }  // the one it heads for
  Stream<> OnFinishEvent() const { return finish; }
  Stream<> OnRelease() const { return release; }  // the finger has left them

  // While a finger holds the pages, these do nothing.
  void MoveAt(int page, bool isFlash = false);  // after the last one comes the first
  void MoveNext() { TurnTo(index + 1); }
  void MovePrev() { TurnTo(index - 1); }
  void MoveFirst() { MoveAt(0); }
  void StopMove();

  void OnDragBegin(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer& pointer) override;
  void OnScroll(float notches) override { TurnTo(index + (notches > 0 ? -1 : 1)); }

 private:
  void TurnTo(int page);  // it stops at the ends, where there are any
  void Settle(float seconds);

  int itemCount = 0, index = 0;  // pages that repeat without end are counted on
  Observable<int> currentIndex{this};
  Subject<> finish{this}, release{this};
  std::deque<std::pair<double, float>> dragDeltas;  // when the finger moved, and how many pixels
  Tween move;
};

NAMED_ENUM(AutoScrollType, None, Common, Custom)  // Common: every five seconds

// An endless list whose rows are pages, and which can turn them by itself.
class VelnorScrollView : public Orsik::InfiniteScrollView, public IDrag {
 public:
  AutoScrollType autoScrollType = AutoScrollType::None;
  float autoScrollInterval = 5;
  Ref<SnapScrollRect> snapScrollRect;  // the one on its own object, unless the layout names another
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
