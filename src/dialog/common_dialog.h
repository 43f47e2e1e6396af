#pragma once
#include <memory>

#include "dialog/dialog.h"
#include "engine/ui/scroll_area.h"
#include "ui/velnor_button.h"

namespace Velnor {

struct CommonDialogParameter {
  Size DialogSize = Size::Small;
  std::string Title, Message, AlertMessage;  // hidden if empty
  std::string NegativeButtonText, PositiveButtonText, NeutralButtonText;  // empty: no such button
  SEType NeutralButtonSeType = SEType::None;  // sound of the neutral button; None: SeOk
  bool IsSystemDialog = false;                // drawn above fades and overlays

  void SetNeutralButton(const std::string& text, SEType se) {
    NeutralButtonText = text;
    NeutralButtonSeType = se;
  }
};

// Dialog with a text and up to three buttons, for notices, errors and questions.
class CommonDialogView : public VelnorDialogViewBase<CommonDialogParameter> {
 public:
  Stream<> OnClickNegativeButton() const { return negativeButton->OnClick(); }
  Stream<> OnClickNeutralButton() const { return neutralButton->OnClick(); }
  Stream<> OnClickPositiveButton() const { return positiveButton->OnClick(); }
  LAYOUT_OF(CustomDialogViewBase, CommonDialogView, dialogRect, titleText, body, message, alertMessage, alert, negativeButton,
            neutralButton, positiveButton);

 protected:
  void SetParameters(const CommonDialogParameter& parameter) override;
  bool ValidateAndroidBack() const override { return isSystem || CustomDialogViewBase::ValidateAndroidBack(); }

 private:
  Ref<Object> dialogRect, alert;
  Ref<ScrollArea> body;
  Ref<Label> titleText, message, alertMessage;
  Ref<VelnorButton> negativeButton, neutralButton, positiveButton;
  bool isSystem = false;
};

enum class Answer { Cancel, Decision };

// Handle of an open dialog that can only be closed.
class CloseOnlyDialogViewHolder {
 public:
  explicit CloseOnlyDialogViewHolder(DialogViewHolder<CommonDialogView> holder) : holder(std::move(holder)) {}
  Stream<> OnClickClose() const { return Merge(holder->OnClickNeutralButton(), holder->OnClickModal()); }
  Task<> Close() { return holder->Close(); }

 private:
  DialogViewHolder<CommonDialogView> holder;
};

// Handle of an open dialog with two answers.
class ConfirmDialogViewHolder {
 public:
  ConfirmDialogViewHolder(DialogViewHolder<CommonDialogView> holder, bool isModalClickable)
      : holder(std::move(holder)), isModalClickable(isModalClickable) {}
  Stream<> OnClickDecision() const { return holder->OnClickPositiveButton(); }
  Stream<> OnClickCancel() const {
    return isModalClickable ? Merge(holder->OnClickNegativeButton(), holder->OnClickModal()) : holder->OnClickNegativeButton();
  }
  Task<Velnor::Answer> Answer() const {
    return Merge(OnClickDecision().As(Velnor::Answer::Decision), OnClickCancel().As(Velnor::Answer::Cancel)).First();
  }
  Task<> Close() { return holder->Close(); }

 private:
  DialogViewHolder<CommonDialogView> holder;
  bool isModalClickable;
};

// Standard dialogs. Open...() returns an open dialog, which the caller closes. Show...() opens a dialog, awaits the answer and closes it.
namespace CommonDialog {

Task<std::unique_ptr<CloseOnlyDialogViewHolder>> OpenNoticeDialog(std::string title, std::string message, std::string alertMessage = {},
                                                        Size size = Size::Medium, bool isSystem = false);
Task<> ShowNoticeDialog(std::string title, std::string message, std::string alertMessage = {}, Size size = Size::Medium);
Task<std::unique_ptr<CloseOnlyDialogViewHolder>> OpenErrorDialog(std::string title, std::string message, Size size = Size::Small);
Task<> ShowErrorDialog(std::string title, std::string message, Size size = Size::Small);
Task<std::unique_ptr<CloseOnlyDialogViewHolder>> OpenSystemNoticeDialog(std::string title, std::string message,
                                                                        std::string alertMessage = {});
Task<> ShowSystemNoticeDialog(std::string title, std::string message, std::string alertMessage = {});

struct ConfirmOptions {
  std::string AlertMessage{}, PositiveText{}, NegativeText{};  // empty: no alert, "OK", "cancel"
  bool IsModalClickable = true;                                // a tap outside cancels
  Size DialogSize = Size::Medium;
};
Task<std::unique_ptr<ConfirmDialogViewHolder>> OpenConfirmDialog(std::string title, std::string message, ConfirmOptions options = {});
Task<std::unique_ptr<ConfirmDialogViewHolder>> OpenConfirmDialog(CommonDialogParameter parameter, bool isModalClickable = true);
Task<bool> ShowConfirmDialog(std::string title, std::string message, std::string alertMessage = {});
Task<bool> AnswerOf(Task<std::unique_ptr<ConfirmDialogViewHolder>> opening);  // awaits the answer and closes the dialog

}  // namespace CommonDialog
}  // namespace Velnor
