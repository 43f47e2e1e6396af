#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

enum class TapCommand { Return, StartMove, Remove, Rotate, Setting };

// The name of the thing at hand, and what can be done with it.
class UnitTapMenu : public ViewBase {
 public:
  void Show(const std::string& title, std::vector<TapCommand> ways);
  void Hide();
  void Enable(TapCommand way, bool isOn) { buttons[static_cast<size_t>(way)]->SetGrayout(!isOn); }
  Task<TapCommand> Ask() const { return command.First(); }

  void OnCreate() override;
  LAYOUT_OF(ViewBase, UnitTapMenu, ground, name, buttons);

 private:
  Ref<Button> ground;  // the room around a thing that stands: a tap there lets go of it
  Ref<Label> name;
  std::vector<Ref<VelnorButton>> buttons;  // in the order of the commands
  Subject<TapCommand> command{this};
  Subscription back;
};

}  // namespace Velnor::Vuvo2
