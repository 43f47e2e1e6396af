#pragma once
#include "common/velnor.h"
#include "engine/motion/tween.h"

namespace Engine {
class CanvasGroup;
}

namespace Velnor {

// Parts of a screen that slide into their places one after another, as it appears. Those from several sides have several, side by side.
class UIDirection : public ViewBase {
 public:
  std::vector<Ref<Object>> parts;
  Ref<Object> list;  // or the rows of this one, which places them itself
  Vec2 from;         // how far away each begins
  float delay = 0, gap = 0.06f, duration = 0.24f;
  LAYOUT_OF(ViewBase, UIDirection, parts, list, from, delay, gap, duration);

  Task<> Play(bool isEnter = true);  // a part that has left stands in its place, invisible
  static Task<> PlayBelow(Ref<Object> screen, bool isEnter = true);  // all that it has
  static Task<> EnterScreenByFade(Ref<CanvasGroup> group, bool enter);

 private:
  std::vector<Tween> moves;
};

}  // namespace Velnor
