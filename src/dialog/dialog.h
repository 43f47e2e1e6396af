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

// The eight sizes of dialogs.
NAMED_ENUM(Size, Small, SmallWide, MediumNarrow, Medium, MediumWide, LargeNarrow, LargeShort, Large)
namespace DialogConst { Vec2 SizeDelta(Size size); }

// A window that covers the screen until it is answered. It stands hidden in the scene that opens it.
class CustomDialogViewBase : public VorbexBase {
 public:
  // The parts of a DialogWindow.
  Ref<CanvasGroup> rootCanvasGroup;  // takes no input while the window comes and goes
  Ref<Timeline> timeline;
  Ref<CameraSetter> camera;          // its own, so that windows lie in the order in which they were opened
  Ref<Button> modalTrigger;          // the dark ground behind it
  std::string openClip = "dialog_open", closeClip = "dialog_close";
  void SetFields(Layout& layout) override;  // and hasTitle=false, for a window without the tape

  DialogState State() const { return state; }
  Task<> Open();   // ends when it is fully open
  Task<> Close();  // ends when it is hidden
  void Hide();     // at once
  Stream<> OnClickModal() const { return Merge<Unit>(modalTrigger->OnClick(), onClickAndroidBack); }  // a tap beside it, or the back key

  void OnDestroy() override;

 protected:
  virtual bool ValidateAndroidBack() const;
  virtual Task<> OnOpen();
  virtual Task<> OnClose();

 private:
  template <class>
  friend class VelnorDialogViewBase;
  void RequireState(DialogState wanted) const;
  void ScrollBack();  // to the beginning of all that it lists
  DialogState state = DialogState::Close;
  Subject<> onClickAndroidBack{this};
  Subscription androidBackDisposable, place;
};

// One that shows a record of its own kind.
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
  virtual void SetParameters(const T& parameter) = 0;  // all of it anew: the window may have shown another one
};

// One with a button that closes it. So does a tap beside it.
template <class T>
class ClosableDialogViewBase : public VelnorDialogViewBase<T> {
 public:
  Ref<Button> closeButton;
  LAYOUT_FIELDS(CustomDialogViewBase, closeButton)
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), this->OnClickModal()); }
  Stream<> OnClickCloseButton() const { return OnClickClose(); }
};

// A view that is lent. It is hidden and given back when this goes.
template <class View>
using DialogViewHolder = DisposableWrapper<Ref<View>>;

// Lends the view beside it; when that is in use, copies of it.
class CustomDialogPresenterBase : public PresenterBase {
 public:
  Ref<CustomDialogViewBase> view;
  LAYOUT_OF(PresenterBase, CustomDialogPresenterBase, view);
  std::pair<Ref<CustomDialogViewBase>, Subscription> Lend();

 protected:
  void Initialize() override;

 private:
  bool isLent = false;
  std::vector<Ref<CustomDialogViewBase>> pool;
};

// The one way to open a window, by the type of its view. It is fully open when the task ends:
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
    if (!presenter) throw InvalidOperation("no loaded scene holds a " + TypeName(typeid(View)));
    auto [view, use] = presenter->Lend();
    DialogViewHolder<View> holder(dynamic_cast<View*>(view.Get()), std::move(use));
    co_await holder->Open(std::move(parameter));
    co_return holder;
  }

  // Until the player has answered by one of the streams that `answers` takes from the view. Gives what it sent:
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

  // One that can only be closed, until the player has done so.
  static Task<> Show(typename View::Parameter parameter) {
    const auto dialog = co_await Open(std::move(parameter));
    co_await dialog->OnClickClose().First();
    co_await dialog->Close();
  }
};

}  // namespace Velnor
