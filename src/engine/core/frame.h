#pragma once
#include <functional>

#include "engine/core/task.h"

namespace Engine {

// An event or a step of the frame, then the flows that it woke.
void Step(const auto& action) {
  Guarded(action);
  Wait::ResumeReady();
}

inline int targetFrameRate = 60;
inline bool keepsScreenOn = false;

// One frame, in the order that everything relies on. `seconds` is the time since the one before.
void RunFrame(float seconds);

// Told after each frame how many milliseconds of the processor the game's own work has taken. Drawing and mixing don't count.
inline std::function<void(float milliseconds)> frameListener;

}  // namespace Engine
