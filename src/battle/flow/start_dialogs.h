/*
 * Declares two dialogs that receive their data through SetParameters and report clicks as streams,
 * leaving the reaction to whoever subscribes.
 */
#pragma once
#include "dialog/dialog.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

// Dialogs before the start of a quest.
namespace Velnor::Battle {

NAMED_ENUM(StartDialogType, Story, Event, Advent, Daily)

struct StartBattleConfirmDialogParameter {
  // Only displayed, as a fraction of cost and current amount; the dialog doesn't check whether the
  // stamina suffices.
  int CurrentStamina = 0, CostStamina = 0;
  std::string LableText, NameText;  // LableText: number of a story quest
  // Switches the status text and its color, and shows the warning.
  bool IsRepeat = false;
  StartDialogType type{};
};
class StartBattleConfirmDialogView final : public VelnorDialogViewBase<StartBattleConfirmDialogParameter> {
 public:
  // A click reported by OnClickModal() counts the same as the button, so subscribers handle
  // closing in one place.
  Stream<> OnClickCloseButton() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  Stream<> OnClickOkButton() const { return okButton->OnClick(); }
  LAYOUT_OF(CustomDialogViewBase, StartBattleConfirmDialogView, closeButton, okButton, staminaText, repeatStatusText, lableText, nameText,
            lableViewObject, warningObject);

 protected:
  void SetParameters(const StartBattleConfirmDialogParameter& parameter) override;

 private:
  Ref<VelnorButton> closeButton, okButton;
  Ref<Label> staminaText, repeatStatusText, lableText, nameText;
  Ref<Object> lableViewObject, warningObject;
};

// Explains the daily quests.
struct DailyBattleDetailsDialogParameter {};
class DailyBattleDetailsDialogView final : public VelnorDialogViewBase<DailyBattleDetailsDialogParameter> {
 public:
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  LAYOUT_OF(CustomDialogViewBase, DailyBattleDetailsDialogView, closeButton);

 protected:
  // Nothing to fill in, as the parameter struct is empty and serves only as the base template's
  // argument.
  void SetParameters(const DailyBattleDetailsDialogParameter&) override {}

 private:
  Ref<VelnorButton> closeButton;
};

}  // namespace Velnor::Battle
