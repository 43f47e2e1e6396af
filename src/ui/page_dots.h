#pragma once
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Row of page indicator dots; that of the current page is lit. The first dot is in the layout, and copied for the others. If there are
// many, they get narrower, so that the row keeps its width.
class UIBannerDotListView : public ViewBase {
 public:
  void SetNum(int num);
  void SetOnIndex(int index);
  LAYOUT_OF(ViewBase, UIBannerDotListView, prefab);

 private:
  Ref<Object> prefab;
  std::vector<Ref<Object>> dotList;
  int currentOnIndex = 0;
  float width = 0, gap = 0;  // of a dot, before they are scaled down
};

}  // namespace Velnor
