#pragma once
#include <typeinfo>

#include "engine/draw/canvas.h"
#include "engine/text/label.h"
#include "framework/events.h"
#include "framework/vorbex_base.h"

// Minimal dialogs for tools that run without the game's own ones. They open without animation and report clicks to a callback:
//
//   Dialog::Open<DialogView>({.Title = "Reset", .Body = "Delete all saves?"}, [](auto& button) { ... });
namespace Orsik::Dialogs {

NAMED_ENUM(DialogButtonType, Decision, Cancel, Close, Other)

// Belongs on each button of a dialog; reports its clicks to the DialogViewBase above it.
class DialogButton : public VorbexBase {
 public:
  DialogButtonType ButtonType = DialogButtonType::Decision;
  std::string OtherButtonTag;  // distinguishes several buttons of the type Other
  void OnStart() override;
  LAYOUT_OF(VorbexBase, Dialogs::DialogButton, ButtonType, OtherButtonTag);
};
using OnClick = std::function<void(DialogButton&)>;

// Base of dialog views; its object has a Canvas. Derived classes define the type `Parameter` and SetParameters().
class DialogViewBase : public ViewBase {
 public:
  void Open(OnClick onClick);
  void Close();
  void OnClickDialogButton(DialogButton& button);

 protected:
  // Override these for animations, and clear isAnimating at the end: until then, clicks, Open and Close are ignored.
  virtual void PlayOpen();
  virtual void PlayClose();
  bool isAnimating = false;

 private:
  OnClick onClickCallback;
};

struct DialogParameter {
  std::string Title, Body;
};
class DialogView : public DialogViewBase {
 public:
  using Parameter = DialogParameter;
  void SetParameters(const Parameter& parameter);
  LAYOUT_OF(DialogViewBase, Dialogs::DialogView, title, body);

 private:
  Ref<Label> title, body;
};

// Opens dialogs of one kind. If `view` is already open, a copy of it is opened above.
class DialogPresenter : public PresenterBase {
 public:
  Ref<DialogViewBase> view;
  LAYOUT_OF(PresenterBase, Dialogs::DialogPresenter, view);

  DialogViewBase& Next();  // returns a closed view for the caller to open
  void Close();  // closes the one opened last

 protected:
  void Initialize() override;

 private:
  std::vector<Ref<DialogViewBase>> views;  // `view` and its copies, in drawing order
  std::vector<Ref<DialogViewBase>> open;   // in the order in which they were opened
};

// Opens and closes dialogs whose view class is exactly View, in every loaded scene that has a presenter for it.
struct Dialog {
  template <class View>
  static void Open(const typename View::Parameter& parameter, OnClick onClick = {}) {  // without a callback any button closes it
    Each<View>([&](DialogPresenter& one) {
      auto& view = static_cast<View&>(one.Next());
      view.SetParameters(parameter);
      view.Open(onClick ? onClick : [presenter = Ref(&one)](auto&) { presenter->Close(); });
    });
  }
  template <class View>
  static void Close() { Each<View>([](DialogPresenter& one) { one.Close(); }); }

 private:
  template <class View>
  static void Each(const auto& action) {
    Events::Execute<DialogPresenter>([&](DialogPresenter& one) {
      const DialogViewBase& view = *one.view;
      if (typeid(view) == typeid(View)) action(one);
    });
  }
};

}  // namespace Orsik::Dialogs
