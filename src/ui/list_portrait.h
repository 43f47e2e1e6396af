#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "framework/infinite_scroll_view.h"

namespace Velnor {

// Portrait on the right side of a grid that has few entries. Its image, on this object or below it, shows the leader of the active deck,
// unless the layout sets a sprite.
class ListPortrait : public Component {
 public:
  Ref<Orsik::InfiniteScrollView> list;  // null: always visible
  LAYOUT(ListPortrait, list);
  void OnCreate() override;
  void OnStart() override;

 private:
  Subscription image;
};

}  // namespace Velnor
