#include "battle/hud/area_slide.h"

#include "battle/hud/hud.h"

namespace Velnor::Battle::UI {

static constexpr float slideTime = 0.1f;

void UIBattleAreaSlideView::OnCreate() {
  ViewBase::OnCreate();
  const auto add = [&](const Ref<CanvasGroup>& group, Vec3 way) { blocks.push_back({group, group->object->transform.position, way, group->takesPointers}); };
  add(upperBlock, {0, 240});
  add(leftBlock, {-320, 0});
  add(rightBlock, {460, 0});
  add(centerBlock, {});
}

void UIBattleAreaSlideView::Place(float next) {
  shown = next;
  for (auto& [group, home, way, takesPointers] : blocks) {
    group->alpha = shown;
    group->takesPointers = takesPointers && shown >= 1;  // nobody hits a button that moves
    group->object->transform.position = home + way * (1 - shown);
  }
}

void UIBattleAreaSlideView::SetActiveAll(bool isActive) {
  for (auto& block : blocks) block.group->object->SetActive(isActive);
}

void UIBattleAreaSlideView::HideAll() {
  slide.Kill();
  isShowing = isWanted = false;
  Place(0);
  SetActiveAll(false);
}

Task<> UIBattleAreaSlideView::Slide(bool wanted, bool skillPlaying) {
  isWanted = wanted;
  isSkillPlaying = skillPlaying;
  const bool isShown = isWanted && !isSkillPlaying;
  if (std::exchange(isShowing, isShown) == isShown) co_return;
  const auto noControl = BlockControl();  // a thumb that was steering lets go, and takes up again when all stands
  slide.Kill();
  SetActiveAll(true);
  slide = Count(this, shown, isShown ? 1.0f : 0.0f, slideTime, [this](float now) { Place(now); });
  co_await WaitUntil([this, isShown] { return isShowing != isShown || !slide.IsPlaying(); });
  if (isShowing == isShown && !isShown) SetActiveAll(false);
}

Tween UIBattleAreaSlideView::Fade(float startAlpha, float endAlpha, float duration) {
  canvasGroup->alpha = startAlpha;
  canvasGroup->object->SetActive(true);
  return Engine::Fade(canvasGroup, endAlpha, duration, Ease::OutQuint).OnComplete([this, endAlpha] {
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
