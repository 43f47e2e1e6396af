#pragma once
#include "core/velnor_scene_base.h"
#include "ui/ui_direction.h"

namespace Velnor {

// Presenter of a PresentedScene, which calls these methods.
class ScreenPresenter : public PresenterBase {
 public:
  virtual Task<> Enter() { co_return; }      // loads the data while the screen is covered; may also change to another screen
  virtual Task<> Reveal() { co_return; }     // entrance animations, in addition to the screen's UIDirections
  virtual Task<> OnEntered() { co_return; }  // once the screen is visible, e.g. for tutorials
  virtual Task<> Exit(SceneName) { co_return; }  // while the screen is still visible; the argument is the next one

 protected:
  void ReturnToPreviousScreen() { leadsBack = true; }  // for Enter(), if there is nothing to show: returns to the previous screen
  // For automatic navigation, see VelnorSceneBase.
  static void RunOrReturnToTitle(Task<> navigation) { VelnorSceneBase::RunOrReturnToTitle(std::move(navigation)).Forget(); }

 private:
  friend class PresentedScene;
  bool leadsBack = false;
};

// Screen whose entrance and exit are controlled by its presenter.
class PresentedScene : public VelnorSceneBase {
 public:
  Ref<ScreenPresenter> presenter;
  LAYOUT_FIELDS(VelnorSceneBase, presenter)

 protected:
  void OnAwake() override {
    if (!presenter) throw InvalidOperation(GetSceneName() + ": its layout names no presenter=");
  }
  Task<> CoEntranceDirection(SceneName previous) override {
    co_await presenter->Enter();
    const bool leadsBack = std::exchange(presenter->leadsBack, false);
    if (HasOpenedAnotherScreen()) co_return;
    if (leadsBack) co_return ReturnToPreviousScreen();
    co_await AllOf(VelnorSceneBase::CoEntranceDirection(previous), UIDirection::PlayBelow(wholeCanvasGroup->object), presenter->Reveal());
    if (IsEntered()) presenter->OnEntered().Forget();  // the player may leave the screen during its entrance animations
  }
  Task<> CoExitDirection(SceneName next) override {
    co_await presenter->Exit(next);
    co_await VelnorSceneBase::CoExitDirection(next);
  }
};

}  // namespace Velnor
