#pragma once
#include "common/velnor.h"

namespace Engine { class Figure; }

namespace Velnor {

// Somebody on a screen, breathing: as high as his place, his feet in the middle of its lower edge. A wet street shows him twice.
class StandingFigure : public ViewBase {
 public:
  Color reflection{0, 0, 0};  // black: none
  LAYOUT_OF(ViewBase, StandingFigure, reflection);

  void Show(const std::string& avatar);  // of resources/Character/; empty: nobody
  Task<> WalkIn(float distance);         // from the left

 private:
  void Play(const char* clip);
  void Move(float x);

  std::string shown;
  std::vector<Ref<Engine::Figure>> figures;
};

}  // namespace Velnor
