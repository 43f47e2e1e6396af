/*
 * Runs modal dialogs: their states, their stacking and the lending of their views. A view goes
 * from Close through OpenAnimation, Open and CloseAnimation back to Close, and Hide() can be
 * called in any state. The open dialogs share one list, from which a new one takes its camera
 * depth. Lend() hands out a view with a subscription that hides it and makes it available again.
 */
#include "dialog/dialog.h"

#include "engine/draw/deferred_images.h"
#include "engine/scene/template.h"
#include "engine/ui/scroll_area.h"
#include "ui/back_key.h"

namespace Velnor {

Vec2 DialogConst::SizeDelta(Size size) {
  // In the order of the enum Size, which serves as the index: Medium is 3 and gives 960 x 500. A
  // new size needs its entry at the same place.
  static constexpr Vec2 sizes[] = {{600, 360},  {814, 438},  {814, 550},  {960, 500},
                                   {1090, 550}, {1090, 690}, {1310, 690}, {1334, 700}};
  if (!IsDefined(size)) throw OutOfRange("there is no dialog size " + NameOf(size));
  return sizes[static_cast<int>(size)];
}

// ---------------------------------------------------------------- views

void CustomDialogViewBase::SetFields(Layout& layout) {
  VorbexBase::SetFields(layout);
  bool hasTitle = true;
  layout.Set("openClip, closeClip, hasTitle", openClip, closeClip, hasTitle);
  if (!hasTitle) object->Find("tape")->SetActive(false);
  rootCanvasGroup = object->Get<CanvasGroup>();
  timeline = object->Get<Timeline>();
  camera = object->GetInChildren<CameraSetter>();
  modalTrigger = object->GetInChildren<Button>();
}

void CustomDialogViewBase::RequireState(DialogState wanted) const {
  if (state != wanted) throw InvalidOperation(NameOf(wanted) + "以外のStateでメソッドが呼び出されました。 state = " + NameOf(state));
}

void CustomDialogViewBase::ScrollBack() {
  for (auto& area : object->AllInChildren<ScrollArea>()) {
    area->StopMovement();
    area->SetPosition({0, 1});
  }
}

static auto& openWindows = *new std::vector<const CustomDialogViewBase*>;  // the last one is on top

Task<> CustomDialogViewBase::Open() {
  RequireState(DialogState::Close);
  // Read before this dialog joins the list, or back() would be the dialog itself. If the top one
  // has 2, this one gets 3.
  const int depth = openWindows.empty() ? 1 : openWindows.back()->camera->GetDepthOffset() + 1;
  openWindows.push_back(this);
  stackEntry = Subscription([this] { std::erase(openWindows, this); });
  state = DialogState::OpenAnimation;
  // Awaited while the object is still inactive, so that the dialog doesn't appear before its
  // images are loaded.
  co_await LoadDeferredImages(object);
  if (state != DialogState::OpenAnimation) co_return;  // the handle was destroyed while loading
  object->SetActive(true);
  camera->ReInitializeDepth(depth);
  co_await OnOpen();
  state = DialogState::Open;
}

Task<> CustomDialogViewBase::Close() {
  RequireState(DialogState::Open);
  state = DialogState::CloseAnimation;
  co_await OnClose();
  if (state == DialogState::CloseAnimation) Hide();  // else the handle was destroyed during the animation, and the view may be in use again
}

void CustomDialogViewBase::Hide() {
  androidBackDisposable.Dispose();
  stackEntry.Dispose();
  state = DialogState::Close;
  object->SetActive(false);
}

void CustomDialogViewBase::OnDestroy() {
  androidBackDisposable.Dispose();
  // The list holds plain pointers, so the entry has to go when the view does.
  stackEntry.Dispose();
  VorbexBase::OnDestroy();
}

bool CustomDialogViewBase::ValidateAndroidBack() const { return AndroidBackKeyManager::DefaultValidate(); }

Task<> CustomDialogViewBase::OnOpen() {
  // The check of isInteractable keeps the key without effect during the animations, although it is
  // registered before the first one.
  androidBackDisposable = AndroidBackKeyManager::AddAction(
      [this] { onClickAndroidBack.Send(); }, [this] { return ValidateAndroidBack() && rootCanvasGroup->isInteractable; });
  rootCanvasGroup->isInteractable = false;
  co_await timeline->Play(openClip);
  rootCanvasGroup->isInteractable = true;
}

Task<> CustomDialogViewBase::OnClose() {
  // Stays off after closing; the next OnOpen() turns it on again.
  rootCanvasGroup->isInteractable = false;
  co_await timeline->Play(closeClip);
}

// ---------------------------------------------------------------- presenters

void CustomDialogPresenterBase::Initialize() {
  view->Hide();
}

std::pair<Ref<CustomDialogViewBase>, Subscription> CustomDialogPresenterBase::Lend() {
  const Ref<CustomDialogPresenterBase> self = this;
  // The first borrower gets the view itself, and others get copies while it is out. Three dialogs
  // at once take the view and two copies, which later wait in the pool.
  if (!std::exchange(isLent, true)) {
    return {view, Subscription([self, view = view] {
              // Both are checked, because the view or the presenter may be gone by the time the
              // subscription is disposed of.
              if (view) view->Hide();
              if (self) self->isLent = false;
            })};
  }
  Ref<CustomDialogViewBase> copy;
  if (pool.empty()) {
    copy = Copy(*view->object).Get<CustomDialogViewBase>();
  } else {
    copy = pool.front();
    pool.erase(pool.begin());
  }
  return {copy, Subscription([self, copy] {
            if (copy) copy->Hide();
            if (self && copy) self->pool.push_back(copy);
          })};
}

}  // namespace Velnor
