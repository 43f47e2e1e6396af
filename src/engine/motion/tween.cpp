/*
 * Changes values over time. A Tween is a handle to a shared State, which its constructor puts into
 * `running`; RunTweens() advances the listed states by the frame time of their clocks, and
 * State::Show() passes the eased share to `set`. A sequence is a state with other states as parts:
 * these leave the list and get their time from the sequence. Ended and killed states drop out
 * after a pass, and Play() or Restart() lists them again. Callbacks may kill, restart or add
 * tweens at nearly any point, hence the repeated checks of the status.
 */
#include "engine/motion/tween.h"

#include <list>

#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/draw/canvas.h"

namespace Engine {

static constexpr float tolerance = 1e-4f;  // seconds, since frames of 1/60 s don't add up exactly

struct Tween::State {
  struct Part {
    float start;  // seconds after the start of the sequence
    std::shared_ptr<State> tween;
    float passed = 0;  // seconds that it has run
  };
  // The order matters: comparisons such as `<= Paused` and `>= Ended` depend on it.
  enum class Status { Playing, Paused, Ending, Ended, Killed };  // Ending: during the last call of `set`

  Ref<Destroyable> owner;
  // Tells a tween without owner, which runs on, from one whose owner is gone, since `owner` is
  // empty in both cases.
  bool hasOwner = false;
  float duration = 0, delay = 0;
  std::function<void(float)> set;
  std::vector<Part> parts;  // of a sequence, sorted by start
  Ease ease = Ease::OutQuad;
  // 0: endless, since `run + 1` doesn't match it.
  int loops = 1;
  bool isBackAndForth = false;
  const Clock* clock = &scaledClock;
  std::list<std::pair<Moment, std::function<void()>>> callbacks;  // a list, so that a callback can add others
  std::vector<Promise<>> awaited;  // for the tasks that End() has returned

  float time = 0;  // in the current loop; before the start, time spent in the delay
  int run = 0;  // index of the current loop
  bool hasStarted = false;
  Status status = Status::Playing;
  bool isPart = false;    // of a sequence, which advances it
  bool isListed = false;  // in `running`

  bool IsOrphan() const { return hasOwner && !owner; }  // the owner has been destroyed
  // The time that it takes up in a sequence: a delay of 0.5 and 3 loops of 1 s make 3.5. An
  // endless tween counts as one loop.
  float Length() const { return delay + duration * static_cast<float>(std::max(1, loops)); }
  void Call(Moment moment) {
    for (auto& [when, action] : callbacks)
      if (when == moment) LogExceptions(action);
  }

  // Applies the value, or the parts of a sequence, at this share of the current loop.
  void Show(float share) {
    // Odd runs go backwards, so a tween with two loops ends at its starting value. Sequences don't
    // reverse, as their parts only move forwards.
    if (isBackAndForth && parts.empty() && run % 2) share = 1 - share;
    float eased = Apply(ease, share);
    // Near the end, a curve can round to 1, and overshooting ones can hit it on the way. Setters
    // such as those of MoveAlong() and Swing() take 1 as the signal to snap to the final position.
    if (share < 1 && eased == 1) eased = std::nextafter(1.0f, 0.0f);  // exactly 1 is reserved for the end
    if (set) set(eased);
    const float now = eased * duration;
    // Stops at the first part that is still to come, which relies on their order.
    for (std::size_t i = 0; i < parts.size() && now >= parts[i].start - tolerance; ++i) {
      // A part gets only the time that it hasn't had yet: with start 0.3, 0.1 s passed and now =
      // 0.5, that is 0.1 s. It is never negative, so a sequence whose ease swings back leaves its
      // parts where they are.
      const float seconds = std::max(0.0f, now - parts[i].start - parts[i].passed);
      parts[i].passed += seconds;
      parts[i].tween->Advance(seconds);
    }
  }

  void Advance(float seconds) {
    // Comes before the check of the status, so that a paused tween also goes when its owner does.
    if (IsOrphan()) return Stop();
    if (status != Status::Playing) return;
    time += seconds;
    if (!hasStarted) {
      if (time < delay - tolerance) return;
      // What exceeds the delay counts for the first loop: 0.51 s with a delay of 0.5 start it at
      // 0.01.
      time -= delay;
      Start();
    }
    // A long frame can finish several loops: 2.5 s at a duration of 1 pass two runs and show the
    // middle of the third. The status is checked each time, since a callback may have paused or
    // killed the tween.
    while (status == Status::Playing && time >= duration - tolerance) {
      if (run + 1 == loops) return End();
      if (!parts.empty()) {
        // Lets the parts finish, including their callbacks, before they start over. A plain tween
        // skips this, since the next loop's value replaces it at once.
        Show(1);
        RewindParts();
      }
      time -= duration;
      ++run;
      if (duration <= tolerance && loops == 0) break;  // an endless loop without duration: one run per frame
    }
    if (status != Status::Playing) return;
    // The tolerance can leave `time` slightly below 0, hence the clamp. Without a duration there
    // is nothing to divide by, and the final value applies.
    Show(duration > 0 ? Clamp01(time / duration) : 1);
  }

