#include "core/fade_manager.h"

#include "core/game_manager.h"
#include "core/header_history.h"

namespace Velnor {

// ---------------------------------------------------------------- the transition's own animation

Task<> FadeTransitionView::Play(bool covers) {
  if (!animator) co_return;
  animator->Set("Fade", covers);
  co_await NextFrame();
  co_await animator->WaitForState();
}
Task<> FadeTransitionView::FadeOut(FadeAnimationType type) {
  if (animator) animator->Set("Type", static_cast<int>(type));
  co_await Play(true);
}
Task<> FadeTransitionView::FadeIn() { co_await Play(false); }

// ---------------------------------------------------------------- the black cover

void FadeManager::OnCreate() {
  Singleton::OnCreate();
  uiCanvas->object->SetActive(false);
  spriteRendererCanvas->object->SetActive(false);
}

void FadeManager::Jump(float alpha) {
  canvasGroup->alpha = alpha;
  screen->SetActive(alpha != 0);
}

Tween FadeManager::Fade(float startAlpha, float endAlpha, float duration) {
  canvasGroup->alpha = startAlpha;
  screen->SetActive(true);
  Tween tween = Engine::Fade(canvasGroup, endAlpha, duration, easeType);
  tween.OnComplete([this, endAlpha, number = ++fades] {
    if (number != fades) return;  // another one has begun meanwhile
    Jump(endAlpha);
    isPlayingTweener = endAlpha != 0;
  });
  return tween;
}

Tween FadeManager::FadeIn(float duration) {
  if (isPlayingAnimation) FadeInAnimation().Forget();
  return Fade(1, 0, duration);
}
Tween FadeManager::FadeOut(float duration) {
  isPlayingTweener = true;
  return Fade(0, 1, duration);
}

Task<> FadeManager::FadeIn() {
  if (isPlayingAnimation) FadeInAnimation().Forget();
  const float alpha = Clamp01(Alpha());
  co_await Fade(alpha, 0, alpha * fadeWaitTime).End();
}

// Screens that are the root of a part of the game are reached through the transition.
static bool NeedsTransition(SceneName next, SceneName previous) {
  switch (next) {
    case SceneName::Title:
    case SceneName::Home:
    case SceneName::ItemList:
    case SceneName::MissionTop:
    case SceneName::Profile:
    case SceneName::Vip:
      return true;
    case SceneName::GalleryTop:
      return previous < SceneName::GalleryCharacter || previous > SceneName::GalleryBonus;
    default:
      return false;
  }
}

Task<> FadeManager::FadeOut() {
  if (NeedsTransition(GameManager::GetCurrentSceneName(), GameManager::GetPreviousSceneName())) co_await FadeOutAnimation();
  isPlayingTweener = true;
  const float alpha = Clamp01(Alpha());
  co_await Fade(alpha, 1, (1 - alpha) * fadeWaitTime).End();
}

// ---------------------------------------------------------------- the transition

Task<> FadeManager::FadeOutAnimation() {
  if (std::exchange(isPlayingAnimation, true)) co_return;
  uiCanvas->object->SetActive(true);
  spriteRendererCanvas->object->SetActive(true);
  loadingTextObject->SetActive(true);
  returnBlockFadeDisposable = HeaderHistory::Instance()->GetBlockHandler();
  co_await view->FadeOut(FadeAnimationType::ProceedFade);
}

void FadeManager::ClearBlackMeanwhile() {
  isPlayingAnimation = false;
  if (isPlayingTweener || Alpha() > 0) FadeIn().Forget();
  view->object->SetActive(true);
}

Task<> FadeManager::FadeInAnimation() {
  if (!isPlayingAnimation) co_await FadeOutAnimation();  // a reveal begins covered
  ClearBlackMeanwhile();
  loadingTextObject->SetActive(false);
  co_await Reveal();
}

Task<> FadeManager::Reveal() {
  co_await view->FadeIn();
  if (isPlayingAnimation) co_return;  // covered anew meanwhile
  uiCanvas->object->SetActive(false);
  spriteRendererCanvas->object->SetActive(false);
  returnBlockFadeDisposable.Dispose();
}

Task<> FadeManager::FadeOutAnimationPVP() {
  spriteRendererCanvas->object->SetActive(true);
  isPlayingAnimation = true;
  co_await view->FadeOut(FadeAnimationType::PvpFade);
}

Task<> FadeManager::FadeInAnimationPVP() {
  ClearBlackMeanwhile();
  co_await Reveal();
}

}  // namespace Velnor
