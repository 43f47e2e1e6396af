#pragma once
#include "common/scene_name.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "framework/singleton.h"

namespace Velnor {

NAMED_ENUM(FadeAnimationType, ProceedFade, PvpFade)

// The animation that covers the screen while the next one loads.
class FadeTransitionView : public ViewBase {
 public:
  Ref<Animator> animator;
  LAYOUT_OF(ViewBase, FadeTransitionView, animator);
  Task<> FadeOut(FadeAnimationType type);
  Task<> FadeIn();

 private:
  Task<> Play(bool covers);
};

// Covers the whole screen: with black, or with the transition between screens.
class FadeManager : public Singleton<FadeManager> {
 public:
  static constexpr const char* Prefab = "Singletons/FadeManager";

  float Alpha() const { return canvasGroup->alpha; }  // of the black: 0 clear, 1 covered
  bool IsCovering() const { return Alpha() > 0 || isPlayingAnimation; }
  Tween Fade(float startAlpha, float endAlpha, float duration);
  Tween FadeIn(float duration);
  Tween FadeOut(float duration);
  Task<> FadeIn();   // from where it stands
  Task<> FadeOut();
  Task<> FadeOut(SceneName next, SceneName previous);  // with the transition, where these two screens ask for it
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
  bool isPlayingTweener = false, isPlayingAnimation = false;
  int fades = 0;
  Subscription returnBlockFadeDisposable;
};

}  // namespace Velnor
