#pragma once
#include "core/presented_scene.h"

// Base classes of the registration and login screens. They stay covered by the last screen's fade until they have to show a dialog.
namespace Velnor {

class AccountView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, AccountView);
  Task<> Enter();  // uncovers the screen, if it isn't visible yet
};
using UserRegisterView = AccountView;
using UserLoginView = AccountView;

class AccountPresenter : public ScreenPresenter {
 public:
  LAYOUT_FIELDS(ScreenPresenter, view)
  Task<> Enter() override;  // opens the next screen, or the title screen if EnterInternal() returns false

 protected:
  virtual Task<bool> EnterInternal() = 0;  // returns whether it has opened another screen
  Ref<AccountView> view;
};

class AccountScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, AccountScene);
};
using UserRegisterScene = AccountScene;
using UserLoginScene = AccountScene;

}  // namespace Velnor