  void Start() {
    // The flag is set before the call, so the callbacks run once until the next Rewind(), whether
    // Advance() or Complete() gets here.
    if (!std::exchange(hasStarted, true)) Call(Moment::Start);
  }
  void End() {
    // While this status lasts, Complete() does nothing, so `set` can't end the tween a second
    // time.
    status = Status::Ending;
    Show(1);
    if (status != Status::Ending) return;  // killed or restarted in its last step
    status = Status::Ended;
    // Taken out before the callbacks: if one restarts the tween and waits for it again, that wait
    // belongs to the new run.
    const auto waiting = std::exchange(awaited, {});
    Call(Moment::Complete);
    for (auto& one : waiting) one.Deliver();
  }
  // Doesn't call the Kill callbacks; Tween::Kill() does that.
  void Stop() {
    status = Status::Killed;
    awaited.clear();  // cancels awaiting coroutines
  }

  // Doesn't apply a value; the next Advance() does, after waiting for the delay again. Parts come
  // back to life even if they were killed.
  void Rewind() {
    time = 0;
    run = 0;
    hasStarted = false;
    status = Status::Playing;
    RewindParts();
  }
  void RewindParts() {
    for (Part& part : parts) {
      part.passed = 0;
      part.tween->Rewind();
    }
  }
};
using Status = Tween::State::Status;

static auto& running = *new std::vector<std::shared_ptr<Tween::State>>;
// The flag prevents a second entry, which would advance the tween twice per frame.
static void List(const std::shared_ptr<Tween::State>& state) {
  if (!state->isPart && !std::exchange(state->isListed, true)) running.push_back(state);
}

void RunTweens() {
  // Tweens that callbacks add during the pass wait for the next one. The index and the copied
  // pointer stay valid when the vector grows.
  const std::size_t count = running.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto tween = running[i];
    // Every tween is listed on creation, so one that was added to a sequence afterwards is still
    // here until the cleanup below.
    if (tween->isPart) continue;
    // Stays false if Advance() throws.
    bool succeeded = false;
    Step([&] {
      tween->Advance(tween->clock->Frame());
      succeeded = true;
    });
    if (!succeeded) tween->Stop();  // it would fail in every frame
  }
  std::erase_if(running, [](auto& tween) {
    // Paused tweens stay. The flag is updated along with the removal, so that List() can add the
    // tween again later.
    tween->isListed = !tween->isPart && tween->status <= Status::Paused;
    return !tween->isListed;
  });
}

void StopTweens() {
  // The list is emptied first, so a tween that is created while the old ones stop goes into the
  // new list.
  for (auto& tween : std::exchange(running, {})) {
    tween->isListed = false;
    tween->Stop();
  }
}

// ---------------------------------------------------------------- tweens

Tween::Tween(Destroyable* owner, float duration, std::function<void(float)> set, Ease ease) : state(std::make_shared<State>()) {
  state->owner = owner;
  state->hasOwner = owner;
  state->duration = std::max(0.0f, duration);
  state->set = std::move(set);
  state->ease = ease;
  // The value isn't applied before RunTweens() gets to it, which leaves time for chained calls
  // such as SetDelay().
  List(state);
}

Tween& Tween::SetEase(Ease ease) { return state->ease = ease, *this; }
Tween& Tween::SetDelay(float seconds) { return state->delay = seconds, *this; }
Tween& Tween::SetLoops(int count, bool isBackAndForth) {
  state->loops = count;
  state->isBackAndForth = isBackAndForth;
  return *this;
}
Tween& Tween::SetUnscaled() { return state->clock = &unscaledClock, *this; }
Tween& Tween::On(Moment moment, std::function<void()> action) {
  state->callbacks.emplace_back(moment, std::move(action));
  return *this;
}

