#pragma once
#include "common/velnor.h"

namespace Engine { class Figure; }

namespace Velnor {

// Idle figure of a character, as high as its object, with the feet at the center of the lower edge; optionally with a reflection on the
// ground.
class StandingFigure : public ViewBase {
 public:
  Color reflection{0, 0, 0};  // black: none
  LAYOUT_OF(ViewBase, StandingFigure, reflection);

  void Show(const std::string& avatar);  // name in content/resources/Character/; empty: none
  Task<> WalkIn(float distance);         // from the left

 private:
  void Play(const char* clip);
  void Move(float x);

  std::string shown;
  std::vector<Ref<Engine::Figure>> figures;
};

}  // namespace Velnor
