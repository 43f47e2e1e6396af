#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

namespace Velnor::Battle::UI {

// Controls of the HUD, in four blocks that slide out during skills and full-screen effects.
class UIBattleAreaSlideView : public ViewBase {
 public:
  Ref<CanvasGroup> upperBlock, leftBlock, rightBlock, centerBlock;
  Ref<CanvasGroup> canvasGroup;  // overlay that darkens the battlefield
  LAYOUT_OF(ViewBase, UIBattleAreaSlideView, upperBlock, leftBlock, rightBlock, centerBlock, canvasGroup);

  void HideAll();
  void HideLower();  // immediately, without animation
  void SetActiveAll(bool isActive);
  Task<> Show() { return Slide(true, isSkillPlaying); }  // if Show() and Hide() overlap, the later call wins
  Task<> Hide() { return Slide(false, isSkillPlaying); }
  Task<> MakeRoomForSkill(bool isPlaying) { return Slide(isWanted, isPlaying); }  // true: hidden until the skill ends, even after Show()
  Tween Fade(float startAlpha, float endAlpha, float duration);
  bool IsShowing() const { return isShowing; }

 private:
  Task<> Slide(bool isWanted, bool isSkillPlaying);
  bool isShowing = true, isWanted = true, isSkillPlaying = false;
};

// Letterbox bars at the top and bottom.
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
