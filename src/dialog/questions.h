#pragma once
#include "dialog/common_dialog.h"

// Questions whose words never change. Each opens a window, waits for the answer and closes it.
namespace Velnor {

// Before something that was trained or is rare gets used up or leaves.
namespace ConsumptionConfirmDialog {
Task<bool> ShowCharacterConsumptionConfirmDialog();
Task<bool> ShowCharacterSellConfirmDialog();
Task<bool> ShowCharacterReinforceConsumptionConfirmDialog();
Task<bool> ShowStillConsumptionConfirmDialog();
Task<bool> ShowStillSellConfirmDialog();
}  // namespace ConsumptionConfirmDialog

namespace ReturnTitleConfirmDialog { Task<bool> ShowDialog(); }

// The page of questions and answers, where one can write to us. It is told who asks, "0" for somebody without an account.
namespace InquiryHelper {
void OpenInquiry();
Task<> ConfirmOpenFAQ();
}  // namespace InquiryHelper

// What happens in a scenario, for those who would rather not watch it. True: they skip it.
Task<bool> ShowAdvPlot(std::string title, std::string plot);

// Asks for a review in the store, until the player has written one or wants to hear no more of it.
namespace ReviewDialog {
bool IsReviewShow();
Task<> Show();
}  // namespace ReviewDialog

struct ReviewDialogParameter {
  bool IsNotShow = true;
};
class ReviewDialogView : public VelnorDialogViewBase<ReviewDialogParameter> {
 public:
  LAYOUT_OF(DialogView, ReviewDialogView, okButton, cancelButton, toggle);
  Stream<> OnClickClose() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  bool IsNotShow() const { return *toggle->IsOn(); }
  void OnCreate() override;

 protected:
  void SetParameters(const ReviewDialogParameter& parameter) override { toggle->Set(parameter.IsNotShow); }

 private:
  Ref<VelnorButton> okButton, cancelButton;
  Ref<Toggle> toggle;
};

}  // namespace Velnor
