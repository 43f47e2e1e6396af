/*
 * Shows the commands for what the player holds and sends the chosen one through `command`. A
 * button's index is the value of its HandCommand. Sending doesn't close the menu; Hide() does, and
 * it also releases the back key.
 */
#include "housing/placing/hand_menu.h"

#include "common/text_manager.h"
#include "media/sound_manager.h"
#include "ui/back_key.h"

namespace Velnor::Vuvo2 {

void HandMenuView::OnCreate() {
  ViewBase::OnCreate();
  for (size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->OnClick().Subscribe([this, way = static_cast<HandCommand>(i)] {
      // Looked up at each tap, because buttons can be grayed out after this subscription. A
      // grayed-out button sends nothing.
      const bool isOff = buttons[static_cast<size_t>(way)]->IsGrayout();
      PlaySE(isOff || way == HandCommand::Return ? SEType::SeDialogClose : SEType::SeDialogOpen);
      if (!isOff) command.Send(way);
    }).AddTo(*this);
  }
  ground->OnClick().Subscribe([this] { command.Send(HandCommand::Return); }).AddTo(*this);
}

void HandMenuView::Show(const std::string& title, std::vector<HandCommand> ways) {
  object->SetActive(true);
  name->text = title;
  for (size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->object->SetActive(std::ranges::count(ways, static_cast<HandCommand>(i)));
    // Clears what an earlier use left behind, so buttons have to be grayed out after Show().
    buttons[i]->SetGrayout(false);
  }
  const bool isThing = std::ranges::count(ways, HandCommand::Rotate);
  buttons[static_cast<size_t>(HandCommand::Setting)]->SetText(Text(isThing ? "VUVO_HAND_SET" : "VUVO_HAND_CHOOSE"));
  ground->object->SetActive(std::ranges::count(ways, HandCommand::StartMove));
  back = AndroidBackKeyManager::AddAction([this] { command.Send(HandCommand::Return); });
}

void HandMenuView::Hide() {
  back.Dispose();
  object->SetActive(false);
}

}  // namespace Velnor::Vuvo2
