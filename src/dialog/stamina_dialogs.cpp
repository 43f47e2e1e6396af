/*
 * Asks how the player wants to recover stamina and confirms the use of an item. Both functions
 * open a dialog, merge its button streams into one stream of answers and return the result.
 * Nothing is consumed here; that is left to the caller.
 */
#include "dialog/stamina_dialogs.h"

#include "common/text_manager.h"
#include "ui/overlay_text.h"

namespace Velnor {

Task<RecoverStaminaConfirmDialogClickType> AskHowToRecoverStamina() {
  return CustomDialog<RecoverStaminaConfirmDialogView>::Ask({}, [](auto& view) {
    using enum RecoverStaminaConfirmDialogClickType;
    return Merge(view.OnClickUseItemButton().As(UseItem), view.OnClickUseCrystalButton().As(UseCrystal),
                 view.OnClickCloseButton().As(Close));
  });
}

void UseItemConfirmDialogView::SetParameters(const UseItemConfirmDialogParameter& parameter) {
  const auto show = [](const Ref<Label>& label, int value) { label->text = TextManager::Format("COMMON_SET_COMMA", value); };
  rewardIconView->Refresh(parameter.Item, false);
  itemNameText->text = RewardUtility::MakeDispItemName(parameter.Item);
  itemDesciptionText->text = RewardUtility::MakeDispItemDescription(parameter.Item);
  show(itemCountBeforeText, parameter.Item.ItemCount);
  // The item must carry the number owned, not the number to use: 5 owned and 2 used shows 5 and 3.
  show(itemCountAfterText, parameter.Item.ItemCount - parameter.ItemUseCount);
  show(actionPointBeforeText, parameter.BeforeActionPoint);
  show(actionPointAfterText, parameter.AfterActionPoint);
  // Reaching the limit exactly is allowed: with a limit of 150, a result of 150 keeps the button
  // active and 151 grays it out.
  useButton->SetGrayout(parameter.IsCheckAction && parameter.AfterActionPoint > parameter.LimitActionPoint);
}

Task<bool> ConfirmUseItem(UseItemConfirmDialogParameter parameter) {
  return CustomDialog<UseItemConfirmDialogView>::Ask(std::move(parameter), [](auto& view) {
    const auto use = view.OnClickUseButton().Select([&view](auto&) {
      // A grayed button still reports clicks, which is used to explain the refusal. The answer is
      // then false, the same as for closing.
      if (view.IsGrayoutUseButton()) OverLayText::Show(Text("RECOVER_STAMINA_CONFIRM_DIALOG_ERROR"));
      return !view.IsGrayoutUseButton();
    });
    return Merge(use, view.OnClickCloseButton().As(false));
  });
}

}  // namespace Velnor
