#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// A bar with the kit's slanted end, however short it is. What it has lost or won is another one behind it.
class GaugeBar : public Graphic {
 public:
  float amount = 1;
  LAYOUT_OF(Graphic, GaugeBar, amount);
  GaugeBar() { takesPointers = false; }
  void Draw(Batch& batch, const Rect& bounds) override;
};

}  // namespace Velnor