// `held` keeps the state alive, since a callback may destroy the last handle.
void Tween::Kill() {
  const auto held = state;
  // A tween in its last step can still be killed; End() then skips the Complete callbacks.
  if (!held || held->status >= Status::Ended) return;
  held->Stop();
  // Callbacks may use the destroyed owner, so they aren't called.
  if (held->IsOrphan()) return;
  held->Call(Moment::Kill);
}
void Tween::Complete() {
  const auto held = state;
  if (!held || held->status >= Status::Ending) return;
  if (held->IsOrphan()) return held->Stop();
  // Skips to the last loop, so that a back-and-forth tween ends on the proper side: with 4 loops,
  // `run` becomes 3. An endless one ends in its current loop.
  held->run = std::max(held->run, held->loops - 1);
  held->Start();
  // A Start callback may have killed or completed it. A paused tween is completed too.
  if (held->status <= Status::Paused) held->End();
}
Tween& Tween::Pause() {
  if (IsPlaying()) state->status = Status::Paused;
  return *this;
}
Tween& Tween::Play() {
  if (!state) return *this;
  // An ended tween starts over, while a paused or killed one continues from its time. The killed
  // one may have left the list, so it is listed again.
  if (state->status == Status::Ended) return Restart();
  state->status = Status::Playing;
  List(state);
  return *this;
}
Tween& Tween::Restart() {
  if (!state) return *this;
  state->Rewind();
  List(state);
  return *this;
}
// Also true during the delay, but not in the last call of `set`.
bool Tween::IsPlaying() const { return state && state->status == Status::Playing && !state->IsOrphan(); }

Task<> Tween::End() const {
  Promise<> end;
  // An ended tween completes the task at once. For a killed or empty one, the promise is dropped
  // undelivered, as in State::Stop().
  if (state && state->status == Status::Ended) end.Deliver();
  else if (state && state->status != Status::Killed) state->awaited.push_back(end);
  return end.Get();
}

// ---------------------------------------------------------------- sequences

Sequence::Sequence(Destroyable* owner) : Tween(owner, 0, nullptr, Ease::Linear) {}

Sequence& Sequence::Add(const Tween& next, float start) {
  // From here on only the sequence advances it; the next cleanup takes it off the list.
  next.state->isPart = true;
  // Parts go to the end, so `start` must not be lower than that of the part before.
  state->parts.push_back({start, next.state});
  // The length is read now, so delay, duration and loops of the part have to be set before. A part
  // of 0.5 s at 0.8 extends a sequence of 1 s to 1.3.
  state->duration = std::max(state->duration, start + next.state->Length());
  return *this;
}
// Starts when everything added so far has ended, not just the last part.
Sequence& Sequence::Append(const Tween& next) { return Add(next, state->duration); }
// Starts together with the part that was added last.
Sequence& Sequence::Join(const Tween& next) { return Add(next, state->parts.empty() ? 0 : state->parts.back().start); }

// ---------------------------------------------------------------- objects and graphics

Tween Fade(Ref<CanvasGroup> group, float alpha, float duration, Ease ease) {
  return Change(*group, group->alpha, alpha, duration, ease);
}
Tween Fade(Ref<Graphic> graphic, float alpha, float duration, Ease ease) {
  return Change(*graphic, graphic->color.a, alpha, duration, ease);
}
Tween Tint(Ref<Graphic> graphic, Color color, float duration, Ease ease) {
  return Change(*graphic, graphic->color, color, duration, ease);
}

Tween Move(Ref<Object> object, Vec3 to, float duration, Ease ease) {
  return Change(*object, object->transform.position, to, duration, ease);
}
Tween MoveLocal(Ref<Object> object, Vec3 to, float duration, Ease ease) {
  return MoveValue(
      &*object, [=] { return object->LocalPosition(); }, [=](Vec3 now) { object->SetLocalPosition(now); }, to, duration, ease);
}
Tween MoveWorld(Ref<Object> object, Vec3 to, float duration, Ease ease) {
  return MoveValue(
      &*object, [=] { return object->WorldPosition(); }, [=](Vec3 now) { object->SetWorldPosition(now); }, to, duration, ease);
}
Tween Scale(Ref<Object> object, float to, float duration, Ease ease) { return Scale(object, {to, to, to}, duration, ease); }
Tween Scale(Ref<Object> object, Vec3 to, float duration, Ease ease) {
  return Change(*object, object->transform.scale, to, duration, ease);
}
Tween Turn(Ref<Object> object, Vec3 to, float duration, Ease ease) {
  return Change(*object, object->transform.rotation, to, duration, ease);
}
Tween Resize(Ref<Object> object, Vec2 to, float duration, Ease ease) {
  return Change(*object, object->transform.size, to, duration, ease);
}
Tween MovePivot(Ref<Object> object, Vec2 to, float duration, Ease ease) {
  return Change(*object, object->transform.pivot, to, duration, ease);
}

// ---------------------------------------------------------------- paths

// Returns a Catmull-Rom curve through the points, as short line segments: MoveAlong() uses their lengths to keep the speed even.
static std::vector<Vec3> RoundPath(const std::vector<Vec3>& points) {
  // Three points give 1 + 2 * 10 = 21 points of the path.
  constexpr int cuts = 10;  // segments between two points
  // Repeats the last point beyond the end, where the curve has no further neighbour; the first
  // point likewise serves as its own predecessor. There must be at least one point.
  const auto at = [&](std::size_t i) { return points[std::min(i, points.size() - 1)]; };
  std::vector<Vec3> path{points[0]};
  for (std::size_t i = 0; i + 1 < points.size(); ++i) {
    const Vec3 before = at(i ? i - 1 : 0), from = at(i), to = at(i + 1), after = at(i + 2);
    // At cut = 10, t is 1 and the formula yields `to`, so the curve passes through each given
    // point.
    for (int cut = 1; cut <= cuts; ++cut) {
      const float t = static_cast<float>(cut) / cuts;
      path.push_back((from * 2 + (to - before) * t + (before * 2 - from * 5 + to * 4 - after) * (t * t) +
                      (from * 3 - before - to * 3 + after) * (t * t * t)) * 0.5f);
    }
  }
  return path;
}

