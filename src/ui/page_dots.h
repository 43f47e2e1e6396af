#pragma once
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// A row of dots, one for each page; that of the page in sight is lit. Its layout has the first, the pattern for the others. Many get
// narrower, so that the row keeps its place.
class UIBannerDotListView : public ViewBase {
 public:
  void SetNum(int num);
  void SetOnIndex(int index);
  LAYOUT_OF(ViewBase, UIBannerDotListView, prefab);

 private:
  Ref<Object> prefab;
  std::vector<Ref<Object>> dotList;
  int currentOnIndex = 0;
  float width = 0, gap = 0;  // of few
};

}  // namespace Velnor
