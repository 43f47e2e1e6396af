#include "ui/arrival.h"

#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

namespace Velnor {

Task<> Arrival::Play() {
  Tween last;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    const Ref<Object> part = parts[i];
    const Ref<CanvasGroup> group = part->Get<CanvasGroup>() ? part->Get<CanvasGroup>() : Ref<CanvasGroup>(&part->Add<CanvasGroup>());
    const auto place = [=, way = Vec3(from), home = part->transform.position](float share) {
      group->alpha = share;
      part->transform.position = home + way * (1 - share);
    };
    place(0);
    last = Tween(group.Get(), duration, place, Ease::OutCubic).SetDelay(delay + gap * static_cast<float>(i));
  }
  if (last.IsPlaying()) co_await last;
}

}  // namespace Velnor
