#pragma once
#include <functional>

#include "engine/core/task.h"

namespace Engine {

// Runs an event handler or frame step, then resumes the coroutines that it made ready. Exceptions are logged.
void Step(const auto& action) {
  LogExceptions(action);
  TaskState::ResumeReady();
}

inline int targetFrameRate = 60;
inline bool keepsScreenOn = false;

// Runs one frame. Game code relies on the order of its steps (docs/architecture.md). `seconds`: time since the previous frame.
void RunFrame(float seconds);

// Called after each frame with the main thread's CPU time, without drawing and audio mixing.
inline std::function<void(float milliseconds)> frameListener;

}  // namespace Engine
