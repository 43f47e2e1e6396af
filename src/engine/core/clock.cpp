#include "engine/core/clock.h"

#include <chrono>

#include "engine/core/frame.h"

namespace Engine {

Task<> Clock::Until(double end) {
  return (end <= now ? nextFrame.emplace_back() : waits.emplace(end, Promised<>())->second).Get();
}

void Clock::CancelWaits() {
  std::exchange(nextFrame, {}).clear();
  std::exchange(waits, {}).clear();
}

void Clock::Advance(double seconds) {
  frame = static_cast<float>(seconds);
  now += seconds;
  std::swap(due, nextFrame);
  const auto later = waits.upper_bound(now);
  for (auto next = waits.begin(); next != later; ++next) due.push_back(std::move(next->second));
  waits.erase(waits.begin(), later);
}

void Clock::WakeDue() {
  for (std::size_t i = 0; i < due.size(); ++i) Step([&] { due[i].Deliver(); });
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

Task<> Living::NextFrame() const {
  co_await Engine::NextFrame();
  if (!life) throw Cancelled();
}
Task<> Living::Delay(float seconds) const {
  co_await Engine::Delay(seconds);
  if (!life) throw Cancelled();
}
Task<> Living::WaitUntil(std::function<bool()> condition) const {
  while (!condition()) co_await NextFrame();
}

static Task<> Tick(std::function<void(int)> next, std::weak_ptr<Unit> subscribed, float delay, float period, std::reference_wrapper<Clock> clock) {
  const double start = clock.get().Now() + delay;
  for (int i = 0; !subscribed.expired(); ++i) {
    const double end = start + static_cast<double>(period) * i;
    if (i == 0 || end > clock.get().Now()) co_await clock.get().Until(end);
    next(i);
    if (period <= 0) co_return;
  }
}
Stream<int> Timer(float delay, float period, Clock& clock) {
  return Stream<int>([=, &clock](auto next) {
    auto subscribed = std::make_shared<Unit>();
    auto ticking = std::make_shared<Task<>>(Tick(std::move(next), subscribed, delay, period, std::ref(clock)));
    return Subscription([=]() mutable {
      subscribed.reset();
      *ticking = {};
    });
  });
}

static const auto start = std::chrono::steady_clock::now();
double RealTime() {
  if (isDriven) return unscaledClock.Now();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace Engine
