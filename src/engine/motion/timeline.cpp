#include "engine/motion/timeline.h"

namespace Engine {

void Timeline::OnEnable() {
  if (!clip.empty()) Play(clip).Forget();
}

Task<> Timeline::Play(const std::string& name) {
  Stop();
  isPaused = false;
  stopped = {};
  Task<> end = stopped.Get();

  const auto found = std::ranges::find_if(known, [&](auto& one) { return (*one)->name == name; });
  auto bound = found == known.end() ? nullptr : *found;
  if (const auto read = bound ? nullptr : Clip::Find(name))
    bound = known.emplace_back(std::make_shared<BoundClip>(read, *object, places));

  // If the clip is missing or the object is hidden, it ends in the next tween step, so that an awaiting caller isn't blocked.
  const float length = bound ? (*bound)->length : 0, duration = IsRunning() ? length / speed : 0;
  tween = Tween(this, duration, [=, time = 0.0f](float share) mutable {
    if (bound) bound->Advance(std::exchange(time, share * length), share * length);
  }, Ease::Linear);
  tween.SetLoops(duration > 0 && (*bound)->isLoop ? 0 : 1).OnComplete([this] { Stop(); });
  if (isUnscaled) tween.SetUnscaled();
  if (bound) bound->Begin();
  return end;
}

void Timeline::SetPaused(bool value) {
  if (std::exchange(isPaused, value) != value) value ? tween.Pause() : tween.Play();
}

void Timeline::Stop() {
  std::exchange(tween, {}).Kill();
  stopped.Deliver();
}

}  // namespace Engine
