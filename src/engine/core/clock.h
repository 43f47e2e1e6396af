#pragma once
#include <functional>
#include <map>
#include <vector>

#include "engine/core/stream.h"
#include "engine/core/task.h"

namespace Engine {

// Frame clock with its pending timers. The time is constant within a frame.
class Clock {
 public:
  double Now() const { return now; }       // seconds since the start
  float Frame() const { return frame; }    // delta time of this frame, in seconds
  // Completes in the first frame after this one whose time is at least `end`. Canceled if the owner is destroyed first.
  Task<> Until(double end, std::weak_ptr<Unit> owner = always);
  void CancelWaits(bool onlyOrphans = false);  // onlyOrphans: only timers whose owner has been destroyed

 private:
  friend void RunFrame(float seconds);
  void Advance(double seconds);  // begins a frame and collects the waits that are due; WakeDue() completes them
  void WakeDue();

  struct Wait {
    std::weak_ptr<Unit> owner;
    Promise<> end;
  };
  static inline const auto& always = *new std::shared_ptr<Unit>(new Unit);  // owner of timers that have none

  double now = 0;
  float frame = 0;
  std::multimap<double, Wait> waits;
  std::vector<Wait> nextFrame;  // apart from `waits`, since they are the most frequent
  std::vector<Wait> due;
};

inline Clock& scaledClock = *new Clock;    // game time: at most 0.1 s per frame, multiplied by timeScale
inline Clock& unscaledClock = *new Clock;  // neither capped nor scaled: for input and the server's time
inline float timeScale = 1;

// Real time in seconds since the start. Unlike the clocks, it advances within a frame, except in scripted runs (isDriven).
double RealTime();
inline bool isDriven = false;
double CpuTime();  // CPU time of the calling thread, in seconds

// Delta time of the current frame, in scaled seconds.
inline float DeltaTime() { return scaledClock.Frame(); }

Task<> NextFrame();
Task<> Delay(float seconds);  // 0: completes immediately
Task<> UnscaledDelay(float seconds);
Task<> WaitUntil(std::function<bool()> condition);  // checked immediately, then once per frame

// Emit the delta time in every frame.
Stream<float> EveryFrame();      // after the components' OnFrame()
Stream<float> EveryLateFrame();  // after per-frame steps, tweens and animations, before drawing

// Emits 0, 1, 2, ...: the first after `delay` seconds, then one per `period`. After a long frame, emits all that are overdue. Period 0:
// emits once.
Stream<int> Timer(float delay, float period = 0, Clock& clock = scaledClock);

// Emits at most one value per frame: the latest.
template <class T>
Stream<T> OncePerFrame(Stream<T> source) {
  return Stream<T>([=](auto next) {
    struct State {
      std::optional<T> latest;
      Subscriptions all;
    };
    auto state = std::make_shared<State>();
    state->all.Keep(source.Subscribe([=, weak = std::weak_ptr(state)](const T& value) {
      if (auto now = weak.lock()) now->latest = value;
    }));
    state->all.Keep(EveryFrame().Subscribe([=, weak = std::weak_ptr(state)] {
      const auto now = weak.lock();
      if (now && now->latest) next(*std::exchange(now->latest, std::nullopt));
    }));
    return Subscription([state] { state->all.Dispose(); });
  });
}

}  // namespace Engine
