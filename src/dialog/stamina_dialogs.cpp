#include "dialog/stamina_dialogs.h"

#include "common/text_manager.h"

namespace Velnor {

Task<RecoverStaminaConfirmDialogClickType> AskHowToRecoverStamina() {
  using enum RecoverStaminaConfirmDialogClickType;
  const auto dialog = co_await CustomDialog<RecoverStaminaConfirmDialogView>::Open({});
  const auto answer = co_await Merge(dialog->OnClickUseItemButton().As(UseItem), dialog->OnClickUseCrystalButton().As(UseCrystal),
                                     dialog->OnClickCloseButton().As(Close)).First();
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
