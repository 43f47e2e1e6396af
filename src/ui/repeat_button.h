#pragma once
#include "engine/ui/button.h"

namespace Velnor {

// Emits once for a tap, and 10 times per second once the button has been held for half a second.
inline Engine::Stream<> CreateRepeatButtonObservable(const Engine::Ref<Engine::Button>& button) {
  const auto held = button->OnPress().Select([](float seconds) { return seconds > 0.5f ? static_cast<int>(seconds * 10) : 0; });
  return Merge(button->OnShortClick(), held.DistinctUntilChanged().Where([](int step) { return step > 0; }).WithoutValue());
}

}  // namespace Velnor
