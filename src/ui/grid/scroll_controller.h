#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/scroll_area.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Moves a scroll area on by one item, with arrows that are there for as long as there is more.
class ScrollController : public VorbexBase {
 public:
  Ref<ScrollArea> scrollView;
  Ref<VelnorButton> nextButton, prevButton;
  float step = 0;  // an item, and the space to the next
  float duration = 0.2f;
  LAYOUT_OF(VorbexBase, ScrollController, scrollView, nextButton, prevButton, step, duration);

  void Next() { Move(1); }
  void Prev() { Move(-1); }
  void OnStart() override;
  void OnLateFrame() override;  // shows the arrows

 private:
  void Move(int way);  // from between two items, to the next edge
  Tween move;
};

}  // namespace Velnor
