#include "engine/motion/tween.h"

#include <numbers>

#include "engine/core/clock.h"
#include "engine/core/frame.h"

namespace Engine {

struct Tween::State {
  struct Part {
    float start;
    std::shared_ptr<State> tween;  // or only a callback
    std::function<void()> callback;
    bool hasEnded = false;
  };

  Ref<Living> owner;
  bool hasOwner = false;
  float duration = 0, delay = 0;
  std::function<void(float)> set;
  std::vector<Part> parts;  // of a sequence
  Ease ease = Ease::OutQuad;
  int loops = 1;
  bool isBackAndForth = false, isUnscaled = false;
  std::vector<std::function<void()>> onStart, onComplete;
  std::vector<Promised<>> awaited;

  float passed = 0;
  int loop = 0;
  bool isListed = false, hasStarted = false, isPaused = false, hasEnded = false;

  // Shows it at that time of one run; the last call of a run has the whole duration.
  void Show(float time) {
    const bool isBack = isBackAndForth && loop % 2 == 1;
    const float share = duration > 0 ? std::min(time / duration, 1.0f) : 1;
    const float eased = Apply(ease, isBack ? 1 - share : share);
    if (set) set(eased);
    for (std::size_t i = 0; i < parts.size(); ++i) {
      Part& part = parts[i];
      if (part.hasEnded || eased * duration < part.start) continue;
      if (part.tween) part.hasEnded = part.tween->Advance(eased * duration - part.start - part.tween->passed);
      else part.hasEnded = true;
      if (part.callback) Step(std::function(part.callback));
    }
  }

  void Rewind() {
    passed = 0;
    loop = 0;
    hasStarted = hasEnded = false;
    RewindParts();
  }
  void RewindParts() {
    for (Part& part : parts) {
      part.hasEnded = false;
      if (part.tween) part.tween->Rewind();
    }
  }

  // Says whether it has ended.
  bool Advance(float seconds) {
    passed += seconds;
    float time = passed - delay;
    if (time < 0) return false;
    if (!std::exchange(hasStarted, true)) Call(onStart);
    while (time >= duration * static_cast<float>(loop + 1)) {
      if (loop + 1 == loops) {
        End();
        return true;
      }
      if (duration <= 0) break;  // without a length it can't repeat within a frame
      if (!parts.empty()) {
        Show(duration);
        RewindParts();
      }
      ++loop;
    }
    Show(time - duration * static_cast<float>(loop));
    return false;
  }

  void End() {
    Show(duration);
    hasEnded = true;
    isListed = false;
    Call(onComplete);
    for (auto& one : std::exchange(awaited, {})) one.Deliver();
  }
  static void Call(const std::vector<std::function<void()>>& actions) {
    for (auto& action : std::vector(actions)) Step(action);
  }
};

static auto& running = *new std::vector<std::shared_ptr<Tween::State>>;
static void List(const std::shared_ptr<Tween::State>& state) {
  if (!std::exchange(state->isListed, true)) running.push_back(state);
}

void RunTweens() {
  const std::size_t count = running.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto tween = running[i];
    if (tween->hasOwner && !tween->owner) tween->isListed = false;
    if (!tween->isListed || tween->isPaused) continue;
    Step([&] { tween->Advance(tween->isUnscaled ? unscaledClock.Frame() : scaledClock.Frame()); });
  }
  std::erase_if(running, [](auto& tween) {
    if (!tween->isListed) tween->awaited.clear();  // who still waits is cancelled
    return !tween->isListed;
  });
}

// ---------------------------------------------------------------- tweens

Tween::Tween(Living* owner, float duration, std::function<void(float)> set, Ease ease) : state(std::make_shared<State>()) {
  state->owner = owner;
  state->hasOwner = owner;
  state->duration = std::max(0.0f, duration);
  state->set = std::move(set);
  state->ease = ease;
  List(state);
}

Tween& Tween::SetEase(Ease ease) { return state->ease = ease, *this; }
Tween& Tween::SetDelay(float seconds) { return state->delay = seconds, *this; }
Tween& Tween::SetLoops(int count, bool isBackAndForth) {
  state->loops = count;
  state->isBackAndForth = isBackAndForth;
  return *this;
}
Tween& Tween::SetUnscaled() { return state->isUnscaled = true, *this; }
Tween& Tween::OnStart(std::function<void()> action) { return state->onStart.push_back(std::move(action)), *this; }
Tween& Tween::OnComplete(std::function<void()> action) { return state->onComplete.push_back(std::move(action)), *this; }

