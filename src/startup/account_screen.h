#pragma once
#include "core/presented_scene.h"

// What registration and login have in common. They work behind the cover that the last screen has left, and lift it only when
// there is something to ask the player.
namespace Velnor {

class AccountView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, AccountView);
  Task<> Enter();  // unless it is shown already
};
using UserRegisterView = AccountView;
using UserLoginView = AccountView;

class AccountPresenter : public ScreenPresenter {
 public:
  LAYOUT_FIELDS(ScreenPresenter, view)
  Task<> Enter() override;  // leads on to another screen: the title, if nothing better

 protected:
  virtual Task<bool> EnterInternal() = 0;  // whether it has led on to another screen
  Ref<AccountView> view;
};

class AccountScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, AccountScene);
};
using UserRegisterScene = AccountScene;
using UserLoginScene = AccountScene;

}  // namespace Velnor
