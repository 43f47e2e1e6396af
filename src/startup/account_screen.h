#pragma once
#include "core/velnor_scene_base.h"

// What registration and login have in common. They work behind the cover that the last screen has left, and lift it only when
// there is something to ask the player.
namespace Velnor {

class AccountView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, AccountView, wholeCanvasGroup);
  Task<> Enter();  // unless it is shown already
  Task<> Exit();   // if it is shown

 private:
  Ref<CanvasGroup> wholeCanvasGroup;
  bool isEntered = false;
};

class AccountPresenter : public PresenterBase {
 public:
  LAYOUT_FIELDS(PresenterBase, view)
  Task<> Enter();  // leads on to another screen: the title, if nothing better
  Task<> Exit() { return view->Exit(); }

 protected:
  virtual Task<bool> EnterInternal() = 0;  // whether it has led on to another screen
  Ref<AccountView> view;
};

class AccountScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, AccountScene, presenter);

 protected:
  Task<> CoEntranceDirection(SceneName) override { return presenter->Enter(); }
  Task<> CoExitDirection(SceneName) override { return presenter->Exit(); }

 private:
  Ref<AccountPresenter> presenter;
};

}  // namespace Velnor
