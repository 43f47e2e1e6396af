#pragma once
#include "engine/ui/scroll_area.h"
#include "framework/vorbex_base.h"

namespace Orsik {

// A list of any length that needs only a few rows: one that leaves at one end comes back at the other, with the data of its new place.
// When its scroll area goes on without end, so does the list.
//
//   list->Refresh(std::vector<Quest>{...});  // the view on each row shows one of them, as TypedViewBase<Quest>
class InfiniteScrollView : public ViewBase {
 public:
  Subject<Ref<Object>> OnInstantiateItem{this};  // each row, once it has been made
  LAYOUT_OF(ViewBase, InfiniteScrollView, itemPrototype, scrollRect, instantateItemCount, space);

  template <class T>
  void Refresh(std::vector<T> data) {
    const int count = static_cast<int>(data.size());
    Show(count, [data = std::move(data)](int index, ViewBase& view) {
      if (auto* typed = dynamic_cast<TypedViewBase<T>*>(&view)) typed->Refresh(data[index]);
      else view.Refresh(data[index]);
    });
  }
  const std::vector<Ref<Object>>& Items() const { return items; }  // the rows in the order in which they stand

  void OnLateFrame() override { Follow(); }

 protected:
  int dataCount = 0;

 private:
  using RefreshItem = std::function<void(int index, ViewBase& view)>;
  void Show(int count, RefreshItem refresh);
  void MakeItems();
  void Follow();
  void Place(int place);
  void Fill(int place);

  Ref<Object> itemPrototype;
  Ref<ScrollArea> scrollRect;
  int instantateItemCount = 9;
  float space = 0;

  RefreshItem refreshItem;
  std::vector<Ref<Object>> items;
  int currentItemNo = 0;  // the place in the data that the first row shows; beyond the ends there is none
  bool isHorizontal = false;
  float itemScale = 0;    // a row's length
};

}  // namespace Orsik
