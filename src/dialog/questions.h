#pragma once
#include "dialog/common_dialog.h"

// Questions whose words never change.
namespace Velnor {

// Before something that was trained or is rare gets used up or leaves.
namespace ConsumptionConfirmDialog {
Task<bool> ShowCharacterConsumptionConfirmDialog();
Task<bool> ShowCharacterSellConfirmDialog();
Task<bool> ShowCharacterReinforceConsumptionConfirmDialog();
Task<bool> ShowStillConsumptionConfirmDialog();
Task<bool> ShowStillSellConfirmDialog();
}  // namespace ConsumptionConfirmDialog

// Whether what is locked may be unlocked.
namespace UnlockCharacterDialog {
Task<bool> ShowDialog();
}  // namespace UnlockCharacterDialog
namespace UnlockStillDialog {
Task<bool> ShowDialog();
}  // namespace UnlockStillDialog

namespace ReturnTitleConfirmDialog {
Task<bool> ShowDialog();
}  // namespace ReturnTitleConfirmDialog

// The page of questions and answers, where one can write to us. It is told who asks, "0" for somebody without an account.
namespace InquiryHelper {
void OpenInquiry();
Task<> ConfirmOpenFAQ();
}  // namespace InquiryHelper

// What happens in a scenario, for those who would rather not watch it.
struct AdvPlotDialogParameter {
  std::string Title, PlotText, SkipButtonText, CloseButtonText;
  operator CommonDialogParameter() const;
};
using AdvPlotDialogView = CommonDialogView;
Task<bool> ShowAdvPlot(std::string title, std::string plot);  // true: they skip it

// Whether to fetch everything at once.
struct BulkDownloadConfirmDialogParameter {
  int64_t DownloadSize = 0;  // in bytes
  operator CommonDialogParameter() const;
};
using BulkDownloadConfirmDialogView = CommonDialogView;
Task<bool> ConfirmBulkDownload(int64_t size);

// Whether the strongest may take the places of a deck. A lesson points at the only way on.
struct DeckEditReccomendConfirmDialogParameter {
  bool IsGrayouyCancelButton = false, IsShowIcon = false;
};
class DeckEditReccomendConfirmDialogView : public VelnorDialogViewBase<DeckEditReccomendConfirmDialogParameter> {
 public:
  LAYOUT_OF(CustomDialogViewBase, DeckEditReccomendConfirmDialogView, icon, cancelButton, decisionButton);
  Stream<> OnClickDecisionButton() const { return decisionButton->OnClick(); }
  Stream<> OnClickCancelButton() const { return cancelButton->OnClick(); }

 protected:
  void SetParameters(const DeckEditReccomendConfirmDialogParameter& parameter) override;

 private:
  Ref<Object> icon;
  Ref<VelnorButton> cancelButton, decisionButton;
};
Task<bool> ConfirmRecommendedDeck(bool isLesson);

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
  LAYOUT_OF(CustomDialogViewBase, ReviewDialogView, okButton, cancelButton, toggle);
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
