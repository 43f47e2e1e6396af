#pragma once
#include <functional>
#include <map>
#include <vector>

#include "engine/core/stream.h"
#include "engine/core/task.h"

namespace Engine {

// Time that stands still within a frame, and who waits for it.
class Clock {
 public:
  double Now() const { return now; }       // seconds since the start
  float Frame() const { return frame; }    // how long this frame takes
  // Ends in another frame, even when the time has come already; is cancelled when the owner's life ends before.
  Task<> Until(double end, std::weak_ptr<Unit> owner = always);
  void CancelWaits(bool onlyOrphans = false);

 private:
  friend void RunFrame(float seconds);
  void Advance(double seconds);  // who is due now, hears of it later in the frame
  void WakeDue();

  struct Wait {
    std::weak_ptr<Unit> owner;
    Promised<> end;
  };
  static inline const auto& always = *new std::shared_ptr<Unit>(new Unit);

  double now = 0;
  float frame = 0;
  std::multimap<double, Wait> waits;
  std::vector<Wait> nextFrame;  // the many that wait for nothing else
  std::vector<Wait> due;
};

inline Clock& scaledClock = *new Clock;    // what the game sees: slowed down and sped up, a frame is 0.1 s at most
inline Clock& unscaledClock = *new Clock;  // for what a player's hand does, and for the server's time
inline float timeScale = 1;

// Seconds since the start as a watch would show them, within a frame too. Under the driver it follows the frames.
double RealTime();
inline bool isDriven = false;
double WorkTime();  // seconds that the processor has spent on this thread

// A frame's time as every per-frame step sees it.
inline float FrameTime() { return scaledClock.Frame(); }

Task<> NextFrame();
Task<> Delay(float seconds);  // 0 does not wait
Task<> UnscaledDelay(float seconds);
Task<> WaitUntil(std::function<bool()> condition);  // tested at once, then in every frame

Stream<float> EveryFrame();
Stream<float> EveryLateFrame();  // after all per-frame steps and all motion, before drawing

// Sends 0, 1, 2 ...: first after `delay`, then with each period; after a long frame, all that are overdue. A period of 0: once.
Stream<int> Timer(float delay, float period = 0, Clock& clock = scaledClock);

// Several values in one frame give one, the last.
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