void Tween::Kill() {
  if (!state) return;
  state->isListed = false;
  state->awaited.clear();
}
void Tween::Complete() {
  if (!IsPlaying()) return;
  state->loop = std::max(0, state->loops - 1);
  if (!std::exchange(state->hasStarted, true)) State::Call(state->onStart);
  state->End();
}
void Tween::Pause() {
  if (state) state->isPaused = true;
}
void Tween::Play() {
  if (!state) return;
  state->isPaused = false;
  if (state->hasEnded) state->Rewind();
  List(state);
}
bool Tween::IsPlaying() const { return state && state->isListed && !state->isPaused; }

Task<> Tween::End() {
  Promised<> end;
  if (state && state->hasEnded) end.Deliver();
  Task<> task = end.Get();
  if (state && state->isListed) state->awaited.push_back(std::move(end));
  return task;
}

// ---------------------------------------------------------------- sequences

SequenceTween::SequenceTween(Living* owner) : Tween(owner, 0, nullptr, Ease::Linear) {}

static void Take(const std::shared_ptr<Tween::State>& part) { part->isListed = false; }

SequenceTween& SequenceTween::Append(Tween next) {
  Take(next.state);
  state->parts.push_back({state->duration, next.state, {}});
  state->duration += next.state->delay + next.state->duration * static_cast<float>(std::max(1, next.state->loops));
  return *this;
}
SequenceTween& SequenceTween::Join(Tween next) {
  Take(next.state);
  const float start = state->parts.empty() ? 0 : state->parts.back().start;
  state->parts.push_back({start, next.state, {}});
  const float end = start + next.state->delay + next.state->duration * static_cast<float>(std::max(1, next.state->loops));
  state->duration = std::max(state->duration, end);
  return *this;
}
SequenceTween& SequenceTween::AppendInterval(float seconds) { return state->duration += seconds, *this; }
SequenceTween& SequenceTween::AppendCallback(std::function<void()> action) {
  state->parts.push_back({state->duration, nullptr, std::move(action)});
  return *this;
}

// ---------------------------------------------------------------- what screens move

Tween Fade(Ref<CanvasGroup> group, float alpha, float duration, Ease ease) {
  return MoveValue(group.Get(), [=] { return group->alpha; }, [=](float now) { group->alpha = now; }, alpha, duration, ease);
}
Tween Fade(Ref<Graphic> graphic, float alpha, float duration, Ease ease) {
  return MoveValue(graphic.Get(), [=] { return graphic->color.a; }, [=](float now) { graphic->color.a = now; }, alpha, duration, ease);
}

template <class T>
static Tween MovePlace(Ref<Object> object, T Transform::*field, T to, float duration, Ease ease) {
  return MoveValue(object.Get(), [=] { return object->transform.*field; }, [=](T now) { object->transform.*field = now; }, to, duration, ease);
}
Tween Move(Ref<Object> object, Vec3 to, float duration, Ease ease) { return MovePlace(object, &Transform::position, to, duration, ease); }
Tween Scale(Ref<Object> object, float to, float duration, Ease ease) { return Scale(object, {to, to, to}, duration, ease); }
Tween Scale(Ref<Object> object, Vec3 to, float duration, Ease ease) { return MovePlace(object, &Transform::scale, to, duration, ease); }
Tween Turn(Ref<Object> object, Vec3 to, float duration, Ease ease) { return MovePlace(object, &Transform::rotation, to, duration, ease); }
Tween Resize(Ref<Object> object, Vec2 to, float duration, Ease ease) { return MovePlace(object, &Transform::size, to, duration, ease); }
Tween MovePivot(Ref<Object> object, Vec2 to, float duration, Ease ease) { return MovePlace(object, &Transform::pivot, to, duration, ease); }

Tween Shake(Ref<Object> object, float strength, float duration, int vibrations) {
  return Tween(object.Get(), duration, [=, from = std::optional<Vec3>()](float t) mutable {
    if (!from || t == 0) from = object->transform.position;
    const float angle = t * static_cast<float>(vibrations) * std::numbers::pi_v<float>, size = strength * (1 - t);
    object->transform.position = t == 1 ? *from : *from + Vec3(std::sin(angle * 2) * size, std::sin(angle * 2.7f) * size);
  }, Ease::Linear);
}

}  // namespace Engine
