#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

// What lies over the room: all that belongs there, its menu, a window, only the way back to all the rest, what the thing at hand needs.
NAMED_ENUM(ScreenMode, Room, Menu, Window, View, Placing)

// Stands on what only some modes show.
class ShownWhile : public ViewBase {
 public:
  std::vector<ScreenMode> modes;
  LAYOUT_OF(ViewBase, ShownWhile, modes);
};

// Everything over the room but the thing at hand, and the header with it.
class VuvoMenuView : public ViewBase {
 public:
  Observable<ScreenMode> Mode{this};
  std::vector<Ref<VelnorButton>> ways;  // build, place, store all, effect, extend, change, gift
  Ref<Label> level, placed, capacity;
  LAYOUT_OF(ViewBase, VuvoMenuView, opener, ground, hideMenues, showMenues, ways, level, placed, capacity);

  void OnCreate() override;

 private:
  void Show(ScreenMode mode);
  Ref<VelnorButton> opener, hideMenues, showMenues;
  Ref<Button> ground;
  Subscription back;
};

}  // namespace Velnor::Vuvo2
