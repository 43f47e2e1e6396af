#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/scroll_area.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Arrow buttons that scroll an area by one item. Each is hidden at its end of the area.
class ScrollController : public VorbexBase {
 public:
  Ref<ScrollArea> scrollView;
  Ref<VelnorButton> nextButton, prevButton;
  float step = 0;  // size of an item plus spacing
  float duration = 0.2f;
  LAYOUT_OF(VorbexBase, ScrollController, scrollView, nextButton, prevButton, step, duration);

  void Next() { Move(1); }
  void Prev() { Move(-1); }
  void OnStart() override;
  void OnLateFrame() override;  // shows or hides the arrows

 private:
  void Move(int way);  // 1: to the next item edge; -1: to the previous one
  Tween move;
};

}  // namespace Velnor
