#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// Progress bar with a slanted end at any length. To show a loss or gain, place a second bar behind it.
class GaugeBar : public Graphic {
 public:
  float amount = 1;  // 0 to 1
  LAYOUT_OF(Graphic, GaugeBar, amount);
  GaugeBar() { takesPointers = false; }
  void Draw(Batch& batch, const Rect& bounds) override;
};

}  // namespace Velnor
