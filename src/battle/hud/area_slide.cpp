/*
 * Animates the HUD's controls and the letterbox bars, skipping requests that wouldn't change their
 * state. Controls are visible only if they are wanted and no skill is playing; both conditions are
 * stored, so that the end of a skill restores what was last wanted.
 */
#include "battle/hud/area_slide.h"

#include "battle/hud/hud.h"
#include "ui/ui_direction.h"

namespace Velnor::Battle::UI {

void UIBattleAreaSlideView::SetActiveAll(bool isActive) {
  for (auto& block : {upperBlock, leftBlock, rightBlock, centerBlock}) block->object->SetActive(isActive);
}

void UIBattleAreaSlideView::HideAll() {
  isShowing = isWanted = false;
  SetActiveAll(false);
}
void UIBattleAreaSlideView::HideLower() {
  for (auto& block : {leftBlock, rightBlock, centerBlock}) block->object->SetActive(false);
}

Task<> UIBattleAreaSlideView::Slide(bool wanted, bool skillPlaying) {
  isWanted = wanted;
  isSkillPlaying = skillPlaying;
  const bool isShown = isWanted && !isSkillPlaying;
  if (std::exchange(isShowing, isShown) == isShown) co_return;
  const auto noControl = BlockControl();  // during the animation; a touch that stays down is taken over afterwards
  // Activated before the animation, since hiding has deactivated the blocks.
  if (isShown) SetActiveAll(true);
  co_await UIDirection::PlayBelow(object, isShown);
  // Checks isShowing again, because a newer request may have shown the controls during the
  // animation; they must not be deactivated then.
  if (!isShown && !isShowing) SetActiveAll(false);
}

Tween UIBattleAreaSlideView::Fade(float startAlpha, float endAlpha, float duration) {
  canvasGroup->alpha = startAlpha;
  canvasGroup->object->SetActive(true);
  return Engine::Fade(canvasGroup, endAlpha, duration, Ease::OutQuint).OnComplete([this, endAlpha] {
    // Only a fade to 0 deactivates the overlay; any other final alpha leaves it visible.
    canvasGroup->object->SetActive(endAlpha != 0);
  });
}

Task<> UIBattleBlackBandView::Slide(bool isShown) {
  if (std::exchange(isShowing, isShown) == isShown) co_return;
  bandTop->SetActive(isShown);
  bandBottom->SetActive(isShown);
  co_await AllOf(MovePivot(bandTop, {0.5f, isShown ? 1.0f : 0.0f}, isShown ? 0.45f : 0.4f).End(),
                 MovePivot(bandBottom, {0.5f, isShown ? 0.5f : 1.5f}, isShown ? 0.4f : 0.82f).End());
}

}  // namespace Velnor::Battle::UI
