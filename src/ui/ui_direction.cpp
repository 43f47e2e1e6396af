/*
 * Fades and slides screen parts, deriving each part's alpha and position from one tween value.
 * Play() keeps its staggered tweens in `moves`, so that the next call can finish them first.
 * PlayBelow() collects the tasks of several components and waits for them together.
 */
#include "ui/ui_direction.h"

#include "engine/core/clock.h"
#include "engine/draw/canvas.h"
#include "framework/infinite_scroll_view.h"

namespace Velnor {

Task<> UIDirection::Play(bool isEnter) {
  // Must come before `home` is read below, or a part caught halfway would take its current
  // position as home.
  for (auto& move : std::exchange(moves, {})) move.Complete();  // moves the parts to their final positions
  for (auto& part : list ? list->Get<InfiniteScrollView>()->Items() : parts) {
    const Ref<CanvasGroup> group = part->Get<CanvasGroup>() ? part->Get<CanvasGroup>() : Ref<CanvasGroup>(&part->Add<CanvasGroup>());
    const auto place = [=, way = Vec3(from), home = part->transform.position](float share) {
      group->alpha = isEnter ? share : 1 - share;
      group->isInteractable = group->alpha > 0.95f;  // moving buttons can't be tapped
      // At alpha 0 the part goes back home, where the next Play() reads its position.
      if (way != Vec3()) part->transform.position = group->alpha > 0 ? home + way * (1 - group->alpha) : home;
    };
    place(0);
    // With gap 0.06, the third part starts 0.12 s after the first, as `moves` then holds two
    // tweens.
    moves.push_back(Tween(group.Get(), duration, place, Ease::OutCubic).SetDelay(delay + gap * static_cast<float>(moves.size())));
  }
  const Tween last = moves.empty() ? Tween() : moves.back();
  if (last.IsPlaying()) co_await last;
}

Task<> UIDirection::PlayBelow(Ref<Object> screen, bool isEnter) {
  std::vector<Task<>> moves;
  for (auto& direction : screen->AllInChildren<UIDirection>()) moves.push_back(direction->Play(isEnter));
  co_await AllOf(std::move(moves));
}

Task<> UIDirection::EnterScreenByFade(Ref<CanvasGroup> group, bool enter) {
  group->alpha = enter ? 0 : 1;
  for (int i = 0; i < 3; ++i) co_await Engine::NextFrame();  // until the layout has settled
  co_await Fade(group, enter ? 1 : 0, 0.15f, Ease::Linear);
}

}  // namespace Velnor
