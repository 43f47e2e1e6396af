#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

// UI shown over the room:
//   Room     all buttons
//   Menu     the housing menu
//   Window   a dialog
//   View     only the button that shows the UI again
//   Placing  the menu of the selected item
NAMED_ENUM(ScreenMode, Room, Menu, Window, View, Placing)

// Component of objects that are visible only in the given modes.
class VisibleInModes : public ViewBase {
 public:
  std::vector<ScreenMode> modes;
  LAYOUT_OF(ViewBase, VisibleInModes, modes);
};

// UI over the room, except the menu of the selected item. Also shows and hides the header.
class VuvoMenuView : public ViewBase {
 public:
  Observable<ScreenMode> Mode{this};
  std::vector<Ref<VelnorButton>> menuButtons;  // in the menu: build, place, store all, effect, extend, change, gift
  Ref<Label> level, placed, capacity;
  LAYOUT_OF(ViewBase, VuvoMenuView, opener, ground, hideMenues, showMenues, menuButtons, level, placed, capacity);

  void OnCreate() override;

 private:
  void Show(ScreenMode mode);
  Ref<VelnorButton> opener, hideMenues, showMenues;
  Ref<Button> ground;  // background of the menu; a tap on it closes the menu
  Subscription back;   // action of the back key
};

}  // namespace Velnor::Vuvo2
