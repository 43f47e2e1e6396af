#pragma once
#include <string>

namespace Engine {

// How long the frames of a script take, how loud it gets, and whether anything grows. There is one at a time.
class Measure {
 public:
  Measure(const std::string& line, float slowFrame);
  ~Measure();
  void CheckSound();  // since the last time
  void TellRound();

 private:
  int heard = 0, overdriven = 0, loudest = 0, rounds = 0;
  double begun = 0;
};

}  // namespace Engine
