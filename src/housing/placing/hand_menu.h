#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

enum class HandCommand { Return, StartMove, Remove, Rotate, Setting };

// The name of the thing at hand, and what can be done with it.
class HandMenuView : public ViewBase {
 public:
  void Show(const std::string& title, std::vector<HandCommand> ways);
  void Hide();
  void Enable(HandCommand way, bool isOn) { buttons[static_cast<size_t>(way)]->SetGrayout(!isOn); }
  Task<HandCommand> Ask() const { return command.First(); }

  void OnCreate() override;
  LAYOUT_OF(ViewBase, HandMenuView, ground, name, buttons);

 private:
  Ref<Button> ground;  // the room around a thing that stands: a tap there lets go of it
  Ref<Label> name;
  std::vector<Ref<VelnorButton>> buttons;  // in the order of the commands
  Subject<HandCommand> command{this};
  Subscription back;
};

}  // namespace Velnor::Vuvo2