Tween MoveAlong(Ref<Object> object, std::vector<Vec3> points, float duration, Ease ease) {
  return Tween(&*object, duration, [=, path = std::vector<Vec3>(), length = 0.0f](float share) mutable {
    // Built in the first step rather than on creation, so that it begins where the object is after
    // a delay. Later loops and restarts reuse it.
    if (path.empty()) {
      std::vector<Vec3> all{object->LocalPosition()};
      all.insert(all.end(), points.begin(), points.end());
      path = RoundPath(all);
      for (std::size_t i = 1; i < path.size(); ++i) length += (path[i] - path[i - 1]).Length();
    }
    // The distance to cover. With segments of length 2 and 3 and a share of 0.6, it is 3: the
    // first uses up 2, and 1 is left, a third of the second.
    float rest = share * length;
    std::size_t next = 1;
    for (; next + 1 < path.size() && rest > (path[next] - path[next - 1]).Length(); ++next)
      rest -= (path[next] - path[next - 1]).Length();
    // The second case is a path of a single point, when `points` is empty.
    if (share == 1 || next >= path.size()) return object->SetLocalPosition(path.back());
    // Repeated points make segments without length, by which `rest` can't be divided.
    const float line = (path[next] - path[next - 1]).Length();
    object->SetLocalPosition(Lerp(path[next - 1], path[next], line > 0 ? rest / line : 1));
  }, ease);
}

// Moves the object from its position to each of these offsets in turn, and back.
static Tween Swing(Ref<Object> object, std::vector<Vec3> offsets, float duration) {
  // With the zero offsets at both ends, 3 offsets become 5 stops with 4 stretches between them. A
  // share of 0.625 is place 2.5, halfway from stop 2 to stop 3.
  offsets.insert(offsets.begin(), Vec3());
  offsets.emplace_back();
  return Tween(&*object, duration, [=, home = std::optional<Vec3>()](float share) mutable {
    // Kept for later loops, so that the object doesn't drift away from its place.
    if (!home) home = object->transform.position;
    const float place = share * static_cast<float>(offsets.size() - 1);
    // The limit keeps `last + 1` within the list when the share is 1.
    const std::size_t last = std::min<std::size_t>(ToInt(place), offsets.size() - 2);
    const float between = Apply(Ease::InOutSine, place - static_cast<float>(last));
    object->transform.position = share == 1 ? *home : *home + Lerp(offsets[last], offsets[last + 1], between);
  }, Ease::Linear);
}
// Rounds to the nearest count: 10 per second in 0.25 s make 3. At least one, so that a very short
// swing still moves.
static int CountSwings(int perSecond, float duration) { return std::max(1, ToInt(static_cast<float>(perSecond) * duration + 0.5f)); }

Tween Shake(Ref<Object> object, float strength, float duration, int swings, float randomness) {
  std::vector<Vec3> offsets(CountSwings(swings, duration));
  float angle = 0;
  for (std::size_t i = 0; i < offsets.size(); ++i) {
    // Fades out evenly: 4 swings have 1, 0.75, 0.5 and 0.25 of the strength.
    const float size = strength * (1 - static_cast<float>(i) / static_cast<float>(offsets.size()));
    offsets[i] = Vec3(std::cos(angle * radians), std::sin(angle * radians)) * size;
    // Roughly the opposite direction each time, off by up to `randomness` degrees; with 0, it
    // shakes along a horizontal line.
    angle += 180 + Random::Range(-randomness, randomness);
  }
  return Swing(object, std::move(offsets), duration);
}

Tween Punch(Ref<Object> object, Vec3 way, float duration, int swings, float elasticity) {
  std::vector<Vec3> offsets(CountSwings(swings, duration));
  for (std::size_t i = 0; i < offsets.size(); ++i) {
    const float size = 1 - static_cast<float>(i) / static_cast<float>(offsets.size());
    // Every second swing goes the other way, scaled by `elasticity`: 4 swings at 0.5 give 1,
    // -0.375, 0.5 and -0.125 times `way`. With 0, the object only returns to its place in between.
    offsets[i] = way * (i % 2 ? -size * elasticity : size);
  }
  return Swing(object, std::move(offsets), duration);
}

}  // namespace Engine
