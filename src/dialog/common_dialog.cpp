/*
 * Lays out the dialog for notices, errors and questions, and offers functions to open it. In
 * SetParameters() the alert's size decides the body's, and the body's decides the message's, so
 * these steps can't change places. The Open functions wrap the open view in a holder; the Show
 * functions pass that task to UntilClosed() or AnswerOf(), which own the holder until the dialog
 * has closed.
 */
#include "dialog/common_dialog.h"

#include "common/text_manager.h"

namespace Velnor {

// An empty text hides the button. The width is set either way, since the view may have had another
// one in its last use; the height stays.
static void Show(const Ref<VelnorButton>& button, const std::string& text, float width) {
  button->SetText(text);
  button->object->SetActive(!text.empty());
  button->object->SetSize({width, button->object->Size().y});
}

void CommonDialogView::SetParameters(const CommonDialogParameter& parameter) {
  isSystem = parameter.IsSystemDialog;
  camera->SetDepth(isSystem ? DepthType::SystemDialog : DepthType::CommonDialog);
  dialogRect->SetSize(DialogConst::SizeDelta(parameter.DialogSize));
  titleText->text = parameter.Title;

  alertMessage->text = parameter.AlertMessage;
  alert->SetActive(!parameter.AlertMessage.empty());
  const bool isSmall = parameter.DialogSize == Size::Small, isLarge = parameter.DialogSize >= Size::LargeNarrow;
  const float side = isSmall ? 60 : 80, top = alert->IsActive() ? 48 : 60;
  // Sizes are relative to the parent, so this leaves a margin on both sides. The alert gets its
  // full width first, because the next lines measure how long a line of its text may be.
  alert->transform.size.x = -2 * side;
  const float line = alertMessage->object->Size().x;
  const Vec2 note = alertMessage->PreferredSize(line);
  // Narrows the alert to its text, with one unit to spare, but never widens it. For side 80, a
  // line of 600 and a text 399 wide: min(0, 399 + 1 - 600) - 160 = -360, which is 200 narrower
  // than before.
  alert->transform.size = {std::min(0.0f, note.x + 1 - line) - 2 * side, std::max(36.0f, note.y)};  // centered, like the message
  const float bottom = alert->IsActive() ? 168 + alert->transform.size.y : isLarge ? 168 : 132;
  // Shifting the center by half the difference makes the margins unequal. A medium dialog without
  // alert has top 60 and bottom 132: the height is -192 and the shift 36, which leaves 60 above
  // and 132 below.
  body->object->transform.size = {-2 * side, -top - bottom};
  body->object->transform.position = {0, (bottom - top) / 2};
  // Short messages are centered; long ones begin at the top and scroll.
  message->text = parameter.Message;
  const Vec2 available = body->object->Size();
  // With a body 300 high, a text of 120 gets 300, and a text of 500 gets 500 and scrolls.
  message->object->SetSize({available.x, std::max(available.y, message->PreferredSize(available.x).y)});
  body->StopMovement();
  body->SetPosition({0, 1});

  // Two buttons of 280 would take 560 of the 600 that a small dialog is wide; at 234 they take
  // 468.
  const bool isNarrow = isSmall && !parameter.NegativeButtonText.empty() && !parameter.PositiveButtonText.empty();
  const float width = isNarrow ? 234 : 280;
  Show(negativeButton, parameter.NegativeButtonText, width);
  Show(neutralButton, parameter.NeutralButtonText, width);
  Show(positiveButton, parameter.PositiveButtonText, width);
  neutralButton->ClickSound()->seType =
      parameter.NeutralButtonSeType == SEType::None ? SEType::SeOk : parameter.NeutralButtonSeType;
}

namespace CommonDialog {

Task<std::unique_ptr<CloseOnlyDialogViewHolder>> OpenNoticeDialog(std::string title, std::string message, std::string alertMessage,
                                                        Size size, bool isSystem) {
  CommonDialogParameter parameter{
      .DialogSize = size, .Title = title, .Message = message, .AlertMessage = alertMessage, .IsSystemDialog = isSystem};
  parameter.SetNeutralButton(Text("DIALOG_COMMON_CLOSE"), SEType::SeDialogClose);
  co_return std::make_unique<CloseOnlyDialogViewHolder>(co_await CustomDialog<CommonDialogView>::Open(parameter));
}

static Task<> UntilClosed(Task<std::unique_ptr<CloseOnlyDialogViewHolder>> opening) {
  const auto dialog = co_await std::move(opening);
  co_await dialog->OnClickClose().First();
  // Awaited before the holder goes out of scope, whose destruction would hide the dialog without
  // its animation.
  co_await dialog->Close();
}
Task<> ShowNoticeDialog(std::string title, std::string message, std::string alertMessage, Size size) {
  return UntilClosed(OpenNoticeDialog(title, message, alertMessage, size));
}
Task<std::unique_ptr<CloseOnlyDialogViewHolder>> OpenErrorDialog(std::string title, std::string message, Size size) {
  return OpenNoticeDialog(title, message, {}, size, true);
}
Task<> ShowErrorDialog(std::string title, std::string message, Size size) { return UntilClosed(OpenErrorDialog(title, message, size)); }
Task<std::unique_ptr<CloseOnlyDialogViewHolder>> OpenSystemNoticeDialog(std::string title, std::string message, std::string alertMessage) {
  return OpenNoticeDialog(title, message, alertMessage, Size::Medium, true);
}
Task<> ShowSystemNoticeDialog(std::string title, std::string message, std::string alertMessage) {
  return UntilClosed(OpenSystemNoticeDialog(title, message, alertMessage));
}

Task<std::unique_ptr<ConfirmDialogViewHolder>> OpenConfirmDialog(CommonDialogParameter parameter, bool isModalClickable) {
  // The flag goes to the holder, not to the view: the view still reports taps outside and the back
  // key, but OnClickCancel() leaves them out.
  co_return std::make_unique<ConfirmDialogViewHolder>(co_await CustomDialog<CommonDialogView>::Open(std::move(parameter)),
                                                      isModalClickable);
}
Task<std::unique_ptr<ConfirmDialogViewHolder>> OpenConfirmDialog(std::string title, std::string message, ConfirmOptions options) {
  const auto orElse = [](const std::string& text, const char* key) { return text.empty() ? Text(key) : text; };
  return OpenConfirmDialog({.DialogSize = options.DialogSize,
                            .Title = title,
                            .Message = message,
                            .AlertMessage = options.AlertMessage,
                            .NegativeButtonText = orElse(options.NegativeText, "DIALOG_COMMON_CANCEL"),
                            .PositiveButtonText = orElse(options.PositiveText, "DIALOG_COMMON_OK")},
                           options.IsModalClickable);
}

Task<bool> AnswerOf(Task<std::unique_ptr<ConfirmDialogViewHolder>> opening) {
  const auto dialog = co_await std::move(opening);
  const Answer answer = co_await dialog->Answer();
  // The answer is kept over the closing animation, so the caller gets it only when the dialog is
  // hidden.
  co_await dialog->Close();
  co_return answer == Answer::Decision;
}
Task<bool> ShowConfirmDialog(std::string title, std::string message, std::string alertMessage) {
  return AnswerOf(OpenConfirmDialog(title, message, {.AlertMessage = alertMessage}));
}

}  // namespace CommonDialog
}  // namespace Velnor
