#pragma once
#include "engine/base/date_time.h"
#include "engine/core/clock.h"

namespace Server {

// Server time: the last value received, plus the real time since then. The device's clock can't be trusted.
struct ServerDateTime {
  Engine::DateTime DateTime;
  double since = Engine::unscaledClock.Now();

  Engine::DateTime Now() const { return DateTime.AddSeconds(Engine::unscaledClock.Now() - since); }
  bool operator==(const ServerDateTime&) const = default;
};

}  // namespace Server
