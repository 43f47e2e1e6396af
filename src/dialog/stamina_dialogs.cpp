#include "dialog/stamina_dialogs.h"

#include "common/text_manager.h"
#include "dialog/common_dialog.h"

namespace Velnor {

Task<RecoverStaminaConfirmDialogClickType> AskHowToRecoverStamina() {
  using enum RecoverStaminaConfirmDialogClickType;
  CommonDialogParameter parameter{.DialogSize = Size::Medium,
                                  .Title = Text("RECOVER_STAMINA_CONFIRM_TITLE"),
                                  .Message = Text("COMMON_STAMINA_NOT_ENOUGH"),
                                  .NegativeButtonText = Text("DIALOG_COMMON_CLOSE"),
                                  .PositiveButtonText = Text("RECOVER_STAMINA_CONFIRM_CRYSTAL")};
  parameter.SetNeutralButton(Text("RECOVER_STAMINA_CONFIRM_ITEM"), SEType::SeOk);
  const auto dialog = co_await CustomDialog<CommonDialogView>::Open(parameter);
  const auto answer = co_await Merge(dialog->OnClickNeutralButton().As(UseItem), dialog->OnClickPositiveButton().As(UseCrystal),
                                     Merge(dialog->OnClickNegativeButton(), dialog->OnClickModal()).As(Close)).First();
  co_await dialog->Close();
  co_return answer;
}

void UseItemConfirmDialogView::SetParameters(const UseItemConfirmDialogParameter& parameter) {
  const auto show = [](const Ref<Label>& label, int value) { label->text = TextManager::Format("COMMON_SET_COMMA", value); };
  rewardIconView->Refresh(parameter.Item, false);
  itemNameText->text = RewardUtility::MakeDispItemName(parameter.Item);
  itemDesciptionText->text = RewardUtility::MakeDispItemDescription(parameter.Item);
  show(itemCountBeforeText, parameter.Item.ItemCount);
  show(itemCountAfterText, parameter.Item.ItemCount - parameter.ItemUseCount);
  show(actionPointBeforeText, parameter.BeforeActionPoint);
  show(actionPointAfterText, parameter.AfterActionPoint);
  useButton->SetGrayout(parameter.IsCheckAction && parameter.AfterActionPoint > parameter.LimitActionPoint);
}

Task<bool> ConfirmUseItem(UseItemConfirmDialogParameter parameter, std::function<void()> refuse) {
  const auto dialog = co_await CustomDialog<UseItemConfirmDialogView>::Open(std::move(parameter));
  bool isUsed = co_await Merge(dialog->OnClickUseButton().As(true), dialog->OnClickCloseButton().As(false)).First();
  while (isUsed && dialog->IsGrayoutUseButton()) {
    if (refuse) refuse();
    isUsed = co_await Merge(dialog->OnClickUseButton().As(true), dialog->OnClickCloseButton().As(false)).First();
  }
  co_await dialog->Close();
  co_return isUsed;
}

}  // namespace Velnor
