#pragma once
#include "engine/core/clock.h"
#include "engine/draw/canvas.h"
#include "engine/ui/scroll_area.h"

namespace Velnor {

using namespace Engine;

// How screens come and go. Each waits a few frames first, until the layout has settled.
class UIDirection {
 public:
  static constexpr float screenEnterFadeTime = 0.15f, blockEnterTime = 0.1f, listEnterItemEtenrTime = 0.125f,
                         listEnterItemEtenrGap = listEnterItemEtenrTime * 0.5f;
  static inline bool InterruptionEnterScreenByMoving = false;  // blocks that move stand at once

  static Task<> EnterScreenByFade(Ref<CanvasGroup> group, bool enter);
  static void HideScreen(const Object& block);

  struct Blocks {
    std::vector<Ref<Object>> uppers, lefts, rights, centers;
    Ref<ScrollArea> list;
  };
  // First the uppers, then both sides together, then the centre, then the rows of the list.
  static Task<> EnterScreenByMoving(Blocks blocks, bool isEnter);
  static Task<> EnterRowList(Ref<ScrollArea> list, bool enter);
  // Slides a menu by its own size.
  static Task<> EnterSlideMenuMoving(Ref<Object> block, Vec2 direction);
};

}  // namespace Velnor
