#pragma once
#include <functional>

#include "engine/core/lifetime.h"

namespace Velnor::Battle {

// Flag that is on as long as any subscription returned by Hold() exists.
class CountedFlag {
 public:
  explicit CountedFlag(std::function<void(bool isHeld)> onChange = {}) : state(std::make_shared<State>(0, std::move(onChange))) {}

  explicit operator bool() const { return state->holders > 0; }
  [[nodiscard]] Engine::Subscription Hold() const {
    Count(*state, 1);
    return Engine::Subscription([weak = std::weak_ptr(state)] {
      if (auto state = weak.lock()) Count(*state, -1);
    });
  }

 private:
  struct State {
    int holders;
    std::function<void(bool)> onChange;
    State(int holders, std::function<void(bool)> onChange) : holders(holders), onChange(std::move(onChange)) {}
  };
  static void Count(State& state, int change) {
    const bool before = state.holders > 0;
    state.holders += change;
    if (state.onChange && before != state.holders > 0) state.onChange(!before);
  }
  std::shared_ptr<State> state;
};

Engine::Subscription PauseBattle();  // pauses all fighters until disposed; pauses can overlap

}  // namespace Velnor::Battle
