#pragma once
#include "engine/base/date_time.h"
#include "engine/core/clock.h"

namespace Server {

// The game's clock: what the server said last, and the real time that has passed since. The device's clock can't be trusted.
struct ServerDateTime {
  Engine::DateTime DateTime;
  double since = Engine::unscaledClock.Now();

  Engine::DateTime Now() const { return DateTime.AddSeconds(Engine::unscaledClock.Now() - since); }
  bool operator==(const ServerDateTime&) const = default;
};

}  // namespace Server
