#pragma once
#include "engine/ui/button.h"
#include "engine/ui/scroll_area.h"
#include "framework/vorbex_base.h"

namespace Orsik {

// A list or a grid of any length that needs only a few cells: one that leaves at one end comes back at the other, with the data of its
// new place. When its scroll area goes on without end, so does the list.
//
// It stands on its scroll area, and copies the first cell in there, unless the layout names others.
//
//   list->Refresh(std::vector<Quest>{...});  // the view on each cell shows one of them, as TypedViewBase<Quest>
//   list->Show(count, [this](int index, ViewBase& cell) { ... });
class InfiniteScrollView : public ViewBase {
 public:
  Subject<Ref<Object>> OnInstantiateItem{this};  // each cell, once it has been made
  // For cells that are buttons: `action` gets the view on the one that was clicked.
  template <class View>
  void OnClickItem(std::function<void(View&)> action) {
    const auto bind = [action = std::move(action)](const Ref<Object>& cell) {
      const auto view = cell->Get<View>();
      cell->Get<Button>()->OnClick().Subscribe([=] { action(*view); }).AddTo(*view);
    };
    std::ranges::for_each(items, bind);  // a window is filled before it first starts
    OnInstantiateItem.Subscribe(bind).AddTo(*this);
  }
  LAYOUT_OF(ViewBase, InfiniteScrollView, itemPrototype, scrollRect, instantateItemCount, space, isGrid, padding);

  template <class T>
  void Refresh(std::vector<T> data) {
    const int count = static_cast<int>(data.size());
    Show(count, [data = std::move(data)](int index, ViewBase& view) {
      if (auto* typed = dynamic_cast<TypedViewBase<T>*>(&view)) typed->Refresh(data[index]);
      else view.Refresh(data[index]);
    });
  }
  // Asks for what a cell shows whenever it comes into sight.
  using RefreshItem = std::function<void(int index, ViewBase& view)>;
  virtual void Show(int count, RefreshItem refresh);
  void ScrollTo(int index);  // no further than it takes to see it
  const std::vector<Ref<Object>>& Items() const { return items; }  // the cells in the order in which they stand

  void OnCreate() override;
  void OnLateFrame() override { Follow(); }

 protected:
  int dataCount = 0;

 private:
  void FindParts();
  void Measure();
  void Follow();
  void Place(int place);
  void Fill(int place);

  Ref<Object> itemPrototype;
  Ref<ScrollArea> scrollRect;
  int instantateItemCount = 9;  // of a list; a grid has as many as the room asks for
  float space = 0, padding = 0; // between cells, at least; before the first line and after the last
  bool isGrid = false;          // as many in a line as fit

  RefreshItem refreshItem;
  std::vector<Ref<Object>> items;
  bool isHorizontal = false;
  Vec2 room, cell;        // what it was measured for
  int perLine = 1;
  float pitch = 0;        // from one line to the next
  float margin = 0, stride = 0;  // before the first cell of a line, and from one to the next
  int firstLine = 0;      // of the data, that the first cells show; beyond the ends there is none
};

}  // namespace Orsik
