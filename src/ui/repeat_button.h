#pragma once
#include "engine/ui/button.h"

namespace Velnor {

// Once for a tap; one after the other while the button is held.
inline Engine::Stream<> CreateRepeatButtonObservable(const Engine::Ref<Engine::Button>& button) {
  const auto held = button->OnPress().Select([](float seconds) { return seconds > 0.5f ? static_cast<int>(seconds * 10) : 0; });
  return Merge(button->OnShortClick(), held.DistinctUntilChanged().Where([](int step) { return step > 0; }).WithoutValue());
}

}  // namespace Velnor
