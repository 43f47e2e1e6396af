/*
 * Lets coroutines wait for a time or a frame. Until() files a promise under `nextFrame` or, sorted
 * by time, under `waits`; Advance() moves those that are due to `due` when a frame begins, and
 * WakeDue() delivers them later in that frame. The delays, the timers of Destroyable and Timer()
 * all build on Until().
 */
#include "engine/core/clock.h"

#include <chrono>

#include "engine/core/frame.h"

namespace Engine {

Task<> Clock::Until(double end, std::weak_ptr<Unit> owner) {
  Wait wait{std::move(owner), {}};
  // Taken before the wait is moved into a container.
  Task<> task = wait.end.Get();
  // A time already reached still waits for the next frame, so a loop over NextFrame() can't spin
  // within one frame.
  if (end <= now) nextFrame.push_back(std::move(wait));
  else waits.emplace(end, std::move(wait));
  return task;
}

// Leaves `due` alone: when DestroyMarked() calls this at the end of a frame, WakeDue() has already
// emptied it.
void Clock::CancelWaits(bool onlyOrphans) {
  const auto ends = [=](const Wait& wait) { return !onlyOrphans || wait.owner.expired(); };
  std::erase_if(nextFrame, ends);
  std::erase_if(waits, [&](auto& entry) { return ends(entry.second); });
}

void Clock::Advance(double seconds) {
  frame = static_cast<float>(seconds);
  now += seconds;
  // `due` is empty here, so this also leaves `nextFrame` empty for waits that are added during the
  // new frame.
  std::swap(due, nextFrame);
  // Includes waits that end exactly now. They follow in order of time, behind those from
  // `nextFrame`.
  const auto later = waits.upper_bound(now);
  for (auto next = waits.begin(); next != later; ++next) due.push_back(std::move(next->second));
  waits.erase(waits.begin(), later);
}

void Clock::WakeDue() {
  // Each wait gets its own Step(), so its coroutines run before the next one is delivered. New
  // waits never enter `due` during the loop.
  for (std::size_t i = 0; i < due.size(); ++i) Step([&] { due[i].end.Deliver(); });
  due.clear();
}

Task<> NextFrame() { return scaledClock.Until(scaledClock.Now()); }
Task<> Delay(float seconds) {
  if (seconds > 0) co_await scaledClock.Until(scaledClock.Now() + seconds);
}
Task<> UnscaledDelay(float seconds) {
  if (seconds > 0) co_await unscaledClock.Until(unscaledClock.Now() + seconds);
}
Task<> WaitUntil(std::function<bool()> condition) {
  while (!condition()) co_await NextFrame();
}

Task<> Destroyable::NextFrame() const {
  // A destroyed object has no life left to own the wait, so the caller is canceled instead.
  if (!life) throw Cancelled();
  co_await scaledClock.Until(scaledClock.Now(), life);
}
Task<> Destroyable::Delay(float seconds) const {
  if (!life) throw Cancelled();
  if (seconds > 0) co_await scaledClock.Until(scaledClock.Now() + seconds, life);
}
Task<> Destroyable::WaitUntil(std::function<bool()> condition) const {
  while (!condition()) co_await NextFrame();
}

static Task<> Tick(std::function<void(int)> next, std::weak_ptr<Unit> subscribed, float delay, float period,
                   std::reference_wrapper<Clock> clock) {
  const double start = clock.get().Now() + delay;
  for (int i = 0; !subscribed.expired(); ++i) {
    // Computed from the start, so late frames don't add up to a drift. With delay 0, period 0.1
    // and a frame that ends 0.25 s after the start, 0, 1 and 2 are emitted in a row.
    const double end = start + static_cast<double>(period) * i;
    // The first value always waits, even with delay 0, so none is emitted while Subscribe() is
    // still running.
    if (i == 0 || end > clock.get().Now()) co_await clock.get().Until(end);
    LogExceptions([&] { next(i); });
    if (period <= 0) co_return;
  }
}
Stream<int> Timer(float delay, float period, Clock& clock) {
  return Stream<int>([=, &clock](auto next) {
    auto subscribed = std::make_shared<Unit>();
    auto ticking = std::make_shared<Task<>>(Tick(std::move(next), subscribed, delay, period, std::ref(clock)));
    return Subscription([=]() mutable {
      // The subscription holds the only strong reference, so a handler that disposes it from
      // within `next` also ends the loop in Tick().
      subscribed.reset();
      *ticking = {};
    });
  });
}

static const auto start = std::chrono::steady_clock::now();
double RealTime() {
  // Scripted runs take the frame's time, so results don't depend on the speed of the machine.
  if (isDriven) return unscaledClock.Now();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

double CpuTime() {
  timespec spent;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &spent);
  return static_cast<double>(spent.tv_sec) + static_cast<double>(spent.tv_nsec) / 1e9;
}

}  // namespace Engine
