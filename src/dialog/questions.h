#pragma once
#include "dialog/common_dialog.h"

// Confirmation dialogs that several screens use.
namespace Velnor {

// Confirmation before trained or rare units are sold or used as materials.
namespace ConsumptionConfirmDialog {
Task<bool> ShowCharacterConsumptionConfirmDialog();
Task<bool> ShowCharacterSellConfirmDialog();
Task<bool> ShowCharacterReinforceConsumptionConfirmDialog();
Task<bool> ShowStillConsumptionConfirmDialog();
Task<bool> ShowStillSellConfirmDialog();
}  // namespace ConsumptionConfirmDialog

// Asks whether to unlock a unit.
namespace UnlockCharacterDialog {
Task<bool> ShowDialog();
}  // namespace UnlockCharacterDialog
namespace UnlockStillDialog {
Task<bool> ShowDialog();
}  // namespace UnlockStillDialog

namespace ReturnTitleConfirmDialog {
Task<bool> ShowDialog();
}  // namespace ReturnTitleConfirmDialog

// Opens the FAQ page, which has a contact form, in the browser. Its address ends with the player's public id, or "0" without an account.
namespace InquiryHelper {
void OpenInquiry();
Task<> ConfirmOpenFAQ();
}  // namespace InquiryHelper

// Summary of a story scene, for players who want to skip it.
struct AdvPlotDialogParameter {
  std::string Title, PlotText, SkipButtonText, CloseButtonText;
  operator CommonDialogParameter() const;
};
using AdvPlotDialogView = CommonDialogView;
Task<bool> ShowAdvPlot(std::string title, std::string plot);  // true: skip the scene

// Asks whether to download all assets now.
struct BulkDownloadConfirmDialogParameter {
  int64_t DownloadSize = 0;  // in bytes
  operator CommonDialogParameter() const;
};
using BulkDownloadConfirmDialogView = CommonDialogView;
Task<bool> ConfirmBulkDownload(int64_t size);

// Asks whether to fill a deck with the strongest characters. In the tutorial, the player can only agree.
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
Task<bool> ConfirmRecommendedDeck(bool isTutorial);

// Asks for a review in the store, unless the player has followed a previous request or doesn't want to be asked again.
namespace ReviewDialog {
bool IsReviewShow();
Task<> Show();
}  // namespace ReviewDialog

struct ReviewDialogParameter {
  bool IsNotShow = true;  // initial state of the option not to be asked again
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
