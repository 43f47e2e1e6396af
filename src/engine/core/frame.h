#pragma once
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

}  // namespace Engine
