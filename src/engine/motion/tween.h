#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/task.h"
#include "engine/motion/ease.h"

namespace Engine {

class CanvasGroup;
class Graphic;
class Object;

// Animation of a value over time. It starts in the frame's next tween step and ends with its owner. It also runs without this handle, which
// is only needed to control it.
//
//   co_await Fade(group, 0, 0.5f, Ease::OutQuint);
//   shine = Sequence(this).Append(Scale(star, 1.2f, 0.1f)).Append(Scale(star, 1, 0.1f)).OnComplete([] { ... });
class Tween {
 public:
  Tween() = default;
  // Calls `set` in every frame with the eased progress, which is exactly 1 only at the end (unless it runs back and forth).
  Tween(Destroyable* owner, float duration, std::function<void(float)> set, Ease ease = Ease::OutQuad);

  Tween& SetEase(Ease ease);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int count, bool isBackAndForth = false);  // 0: endless; sequences can't run back and forth
  Tween& SetUnscaled();  // ignores timeScale

  // Callbacks of the same kind are called in the order in which they were added.
  Tween& OnStart(std::function<void()> action) { return On(Moment::Start, std::move(action)); }
  Tween& OnComplete(std::function<void()> action) { return On(Moment::Complete, std::move(action)); }
  Tween& OnKill(std::function<void()> action) { return On(Moment::Kill, std::move(action)); }

  void Kill();      // keeps the current value, calls only OnKill, and cancels awaiting coroutines
  void Complete();  // jumps to the end and calls OnComplete
  Tween& Pause();
  Tween& Play();    // resumes; restarts it if it has ended
  Tween& Restart();
  bool IsPlaying() const;

  Task<> End() const;  // completes when the tween does; canceled if the tween is killed
  Task<> operator co_await() const { return End(); }

  struct State;

 private:
  enum class Moment { Start, Complete, Kill };
  friend class Sequence;
  Tween& On(Moment moment, std::function<void()> action);
  std::shared_ptr<State> state;
};

// Runs tweens one after another or in parallel. It controls the tweens that are added: they no longer run on their own.
class Sequence : public Tween {
 public:
  explicit Sequence(Destroyable* owner);
  Sequence& Append(const Tween& next);  // starts after all previous ones
  Sequence& Join(const Tween& next);    // starts together with the previous one
  Sequence& AppendInterval(float seconds) { return Append(Tween(nullptr, seconds, nullptr)); }
  Sequence& AppendCallback(std::function<void()> action) {
    return Append(Tween(nullptr, 0, nullptr).OnComplete(std::move(action)));
  }

 private:
  Sequence& Add(const Tween& next, float start);
};

// ---------------------------------------------------------------- values

template <class T>
T Between(const T& from, const T& to, float share) {
  if constexpr (std::integral<T>) return static_cast<T>(from + ToInt((static_cast<double>(to) - from) * share));
  else return Lerp(from, to, share);
}
inline Color Between(const Color& from, const Color& to, float t) {
  return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}

// Animates from the value that `get` returns at the start. `set` gets exactly `to` only once, at the end.
template <class Get, class Set, class T = std::invoke_result_t<Get>>
Tween MoveValue(Destroyable* owner, Get get, Set set, std::type_identity_t<T> to, float duration, Ease ease = Ease::OutQuad) {
  return Tween(owner, duration, [=, from = std::optional<T>()](float share) mutable {
    if (!from) from = get();
    const T now = share == 1 ? to : Between(*from, to, share);
    if (share == 1 || !(now == to)) set(now);
  }, ease);
}

//   Count(this, 0, reward, 0.4f, [this](int now) { amount->SetText(...); });
template <class T, class Set>
Tween Count(Destroyable* owner, T from, std::type_identity_t<T> to, float duration, Set set, Ease ease = Ease::OutQuad) {
  return MoveValue(owner, [=] { return from; }, set, to, duration, ease);
}

// Animates a field that is stored inside `owner`:  Change(*block, block->transform.pivot.y, 2, 0.3f)
template <class T>
Tween Change(Destroyable& owner, T& field, std::type_identity_t<T> to, float duration, Ease ease = Ease::OutQuad) {
  return MoveValue(&owner, [&field] { return field; }, [&field](const T& now) { field = now; }, to, duration, ease);
}

// ---------------------------------------------------------------- objects and graphics

Tween Fade(Ref<CanvasGroup> group, float alpha, float duration, Ease ease = Ease::OutQuad);
Tween Fade(Ref<Graphic> graphic, float alpha, float duration, Ease ease = Ease::OutQuad);
Tween Tint(Ref<Graphic> graphic, Color color, float duration, Ease ease = Ease::OutQuad);
Tween Move(Ref<Object> object, Vec3 position, float duration, Ease ease = Ease::OutQuad);       // relative to its anchors
Tween MoveLocal(Ref<Object> object, Vec3 position, float duration, Ease ease = Ease::OutQuad);  // relative to the parent's pivot
Tween MoveWorld(Ref<Object> object, Vec3 position, float duration, Ease ease = Ease::OutQuad);
Tween Scale(Ref<Object> object, float scale, float duration, Ease ease = Ease::OutQuad);
Tween Scale(Ref<Object> object, Vec3 scale, float duration, Ease ease = Ease::OutQuad);
Tween Turn(Ref<Object> object, Vec3 degrees, float duration, Ease ease = Ease::OutQuad);
Tween Resize(Ref<Object> object, Vec2 size, float duration, Ease ease = Ease::OutQuad);
Tween MovePivot(Ref<Object> object, Vec2 pivot, float duration, Ease ease = Ease::OutQuad);

// Moves through all these local positions, on a smooth curve whose speed depends only on the easing.
Tween MoveAlong(Ref<Object> object, std::vector<Vec3> points, float duration, Ease ease = Ease::OutQuad);
// Shakes the object around its position, `swings` times per second and with decreasing strength, and returns to it exactly. Successive
// swings go in opposite directions, varied by up to `randomness` degrees.
Tween Shake(Ref<Object> object, float strength, float duration, int swings = 10, float randomness = 90);
// Swings the object out by the offset `way` and back, `swings` times per second and with decreasing strength. `elasticity` scales the
// swings to the opposite side.
Tween Punch(Ref<Object> object, Vec3 way, float duration, int swings = 10, float elasticity = 1);

void RunTweens();   // step of the frame: advances all tweens
void StopTweens();  // stops all tweens without callbacks; awaiting coroutines are canceled

}  // namespace Engine
