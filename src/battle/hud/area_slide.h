#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

namespace Velnor::Battle::UI {

// The controls stand in four blocks, which make room for a skill or a great moment.
class UIBattleAreaSlideView : public ViewBase {
 public:
  Ref<CanvasGroup> upperBlock, leftBlock, rightBlock, centerBlock;
  Ref<CanvasGroup> canvasGroup;  // a veil of its own over the field
  LAYOUT_OF(ViewBase, UIBattleAreaSlideView, upperBlock, leftBlock, rightBlock, centerBlock, canvasGroup);

  void HideAll();
  void HideLower();  // at once, until all are shown again
  void SetActiveAll(bool isActive);
  Task<> Show() { return Slide(true, isSkillPlaying); }  // whoever asks last is right
  Task<> Hide() { return Slide(false, isSkillPlaying); }
  Task<> MakeRoomForSkill(bool isPlaying) { return Slide(isWanted, isPlaying); }  // whatever else may hide them
  Tween Fade(float startAlpha, float endAlpha, float duration);
  bool IsShowing() const { return isShowing; }

 private:
  Task<> Slide(bool isWanted, bool isSkillPlaying);
  bool isShowing = true, isWanted = true, isSkillPlaying = false;
};

// Two bands that make the picture wide.
class UIBattleBlackBandView : public ViewBase {
 public:
  Ref<Object> bandTop, bandBottom;
  LAYOUT_OF(ViewBase, UIBattleBlackBandView, bandTop, bandBottom);
  Task<> Show() { return Slide(true); }
  Task<> Hide() { return Slide(false); }

 private:
  Task<> Slide(bool isShown);
  bool isShowing = false;
};

}  // namespace Velnor::Battle::UI
