/*
 * Slides and fades the parts of a screen into place with staggered tweens and returns when the
 * last one has ended.
 */
#include "ui/arrival.h"

#include "engine/draw/canvas.h"

namespace Velnor {

Task<> Arrival::Play() {
  // Must come before `home` is read below, or a restart would take a halfway position as the goal.
  for (auto& move : std::exchange(moves, {})) move.Complete();  // each part back in its place
  for (std::size_t i = 0; i < parts.size(); ++i) {
    const Ref<Object> part = parts[i];
    const Ref<CanvasGroup> group = part->Get<CanvasGroup>() ? part->Get<CanvasGroup>() : Ref<CanvasGroup>(&part->Add<CanvasGroup>());
    const auto place = [=, way = Vec3(from), home = part->transform.position](float share) {
      group->alpha = share;
      part->transform.position = home + way * (1 - share);
    };
    // Applied at once, so that a part doesn't show at its goal while its delay runs.
    place(0);
    moves.push_back(Tween(group.Get(), duration, place, Ease::OutCubic).SetDelay(delay + gap * static_cast<float>(i)));
  }
  const Tween last = moves.empty() ? Tween() : moves.back();
  if (last.IsPlaying()) co_await last;
}

}  // namespace Velnor
