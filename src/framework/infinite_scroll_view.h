#pragma once
#include "engine/ui/button.h"
#include "engine/ui/scroll_area.h"
#include "framework/vorbex_base.h"

namespace Orsik {

// List or grid of any length that reuses a few cells: a cell that scrolls out of view moves to the other end and shows the data of its new
// position. If the scroll area is unrestricted, the list repeats endlessly.
//
// Belongs on the scroll area. Unless the layout sets itemPrototype, the cells are copies of the first child of its content.
//
//   list->Refresh(std::vector<Quest>{...});  // each cell has a TypedViewBase<Quest>, which shows one element
//   list->Show(count, [this](int index, ViewBase& cell) { ... });
class InfiniteScrollView : public ViewBase {
 public:
  Subject<Ref<Object>> OnInstantiateItem{this};  // each cell, after its creation
  // For cells that are buttons: `action` gets the view of the clicked cell.
  template <class View>
  void OnClickItem(std::function<void(View&)> action) {
    const auto bind = [action = std::move(action)](const Ref<Object>& cell) {
      const auto view = cell->Get<View>();
      cell->Get<Button>()->OnClick().Subscribe([=] { action(*view); }).AddTo(*view);
    };
    std::ranges::for_each(items, bind);  // existing cells: a dialog fills its list before OnStart()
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
  // Fills a cell with the data of an index. Called whenever the cell scrolls into view.
  using RefreshItem = std::function<void(int index, ViewBase& view)>;
  virtual void Show(int count, RefreshItem refresh);
  // For vertical grids: fills the right side with this object, unless that would move cells out of view.
  void SetPortrait(Ref<Object> next);
  void ScrollTo(int index);  // scrolls only as far as needed to make it visible
  const std::vector<Ref<Object>>& Items() const { return items; }  // cells in display order

  void OnCreate() override;
  void OnLateFrame() override { Follow(); }

 protected:
  int dataCount = 0;

 private:
  void FindParts();
  void Measure();
  void Follow();
  void Place(int place);  // moves a cell of `items` to its position
  void Fill(int place);   // shows its data, or hides it if there is none

  Ref<Object> itemPrototype;
  Ref<ScrollArea> scrollRect;
  int instantateItemCount = 9;  // number of cells of a list; a grid calculates it from the viewport
  float space = 0, padding = 0; // minimum gap between cells; margin before the first and after the last line
  bool isGrid = false;          // with as many cells per line as fit

  Ref<Object> portrait;  // optional
  RefreshItem refreshItem;
  std::vector<Ref<Object>> items;
  bool isHorizontal = false;
  Vec2 viewport, cell;    // viewport and cell size of the last Measure()
  int perLine = 1;
  float pitch = 0;        // distance from one line to the next
  float margin = 0, stride = 0;  // offset of a line's first cell; distance from one cell to the next
  int firstLine = 0;      // line shown by the first cells; out of range while scrolled beyond an end
};

}  // namespace Orsik
