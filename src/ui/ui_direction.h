#pragma once
#include "common/velnor.h"
#include "engine/motion/tween.h"

namespace Engine {
class CanvasGroup;
}

namespace Velnor {

// Entrance and exit animation of a screen: its parts slide in or out one after another. Use one component for each direction.
class UIDirection : public ViewBase {
 public:
  std::vector<Ref<Object>> parts;
  Ref<Object> list;  // alternative to `parts`: the rows of this list
  Vec2 from;         // offset from which each part slides in, and to which it slides out
  float delay = 0, gap = 0.06f, duration = 0.24f;  // seconds; gap: from the start of one part to that of the next
  LAYOUT_OF(ViewBase, UIDirection, parts, list, from, delay, gap, duration);

  Task<> Play(bool isEnter = true);  // after an exit, the parts are in place but invisible
  static Task<> PlayBelow(Ref<Object> screen, bool isEnter = true);  // all such components below `screen`, in parallel
  static Task<> EnterScreenByFade(Ref<CanvasGroup> group, bool enter);

 private:
  std::vector<Tween> moves;
};

}  // namespace Velnor
