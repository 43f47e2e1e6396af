#pragma once
#include "core/velnor_scene_base.h"
#include "ui/ui_direction.h"

namespace Velnor {

// The presenter of a PresentedScene.
class ScreenPresenter : public PresenterBase {
 public:
  virtual Task<> Enter() { co_return; }   // fills the screen before it is seen; or leads elsewhere, and it never is
  virtual Task<> Reveal() { co_return; }  // what moves as it appears, beside its UIDirections
  virtual Task<> Stay() { co_return; }    // once it is seen: explanations, what plays by itself
  virtual Task<> Exit(SceneName) { co_return; }  // before it is covered, on the way to that screen

 protected:
  void LeadBack() { leadsBack = true; }  // said by Enter, when there is nothing to show
  static void LeadOn(Task<> way) { VelnorSceneBase::LeadOn(std::move(way)).Forget(); }  // where no button does, and no way back

 private:
  friend class PresentedScene;
  bool leadsBack = false;
};

// A screen that leaves its coming and going to its presenter.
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
    if (HasLedElsewhere()) co_return;
    if (leadsBack) co_return LeadBack();
    co_await AllOf(VelnorSceneBase::CoEntranceDirection(previous), UIDirection::PlayBelow(wholeCanvasGroup->object), presenter->Reveal());
    if (IsEntered()) presenter->Stay().Forget();  // whoever is quick has left it before everything stood in its place
  }
  Task<> CoExitDirection(SceneName next) override {
    co_await presenter->Exit(next);
    co_await VelnorSceneBase::CoExitDirection(next);
  }
};

}  // namespace Velnor
