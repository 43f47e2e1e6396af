/*
 * Declares the two steps of recovering stamina: choosing between an item and crystals, then
 * confirming the item with its effect. The views only expose button streams and show values that
 * the caller has worked out, while the two functions turn the clicks into an answer.
 */
#pragma once
#include "dialog/dialog.h"
#include "ui/reward.h"

// Dialogs for recovering stamina.
namespace Velnor {

// Empty because the dialog shows nothing that depends on the caller; the base class still takes a
// parameter type.
struct RecoverStaminaConfirmDialogParameter {};
// Close stands for leaving without a choice.
enum class RecoverStaminaConfirmDialogClickType { Close, UseItem, UseCrystal };
class RecoverStaminaConfirmDialogView : public ClosableDialogViewBase<RecoverStaminaConfirmDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, RecoverStaminaConfirmDialogView, useItemButton, useCrystalButton);
  Stream<> OnClickUseItemButton() const { return useItemButton->OnClick(); }
  Stream<> OnClickUseCrystalButton() const { return useCrystalButton->OnClick(); }

 protected:
  void SetParameters(const RecoverStaminaConfirmDialogParameter&) override {}

 private:
  Ref<VelnorButton> useItemButton, useCrystalButton;
};
Task<RecoverStaminaConfirmDialogClickType> AskHowToRecoverStamina();

struct UseItemConfirmDialogParameter {
  CommonItem Item;  // with the number that the player has
  int ItemUseCount = 1;
  // AfterActionPoint is not derived from the other fields, so the caller must compute it to match
  // ItemUseCount. It is compared with LimitActionPoint to decide whether the item may be used.
  int BeforeActionPoint = 0, AfterActionPoint = 0, LimitActionPoint = 0;
  bool IsCheckAction = true;  // whether LimitActionPoint applies
};

class UseItemConfirmDialogView : public ClosableDialogViewBase<UseItemConfirmDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, UseItemConfirmDialogView, useButton, itemNameText, itemCountBeforeText, itemCountAfterText,
            itemDesciptionText, actionPointBeforeText, actionPointAfterText, rewardIconView);
  Stream<> OnClickUseButton() const { return useButton->OnClick(); }
  // Reads back the state that SetParameters gave the button, so it is meaningful only after the
  // parameters are set.
  bool IsGrayoutUseButton() const { return useButton->IsGrayout(); }  // the limit would be exceeded

 protected:
  void SetParameters(const UseItemConfirmDialogParameter& parameter) override;

 private:
  Ref<VelnorButton> useButton;
  Ref<Label> itemNameText, itemCountBeforeText, itemCountAfterText, itemDesciptionText, actionPointBeforeText, actionPointAfterText;
  Ref<RewardIconView> rewardIconView;
};
Task<bool> ConfirmUseItem(UseItemConfirmDialogParameter parameter);  // false: canceled, or the limit would be exceeded

}  // namespace Velnor
