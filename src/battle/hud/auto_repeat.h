#pragma once
#include "battle/battle.h"
#include "ui/num_image.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle {

// Panel shown during auto repeat: cost of the quest, stamina left, and a button to stop.
class AutoRepeatView : public ViewBase {
 public:
  Ref<VelnorButton> button;
  Ref<Object> staminaRoot;
  Ref<NumImage> staminaNumImage, gainNumImage;
  LAYOUT_OF(ViewBase, AutoRepeatView, button, staminaRoot, staminaNumImage, gainNumImage);
  void Initialize(ControlType controlType, const QuestOrigin& quest);
  Stream<> OnClickButton() const { return button->OnClick(); }
  void SetActionPoint(int actionPoint, int questActionPointAmount);
};

}  // namespace Velnor::Battle
