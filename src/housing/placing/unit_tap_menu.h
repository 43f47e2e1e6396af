#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

enum class TapCommand { Return, StartMove, Remove, Rotate, Setting };

// Menu of the selected item: its name, and a button for each available command.
class UnitTapMenu : public ViewBase {
 public:
  void Show(const std::string& title, std::vector<TapCommand> commands);
  void Hide();
  void Enable(TapCommand which, bool isOn) { buttons[static_cast<size_t>(which)]->SetGrayout(!isOn); }
  Task<TapCommand> Ask() const { return command.First(); }

  void OnCreate() override;
  LAYOUT_OF(ViewBase, UnitTapMenu, ground, name, buttons);

 private:
  Ref<Button> ground;  // background; a tap on it means Return; inactive while the item is being moved
  Ref<Label> name;
  std::vector<Ref<VelnorButton>> buttons;  // indexed by TapCommand
  Subject<TapCommand> command{this};
  Subscription back;  // action of the back key
};

}  // namespace Velnor::Vuvo2
