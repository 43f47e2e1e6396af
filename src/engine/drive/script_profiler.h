#pragma once
#include <string>

namespace Engine {

// Monitors a scripted run for slow frames, clipping sound and leaks. Only one instance may exist at a time.
class ScriptProfiler {
 public:
  ScriptProfiler(const std::string& line, float slowFrame);
  ~ScriptProfiler();
  void CheckSound();  // throws ContentError if the sound has clipped since the last call
  void LogRound();    // logs time, memory, files and sounds of a `repeat` round

 private:
  int counted = 0, overdriven = 0, loudest = 0, rounds = 0;
  double begun = 0;
};

}  // namespace Engine
