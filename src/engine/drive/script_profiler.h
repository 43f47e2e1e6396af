#pragma once
#include <string>

namespace Engine {

// Monitors a scripted run for slow frames, clipping sound and leaks. Only one instance may exist at a time.
class ScriptProfiler {
 public:
  // `line`: current line of the script, for the log. `slowFrame`: see Driver.
  ScriptProfiler(const std::string& line, float slowFrame);
  ~ScriptProfiler();
  void CheckSound();  // throws ContentError if the sound has clipped since the last call
  void LogRound();    // after a round of `repeat`: logs CPU time, memory, open files and sounds

 private:
  int counted = 0, clipped = 0;  // samples of the current second; those that clip
  int mostClipped = 0;           // highest value of `clipped` since the last CheckSound()
  int rounds = 0;
  double begun = 0;              // CPU time at the start of the round
};

}  // namespace Engine
