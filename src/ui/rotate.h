#pragma once
#include "common/velnor.h"

namespace Velnor {

// Turns its object about the vertical axis.
class Rotate : public Component {
 public:
  static constexpr float degreesPerSecond = 100;
  void OnFrame() override;
  LAYOUT(Rotate);
};

}  // namespace Velnor
