#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"

namespace Velnor::Battle::UI {

// Instructions of the tutorial battle, with a pointer to the button that the player should use.
class BattleTutorialView : public ViewBase {
 public:
  Ref<Timeline> strip, success;
  Ref<Label> text;
  Ref<Object> skillPointer, spSkillPointer, changePointer, finisherPointer;
  LAYOUT_OF(ViewBase, BattleTutorialView, strip, success, text, skillPointer, spSkillPointer, changePointer, finisherPointer);

  void ShowWindow(TutorialState step);
  void HideWindow();
  Task<> CompleteState(bool isPlaySuccess);  // false: the window stays until the next step

 private:
  Ref<Object> Pointer() const;
  TutorialState currentState = TutorialState::None;
};

}  // namespace Velnor::Battle::UI
