/*
 * Passes a message from any caller to the registered presenter, which trims it, and on to the
 * view. Without a presenter, the call does nothing.
 */
#include "ui/overlay_text.h"

#include "framework/events.h"

namespace Velnor {

void OverLayText::Show(const std::string& text) {
  if (const auto presenter = Events::GetReference<OverLayTextPresenter>()) presenter->ShowOverLayText(text);
}

void OverLayTextPresenter::ShowOverLayText(const std::string& text) {
  constexpr const char* blanks = " \t\r\n";
  const auto start = text.find_first_not_of(blanks);
  // " Hi there\n" becomes "Hi there". A blank text has no start and is shown as an empty message.
  view->Show(start == std::string::npos ? "" : text.substr(start, text.find_last_not_of(blanks) - start + 1));
}

void OverLayTextView::OnStart() {
  ViewBase::OnStart();
  modalTrigger->OnClick().Subscribe([this] { Hide(); }).AddTo(*this);
}

void OverLayTextView::Show(const std::string& text) {
  message->text = text;
  object->SetActive(true);
  // Takes the place of the task of an earlier message.
  hideDelay = HideLater();
}

Task<> OverLayTextView::HideLater() {
  co_await anima->Play("overlay_text");
  Hide();
}

void OverLayTextView::Hide() { object->SetActive(false); }

}  // namespace Velnor
