#pragma once
#include <typeinfo>

#include "engine/draw/canvas.h"
#include "engine/text/label.h"
#include "framework/events.h"
#include "framework/vorbex_base.h"

// Plain dialogs that open and close at once and call back, for tools that stand without the game's own windows:
//
//   Dialog::Open<DialogView>({.Title = "Reset", .Body = "Delete all saves?"}, [](auto& button) { ... });
namespace Orsik::Dialogs {

NAMED_ENUM(DialogButtonType, Decision, Cancel, Close, Other)

// Stands on a button of a dialog, and tells the dialog of its clicks.
class DialogButton : public VorbexBase {
 public:
  DialogButtonType ButtonType = DialogButtonType::Decision;
  std::string OtherButtonTag;  // tells several others apart
  void OnStart() override;
  LAYOUT_OF(VorbexBase, Dialogs::DialogButton, ButtonType, OtherButtonTag);
};
using OnClick = std::function<void(DialogButton&)>;

// A canvas that shows a parameter: each kind has its type as Parameter, and SetParameters.
class DialogViewBase : public ViewBase {
 public:
  void Open(OnClick onClick);
  void Close();
  void OnClickDialogButton(DialogButton& button);

 protected:
  // They may take their time: until they clear isAnimating, clicks and calls do nothing.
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

// Opens the view of its scene; while that is shown, copies of it, each above the one before.
class DialogPresenter : public PresenterBase {
 public:
  Ref<DialogViewBase> view;
  LAYOUT_OF(PresenterBase, Dialogs::DialogPresenter, view);

  DialogViewBase& Next();
  void Close();  // the newest

 protected:
  void Initialize() override;

 private:
  std::vector<Ref<DialogViewBase>> views, open;
};

// Reaches the dialogs whose view is exactly a View, in whatever scene they stand.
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
