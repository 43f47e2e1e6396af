#pragma once
#include <deque>

#include "common/velnor.h"
#include "engine/core/stream.h"
#include "engine/input/input.h"

namespace Velnor {

// Detects quick swipes on its object.
class Flickable : public Component, public IDrag {
 public:
  Subject<Vec2> OnFlick{this};  // mean movement per drag event, in pixels
  LAYOUT(Flickable, flickThresholdTime);

  void OnDragBegin(const Pointer&) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer&) override;

 private:
  bool IsQuick() const;
  float flickThresholdTime = 0.2f;  // seconds; longer drags aren't flicks
  std::deque<Vec2> dragDeltas;  // the most recent ones
  double beginTime = 0;
};

}  // namespace Velnor
