#pragma once
#include "common/velnor.h"
#include "engine/motion/tween.h"

namespace Velnor {

// Parts of a screen that slide into their places one after another, as it appears.
class Arrival : public ViewBase {
 public:
  std::vector<Ref<Object>> parts;
  Vec2 from;  // how far away each begins
  float delay = 0, gap = 0.06f, duration = 0.24f;
  LAYOUT_OF(ViewBase, Arrival, parts, from, delay, gap, duration);

  Task<> Play();  // from its beginning, while it still runs, too

 private:
  std::vector<Tween> moves;
};

}  // namespace Velnor
