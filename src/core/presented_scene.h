#pragma once
#include "core/velnor_scene_base.h"
#include "ui/ui_direction.h"

namespace Velnor {

// The presenter of a PresentedScene: it fills the screen before it is seen.
class ScreenPresenter : public PresenterBase {
 public:
  virtual Task<> Enter() { co_return; }
  virtual Task<> Reveal() { co_return; }  // what moves as it appears, beside its UIDirections
  virtual void Exit() {}
};

// A screen that leaves its coming and going to its presenter.
class PresentedScene : public VelnorSceneBase {
 public:
  Ref<ScreenPresenter> presenter;
  LAYOUT_FIELDS(VelnorSceneBase, presenter)

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    co_await presenter->Enter();
    co_await AllOf(VelnorSceneBase::CoEntranceDirection(previous), UIDirection::PlayBelow(wholeCanvasGroup->object), presenter->Reveal());
  }
  Task<> CoExitDirection(SceneName next) override {
    presenter->Exit();
    co_await VelnorSceneBase::CoExitDirection(next);
  }
};

}  // namespace Velnor
