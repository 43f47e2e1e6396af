/*
 * Turns pausing and control blocking into subscriptions that notify the registered handlers and
 * undo the effect when they end.
 */
#include "battle/flow/hold.h"

#include "battle/hud/hud.h"
#include "framework/events.h"

namespace Velnor::Battle {

using Orsik::Events;

Engine::Subscription PauseBattle() {
  Events::Execute<IPauseHandler>([](auto& one) { one.Pause(); });
  return Engine::Subscription([] { Events::Execute<IPauseHandler>([](auto& one) { one.Resume(); }); });
}

Engine::Subscription BlockControl() {
  // Shared by all callers, so handlers are notified only at the first hold and the last release.
  static auto& control = *new CountedFlag([](bool isBlocked) {
    Events::Execute<IUserControlHandler>([=](auto& one) { isBlocked ? one.OnUncontrollable() : one.OnControllable(); });
  });
  return control.Hold();
}

}  // namespace Velnor::Battle
