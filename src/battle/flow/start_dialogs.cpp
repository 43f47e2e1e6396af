/*
 * Fills the confirmation dialog from its parameter, choosing the layout by quest type and the
 * warning by the repeat setting.
 */
#include "battle/flow/start_dialogs.h"

#include "common/color_type.h"
#include "common/text_manager.h"

namespace Velnor::Battle {

void StartBattleConfirmDialogView::SetParameters(const StartBattleConfirmDialogParameter& parameter) {
  const bool isStory = parameter.type == StartDialogType::Story;
  lableViewObject->SetActive(isStory);
  // Without the label beside it, the name is centered.
  nameText->align = isStory ? Align::Left : Align::Center;
  staminaText->text = TextManager::Format("COMMON_FRACTION", parameter.CostStamina, parameter.CurrentStamina);
  lableText->text = parameter.LableText;
  nameText->text = parameter.NameText;
  // The color only marks active repetition; the stamina isn't compared here.
  repeatStatusText->color = GetColor(parameter.IsRepeat ? ColorType::NumNotEnough : ColorType::CommonWhiteText);
  repeatStatusText->text = Text(parameter.IsRepeat ? "COMMON_OK_LABLE" : "COMMON_OFF_LABLE");
  warningObject->SetActive(parameter.IsRepeat);
}

}  // namespace Velnor::Battle
