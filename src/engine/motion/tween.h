#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/core/task.h"
#include "engine/draw/canvas.h"
#include "engine/motion/ease.h"

namespace Engine {

// Something that moves for a while. It starts with the frame's next step of motion, ends with its owner, and goes on alone: hold it only
// to stop or to await it.
//
//   co_await Fade(group, 0, 0.5f, Ease::OutQuint).End();
//   auto shine = Sequence(this).Append(Scale(star, 1.2f, 0.1f)).Append(Scale(star, 1, 0.1f)).OnComplete([] { ... });
class Tween {
 public:
  Tween() = default;
  // Calls `set` with the eased share of the way: in the end once, with exactly 1.
  Tween(Living* owner, float duration, std::function<void(float)> set, Ease ease = Ease::OutQuad);

  Tween& SetEase(Ease ease);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int count, bool isBackAndForth = false);  // 0: for ever
  Tween& SetUnscaled();
  Tween& OnStart(std::function<void()> action);
  Tween& OnComplete(std::function<void()> action);  // several are called in their order

  void Kill();      // stands where it is: no callbacks, and who awaits it is cancelled
  void Complete();  // stands at its end, and calls back once
  void Pause();
  void Play();      // also from the start again, when it has ended
  bool IsPlaying() const;
  Task<> End();     // when it completes

  struct State;

 protected:
  friend class SequenceTween;
  std::shared_ptr<State> state;
};

// Tweens one after another and side by side. What is appended belongs to it, and has no life of its own.
class SequenceTween : public Tween {
 public:
  explicit SequenceTween(Living* owner);
  SequenceTween& Append(Tween next);                        // when all before has ended
  SequenceTween& Join(Tween next);                          // at the start of the one before
  SequenceTween& AppendInterval(float seconds);
  SequenceTween& AppendCallback(std::function<void()> action);
};
inline SequenceTween Sequence(Living* owner) { return SequenceTween(owner); }

// From where it is now, as it starts, to there.
template <class T, class Get, class Set>
Tween MoveValue(Living* owner, Get get, Set set, T to, float duration, Ease ease = Ease::OutQuad) {
  return Tween(owner, duration, [=, from = std::optional<T>()](float t) mutable {
    if (!from || t == 0) from = get();
    set(t == 1 ? to : static_cast<T>(*from + (to - *from) * t));
  }, ease);
}

Tween Fade(Ref<CanvasGroup> group, float alpha, float duration, Ease ease = Ease::OutQuad);
Tween Fade(Ref<Graphic> graphic, float alpha, float duration, Ease ease = Ease::OutQuad);
Tween Move(Ref<Object> object, Vec3 position, float duration, Ease ease = Ease::OutQuad);  // its anchored position
Tween Scale(Ref<Object> object, float scale, float duration, Ease ease = Ease::OutQuad);
Tween Scale(Ref<Object> object, Vec3 scale, float duration, Ease ease = Ease::OutQuad);
Tween Turn(Ref<Object> object, Vec3 degrees, float duration, Ease ease = Ease::OutQuad);
Tween Resize(Ref<Object> object, Vec2 size, float duration, Ease ease = Ease::OutQuad);
Tween MovePivot(Ref<Object> object, Vec2 pivot, float duration, Ease ease = Ease::OutQuad);
// Shakes it about its place, less and less, and puts it back exactly.
Tween Shake(Ref<Object> object, float strength, float duration, int vibrations = 10);

void RunTweens();  // a step of the frame

}  // namespace Engine
