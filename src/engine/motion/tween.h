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

// Something that moves for a while. It starts with the frame's next step of motion, ends with its owner, and goes on alone: hold it only
// to steer it.
//
//   co_await Fade(group, 0, 0.5f, Ease::OutQuint);
//   shine = Sequence(this).Append(Scale(star, 1.2f, 0.1f)).Append(Scale(star, 1, 0.1f)).OnComplete([] { ... });
class Tween {
 public:
  Tween() = default;
  // Calls `set` with the eased share of the way: once with exactly 1, in the end.
  Tween(Living* owner, float duration, std::function<void(float)> set, Ease ease = Ease::OutQuad);

  Tween& SetEase(Ease ease);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int count, bool isBackAndForth = false);  // 0: for ever. A sequence always begins anew
  Tween& SetUnscaled();

  // Several for one moment are called in their order.
  Tween& OnStart(std::function<void()> action) { return On(Moment::Start, std::move(action)); }
  Tween& OnComplete(std::function<void()> action) { return On(Moment::Complete, std::move(action)); }
  Tween& OnKill(std::function<void()> action) { return On(Moment::Kill, std::move(action)); }

  void Kill();      // stands where it is and calls nothing but OnKill; who awaits it is cancelled
  void Complete();  // stands at its end, and calls back once
  Tween& Pause();
  Tween& Play();    // goes on; from the start, when it has ended
  Tween& Restart();
  bool IsPlaying() const;

  Task<> End() const;  // when it completes
  Task<> operator co_await() const { return End(); }

  struct State;

 private:
  enum class Moment { Start, Complete, Kill };
  friend class Sequence;
  Tween& On(Moment moment, std::function<void()> action);
  std::shared_ptr<State> state;
};

// Tweens one after another and side by side. What is appended belongs to it, and has no life of its own.
class Sequence : public Tween {
 public:
  explicit Sequence(Living* owner);
  Sequence& Append(const Tween& next);  // when all before has ended
  Sequence& Join(const Tween& next);    // at the start of the one before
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

// From what `get` yields as it starts. `to` is written once, in the end, exactly.
template <class Get, class Set, class T = std::invoke_result_t<Get>>
Tween MoveValue(Living* owner, Get get, Set set, std::type_identity_t<T> to, float duration, Ease ease = Ease::OutQuad) {
  return Tween(owner, duration, [=, from = std::optional<T>()](float share) mutable {
    if (!from) from = get();
    const T now = share == 1 ? to : Between(*from, to, share);
    if (share == 1 || !(now == to)) set(now);
  }, ease);
}

//   Count(this, 0, reward, 0.4f, [this](int now) { amount->SetText(...); });
template <class T, class Set>
Tween Count(Living* owner, T from, std::type_identity_t<T> to, float duration, Set set, Ease ease = Ease::OutQuad) {
  return MoveValue(owner, [=] { return from; }, set, to, duration, ease);
}

// A field that lies in its owner:  Change(*block, block->transform.pivot.y, 2, 0.3f)
template <class T>
Tween Change(Living& owner, T& field, std::type_identity_t<T> to, float duration, Ease ease = Ease::OutQuad) {
  return MoveValue(&owner, [&field] { return field; }, [&field](const T& now) { field = now; }, to, duration, ease);
}

// ---------------------------------------------------------------- what screens move

Tween Fade(Ref<CanvasGroup> group, float alpha, float duration, Ease ease = Ease::OutQuad);
Tween Fade(Ref<Graphic> graphic, float alpha, float duration, Ease ease = Ease::OutQuad);
Tween Tint(Ref<Graphic> graphic, Color color, float duration, Ease ease = Ease::OutQuad);
Tween Move(Ref<Object> object, Vec3 position, float duration, Ease ease = Ease::OutQuad);       // from its anchors
Tween MoveLocal(Ref<Object> object, Vec3 position, float duration, Ease ease = Ease::OutQuad);  // from the parent's pivot
Tween MoveWorld(Ref<Object> object, Vec3 position, float duration, Ease ease = Ease::OutQuad);
Tween Scale(Ref<Object> object, float scale, float duration, Ease ease = Ease::OutQuad);
Tween Scale(Ref<Object> object, Vec3 scale, float duration, Ease ease = Ease::OutQuad);
Tween Turn(Ref<Object> object, Vec3 degrees, float duration, Ease ease = Ease::OutQuad);
Tween Resize(Ref<Object> object, Vec2 size, float duration, Ease ease = Ease::OutQuad);
Tween MovePivot(Ref<Object> object, Vec2 pivot, float duration, Ease ease = Ease::OutQuad);

// Through all these local positions, on a round path and at an even speed.
Tween MoveAlong(Ref<Object> object, std::vector<Vec3> points, float duration, Ease ease = Ease::OutQuad);
// About its place, less and less, `swings` times a second; in the end it stands there exactly. Of `randomness` degrees, the direction
// of each swing differs from that of the one before.
Tween Shake(Ref<Object> object, float strength, float duration, int swings = 10, float randomness = 90);
// Out by `way` and back; with more swings, beyond its place too, by that share of the way.
Tween Punch(Ref<Object> object, Vec3 way, float duration, int swings = 10, float elasticity = 1);

void RunTweens();   // a step of the frame
void StopTweens();  // all of them; who awaits one is cancelled

}  // namespace Engine
