#pragma once
#include <any>

#include "common/disposable_wrapper.h"
#include "common/velnor.h"
#include "engine/base/type_name.h"
#include "engine/motion/timeline.h"
#include "engine/ui/button.h"
#include "framework/events.h"
#include "ui/camera_setter.h"

namespace Velnor {

NAMED_ENUM(DialogState, Close, OpenAnimation, Open, CloseAnimation)

// Standard sizes of dialogs.
NAMED_ENUM(Size, Small, SmallWide, MediumNarrow, Medium, MediumWide, LargeNarrow, LargeShort, Large)
namespace DialogConst { Vec2 SizeDelta(Size size); }

// Base of modal dialogs. Each scene that opens a dialog contains its view, hidden.
class CustomDialogViewBase : public VorbexBase {
 public:
  // Parts of the template DialogWindow.
  Ref<CanvasGroup> rootCanvasGroup;  // not interactable during the animations
  Ref<Timeline> timeline;
  Ref<CameraSetter> camera;          // its own, to stack dialogs in the order in which they were opened
  Ref<Button> modalTrigger;          // dark background around the dialog
  std::string openClip = "dialog_open", closeClip = "dialog_close";
  void SetFields(Layout& layout) override;  // also reads hasTitle; false hides the title strip

  DialogState State() const { return state; }
  Task<> Open();   // completes when it is fully open
  Task<> Close();  // completes when it is hidden
  void Hide();     // without animation
  Stream<> OnClickModal() const { return Merge<Unit>(modalTrigger->OnClick(), onClickAndroidBack); }  // tap outside, or back key

  void OnDestroy() override;

 protected:
  virtual bool ValidateAndroidBack() const;
  virtual Task<> OnOpen();
  virtual Task<> OnClose();

 private:
  template <class>
  friend class VelnorDialogViewBase;
  void RequireState(DialogState wanted) const;
  void ScrollBack();  // scrolls all its lists to the start
  DialogState state = DialogState::Close;
  Subject<> onClickAndroidBack{this};
  Subscription androidBackDisposable;
  Subscription stackEntry;  // removes the dialog from the stack of open dialogs
};

// Dialog with parameters of type T.
template <class T>
class VelnorDialogViewBase : public CustomDialogViewBase {
 public:
  using Parameter = T;
  using CustomDialogViewBase::Open;
  Task<> Open(T parameter) {
    RequireState(DialogState::Close);
    ScrollBack();
    SetParameters(parameter);
    co_await CustomDialogViewBase::Open();
  }

 protected:
  virtual void SetParameters(const T& parameter) = 0;  // must set everything: dialogs are reused
};

// Dialog with a close button. A tap outside closes it, too.
template <class T>
class ClosableDialogViewBase : public VelnorDialogViewBase<T> {
 public:
  Ref<Button> closeButton;
  LAYOUT_FIELDS(CustomDialogViewBase, closeButton)
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), this->OnClickModal()); }
  Stream<> OnClickCloseButton() const { return OnClickClose(); }
};

// Owning handle of an open dialog. Its destruction hides the dialog, whose view can then be opened again.
template <class View>
using DialogViewHolder = DisposableWrapper<Ref<View>>;

// Component of a scene that provides the view of a dialog. While the view is open, further calls of Lend() return copies.
class CustomDialogPresenterBase : public PresenterBase {
 public:
  Ref<CustomDialogViewBase> view;
  LAYOUT_OF(PresenterBase, CustomDialogPresenterBase, view);
  std::pair<Ref<CustomDialogViewBase>, Subscription> Lend();  // disposing of the subscription hides and returns the view

 protected:
  void Initialize() override;

 private:
  bool isLent = false;
  std::vector<Ref<CustomDialogViewBase>> pool;  // unused copies
};

// Opens dialogs by the type of their view. The task completes when the dialog is fully open:
//
//   auto dialog = co_await CustomDialog<InputNameView>::Open({.Title = ...});
//   const auto answer = co_await dialog->OnClickDecision().First();
//   co_await dialog->Close();
template <class View>
struct CustomDialog {
  static Task<DialogViewHolder<View>> Open(typename View::Parameter parameter) {
    Ref<CustomDialogPresenterBase> presenter;
    Events::Execute<CustomDialogPresenterBase>([&](CustomDialogPresenterBase& one) {
      if (!presenter && dynamic_cast<View*>(one.view.Get())) presenter = &one;
    });
    if (!presenter) throw InvalidOperation("no loaded scene contains a dialog of type " + TypeName(typeid(View)));
    auto [view, use] = presenter->Lend();
    DialogViewHolder<View> holder(dynamic_cast<View*>(view.Get()), std::move(use));
    co_await holder->Open(std::move(parameter));
    co_return holder;
  }

  // Opens a dialog, awaits the first value of the stream that `answers` returns for its view, closes it, and returns that value:
  //
  //   co_await CustomDialog<View>::Ask(parameter, [](View& view) {
  //     return Merge(view.OnClickOk().As(true), view.OnClickClose().As(false));
  //   });
  template <class Answers>
  static auto Ask(typename View::Parameter parameter, Answers answers) -> decltype(answers(std::declval<View&>()).First()) {
    const auto dialog = co_await Open(std::move(parameter));
    auto answer = co_await answers(**dialog).First();
    co_await dialog->Close();
    co_return answer;
  }

  // Opens a dialog that can only be closed, and completes when the player has closed it.
  static Task<> Show(typename View::Parameter parameter) {
    const auto dialog = co_await Open(std::move(parameter));
    co_await dialog->OnClickClose().First();
    co_await dialog->Close();
  }
};

}  // namespace Velnor
