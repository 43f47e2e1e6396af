/*
 * Turns taps on the buttons, on the background and on the back key into one stream of commands,
 * from which Ask takes the next. Button i sends the command with the value i, so the layout must
 * list the buttons in the order of the enum.
 */
#include "housing/placing/unit_tap_menu.h"

#include "common/text_manager.h"
#include "media/sound_manager.h"
#include "ui/back_key.h"

namespace Velnor::Vuvo2 {

void UnitTapMenu::OnCreate() {
  ViewBase::OnCreate();
  for (size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->OnClick().Subscribe([this, chosen = static_cast<TapCommand>(i)] {
      // Read at the time of the tap, because Enable can change it while the menu is open. A grayed
      // button makes a sound but sends nothing.
      const bool isOff = buttons[static_cast<size_t>(chosen)]->IsGrayout();
      PlaySE(isOff || chosen == TapCommand::Return ? SEType::SeDialogClose : SEType::SeDialogOpen);
      if (!isOff) command.Send(chosen);
    }).AddTo(*this);
  }
  ground->OnClick().Subscribe([this] { command.Send(TapCommand::Return); }).AddTo(*this);
}

void UnitTapMenu::Show(const std::string& title, std::vector<TapCommand> commands) {
  object->SetActive(true);
  name->text = title;
  for (size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->object->SetActive(std::ranges::count(commands, static_cast<TapCommand>(i)));
    // Clears what Enable set for an earlier item, so Enable has to be called after Show.
    buttons[i]->SetGrayout(false);
  }
  const bool isFurniture = std::ranges::count(commands, TapCommand::Rotate);
  buttons[static_cast<size_t>(TapCommand::Setting)]->SetText(Text(isFurniture ? "VUVO_HAND_SET" : "VUVO_HAND_CHOOSE"));
  ground->object->SetActive(std::ranges::count(commands, TapCommand::StartMove));
  back = AndroidBackKeyManager::AddAction([this] { command.Send(TapCommand::Return); });
}

void UnitTapMenu::Hide() {
  back.Dispose();
  object->SetActive(false);
}

}  // namespace Velnor::Vuvo2
