/*
 * Fills the continue dialog from its parameters and hides each text or button whose string is
 * empty.
 */
#include "battle/flow/continue_dialog.h"

#include "common/text_manager.h"
#include "ui/icon_loader.h"

namespace Velnor::Battle {

static void Show(const Ref<Label>& label, const std::string& text) {
  label->text = text;
  label->object->SetActive(!text.empty());
}

void ContinueDialogView::SetParameters(const ContinueDialogParametor& parameter) {
  dialogRect->SetSize(DialogConst::SizeDelta(parameter.DialogSize));
  Show(titleText, parameter.Title);
  Show(message, parameter.Message);
  Show(alertMessage, parameter.AlertMessage);
  rubyAndCrystalText->text = TextManager::Format("COMMON_SET_COMMA", parameter.CurrentRubyAndCrystal);
  // The subscription is stored in a member so that it lives as long as the dialog.
  imageLoad = CharacterCardLoader::LoadCharacterCardImage(IconLoader::InPose(parameter.Character, "defeat"), *person);
  // Pairs of pointers let both buttons go through the same steps without copying their texts.
  for (auto& [button, text] : {std::pair(&negativeButton, &parameter.NegativeButtonText),
                               {&positiveButton, &parameter.PositiveButtonText}}) {
    (*button)->object->GetInChildren<Label>()->text = *text;
    (*button)->object->SetActive(!text->empty());
  }
}

}  // namespace Velnor::Battle
