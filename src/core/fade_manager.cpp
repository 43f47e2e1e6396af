/*
 * Hides the change between screens behind either a plain black cover or an animated transition.
 * FadeOut with two screens chooses between them through NeedsTransition; FadeIn later uncovers
 * whichever is active, according to isPlayingAnimation. isPlayingTweener marks the black cover
 * from the start of a fade-out until a fade-in is complete. Both can be active at once, in which
 * case FadeInAnimation removes them together.
 */
#include "core/fade_manager.h"

#include <algorithm>

#include "core/game_manager.h"
#include "core/header_history.h"

namespace Velnor {

// ---------------------------------------------------------------- transition animation

Task<> FadeTransitionView::Play(bool covers) {
  if (!animator) co_return;
  animator->Set("Fade", covers);
  // Gives the animator a frame to react to the parameter before its state is awaited.
  co_await NextFrame();
  co_await animator->WaitForState();
}
Task<> FadeTransitionView::FadeOut(FadeAnimationType type) {
  // Set before "Fade", so that the type is known when the transition starts.
  if (animator) animator->Set("Type", static_cast<int>(type));
  co_await Play(true);
}
Task<> FadeTransitionView::FadeIn() { co_await Play(false); }

// ---------------------------------------------------------------- black cover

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
  // Each fade remembers its number. If fade 1 completes after fade 2 has started, 1 differs from
  // `fades`, and the outdated end value isn't applied.
  tween.OnComplete([this, endAlpha, number = ++fades] {
    if (number != fades) return;  // another fade has started since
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
  if (isPlayingAnimation) co_return co_await FadeInAnimation();
  const float alpha = Clamp01(Alpha());
  // The time shrinks with the distance left: from an alpha of 0.25, fading in takes a quarter of
  // fadeWaitTime, and fading out three quarters.
  co_await Fade(alpha, 0, alpha * fadeWaitTime).End();
}
Task<> FadeManager::FadeOut() {
  isPlayingTweener = true;
  const float alpha = Clamp01(Alpha());
  co_await Fade(alpha, 1, (1 - alpha) * fadeWaitTime).End();
}

// ---------------------------------------------------------------- animated transition

// Pairs of one screen with each of the others.
struct ScreenPairs {
  SceneName screen;
  std::vector<SceneName> others;
};

// Returns whether a change between two screens, in either direction, uses the animated transition.
static bool NeedsTransition(SceneName next, SceneName previous) {
  using enum SceneName;
  // `always`: changes to or from these screens, except between the pairs in `never`. `sometimes`: only changes between these pairs.
  static constexpr SceneName always[] = {
      Title, UserRegister, UserLogin, Home, Vuvo, BattleWinResult, DailyQuestDifficulty, PvpTop, PvpBattle, PvpResult, GachaTop, ItemList,
      MissionTop, Profile, Vip, GalleryTop, GalleryCharacter, GalleryCharacterDetail, GalleryStill, GalleryStillSelect,
      GalleryStillDetail, GalleryBonus};
  static const ScreenPairs never[] = {{PvpTop, {PvpOpponent}}, {DailyQuestDifficulty, {DailyQuest, StoryDeckReady}}};
  static const ScreenPairs sometimes[] = {
      {CharacterDetail, {CharacterReinforce, CharacterEvolution, CharacterLimitBreak, CharacterRankUp, BattleSkillReinforce, StillEquip}},
      {CharacterTop, {BattleSkillCharacterList}},
      {StoryDeckReady, {Battle, NormalDeckEdit}},
      {EventTop, {EventList, DailyQuest, AdventQuest}},
      {EventOverview, {Shop}}};
  const auto areAmong = [=](auto& table) {
    return std::ranges::any_of(table, [=](const ScreenPairs& row) {
      return (row.screen == next && std::ranges::count(row.others, previous)) ||
             (row.screen == previous && std::ranges::count(row.others, next));
    });
  };
  // `never` takes precedence: DailyQuestDifficulty is in `always`, yet its change to DailyQuest
  // uses the black cover. EventTop to DailyQuest is animated through `sometimes`, and CharacterTop
  // to CharacterList, found in no table, is not.
  return !areAmong(never) && (std::ranges::count(always, next) || std::ranges::count(always, previous) || areAmong(sometimes));
}

Task<> FadeManager::FadeOut(SceneName next, SceneName previous) { return NeedsTransition(next, previous) ? FadeOutAnimation() : FadeOut(); }

Task<> FadeManager::FadeOutAnimation() {
  // A second call returns at once, without waiting for the running animation.
  if (std::exchange(isPlayingAnimation, true)) co_return;
  uiCanvas->object->SetActive(true);
  spriteRendererCanvas->object->SetActive(true);
  loadingTextObject->SetActive(true);
  // Blocks the header's way back until the screen is uncovered again.
  returnBlockFadeDisposable = HeaderHistory::Instance()->GetBlockHandler();
  co_await view->FadeOut(FadeAnimationType::ProceedFade);
}

Task<> FadeManager::FadeInAnimation() {
  if (!isPlayingAnimation) co_await FadeOutAnimation();  // covers the screen first
  // Must be cleared before FadeIn below, which would otherwise call this method again.
  isPlayingAnimation = false;
  if (isPlayingTweener || Alpha() > 0) FadeIn().Forget();  // fades out the black cover at the same time
  view->object->SetActive(true);
  loadingTextObject->SetActive(false);
  co_await view->FadeIn();
  // The canvases and the block now belong to the new transition, so they must stay.
  if (isPlayingAnimation) co_return;  // covered again in the meantime
  uiCanvas->object->SetActive(false);
  spriteRendererCanvas->object->SetActive(false);
  returnBlockFadeDisposable.Dispose();
}

// Shows neither the loading text nor the UI canvas. Setting isPlayingAnimation makes the next
// FadeIn uncover the screen with the animation.
Task<> FadeManager::FadeOutAnimationPVP() {
  spriteRendererCanvas->object->SetActive(true);
  isPlayingAnimation = true;
  co_await view->FadeOut(FadeAnimationType::PvpFade);
}

}  // namespace Velnor
