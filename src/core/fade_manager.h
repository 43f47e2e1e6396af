#pragma once
#include "common/scene_name.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "framework/singleton.h"

namespace Velnor {

NAMED_ENUM(FadeAnimationType, ProceedFade, PvpFade)

// Animated transition that covers the screen while the next one loads.
class FadeTransitionView : public ViewBase {
 public:
  Ref<Animator> animator;
  LAYOUT_OF(ViewBase, FadeTransitionView, animator);
  Task<> FadeOut(FadeAnimationType type);
  Task<> FadeIn();

 private:
  Task<> Play(bool covers);
};

// Covers the whole screen (FadeOut) and uncovers it (FadeIn): by fading to black, or with the animated transition.
class FadeManager : public Singleton<FadeManager> {
 public:
  static constexpr const char* Prefab = "Singletons/FadeManager";

  float Alpha() const { return canvasGroup->alpha; }  // opacity of the black cover
  bool IsCovering() const { return Alpha() > 0 || isPlayingAnimation; }
  Tween Fade(float startAlpha, float endAlpha, float duration);
  Tween FadeIn(float duration);
  Tween FadeOut(float duration);
  Task<> FadeIn();   // from the current opacity
  Task<> FadeOut();
  Task<> FadeOut(SceneName next, SceneName previous);  // uses the animated transition if these two screens have one
  Task<> FadeOutAnimation();
  Task<> FadeInAnimation();
  Task<> FadeOutAnimationPVP();
  void HideScreen() { Jump(1); }
  void ShowScreen() { Jump(0); }
  void BlockInput() { inputBlock->SetActive(true); }
  void UnblockInput() { inputBlock->SetActive(false); }

  void OnCreate() override;
  LAYOUT(FadeManager, canvasGroup, uiCanvas, spriteRendererCanvas, screen, inputBlock, view, loadingTextObject, easeType,
         fadeWaitTime);

 private:
  void Jump(float alpha);

  Ref<CanvasGroup> canvasGroup, uiCanvas, spriteRendererCanvas;
  Ref<Object> screen, inputBlock, loadingTextObject;
  Ref<FadeTransitionView> view;
  Ease easeType = Ease::OutQuint;
  float fadeWaitTime = 0.5f;
  bool isPlayingTweener = false;    // black cover: from FadeOut() until a FadeIn() has finished
  bool isPlayingAnimation = false;  // animated transition: from FadeOutAnimation() until FadeInAnimation() uncovers the screen
  int fades = 0;                    // number of fades started; shows whether a finished one is still the latest
  Subscription returnBlockFadeDisposable;
};

}  // namespace Velnor
