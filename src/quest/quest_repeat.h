#pragma once
#include "dialog/dialog.h"
#include "quest/quest.h"
#include "ui/velnor_button.h"

namespace Velnor {

struct QuestRepeatConfirmDialogParameter {
  std::string EpisodeName;
  int NeedActionPoint = 0, ActionPoint = 0;  // cost of one play; the player's stamina
  AppConst::Difficulty Difficulty{};
};

// Asks before a quest is repeated automatically for as long as the stamina lasts.
class QuestRepeatConfirmDialogView : public VelnorDialogViewBase<QuestRepeatConfirmDialogParameter> {
 public:
  Ref<VelnorButton> closeButton, okButton;
  Ref<Label> nameText, actionPointBeforeText, actionPointAfterText;
  LAYOUT_OF(CustomDialogViewBase, QuestRepeatConfirmDialogView, closeButton, okButton, nameText, actionPointBeforeText,
            actionPointAfterText);

 protected:
  void SetParameters(const QuestRepeatConfirmDialogParameter& parameter) override;
};

Task<bool> ShowRepeatConfirmDialog(Quest quest, AppConst::Difficulty difficulty);

}  // namespace Velnor
