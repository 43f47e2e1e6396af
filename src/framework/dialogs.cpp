/*
 * Shows and hides dialogs. A click goes from the DialogButton to the DialogViewBase above it,
 * which passes it to the callback given to Open() or, without one, closes itself. The presenter
 * keeps a growing pool of views, in which inactive ones are free, and a stack of opened ones, from
 * which its Close() takes the last.
 */
#include "framework/dialogs.h"

#include "engine/scene/template.h"
#include "engine/ui/button.h"

namespace Orsik::Dialogs {

void DialogButton::OnStart() {
  VorbexBase::OnStart();
  object->Get<Button>()
      ->OnClick()
      .Subscribe([this] {
        if (const auto dialog = object->GetInParents<DialogViewBase>()) dialog->OnClickDialogButton(*this);
      })
      .AddTo(*this);
}

// ---------------------------------------------------------------- views

void DialogViewBase::Open(OnClick onClick) {
  if (std::exchange(isAnimating, true)) return;
  onClickCallback = std::move(onClick);
  PlayOpen();
}

void DialogViewBase::Close() {
  if (std::exchange(isAnimating, true)) return;
  onClickCallback = nullptr;
  PlayClose();
}

void DialogViewBase::OnClickDialogButton(DialogButton& button) {
  if (isAnimating) return;
  // Calls a copy, because the callback may close the dialog, and Close() clears onClickCallback
  // while it would still be running.
  if (const auto callback = onClickCallback) callback(button);
  else Close();
}

void DialogViewBase::PlayOpen() {
  object->SetActive(true);
  isAnimating = false;
}
void DialogViewBase::PlayClose() {
  object->SetActive(false);
  isAnimating = false;
}

void DialogView::SetParameters(const Parameter& parameter) {
  if (title) title->text = parameter.Title;
  if (body) body->text = parameter.Body;
}

// ---------------------------------------------------------------- presenters

void DialogPresenter::Initialize() {
  view->object->SetActive(false);
  views = {view};
}

DialogViewBase& DialogPresenter::Next() {
  // Reuses the first hidden view, or else appends a copy. The index sets the drawing order: if the
  // first canvas has order 10, the view at index 2 gets 12.
  auto next = std::ranges::find_if(views, [](auto& one) { return !one->object->IsActive(); });
  if (next == views.end()) next = views.insert(next, Copy(*view->object).Get<DialogViewBase>());
  (*next)->object->Get<Canvas>()->sortingOrder =
      views[0]->object->Get<Canvas>()->sortingOrder + static_cast<int>(next - views.begin());
  open.push_back(*next);
  return **next;
}

void DialogPresenter::Close() {
  if (open.empty()) throw InvalidOperation("no dialog is open");
  const auto last = open.back();
  open.pop_back();
  last->Close();
}

}  // namespace Orsik::Dialogs
