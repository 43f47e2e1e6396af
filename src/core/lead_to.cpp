/*
 * Connects a button to a screen, or grays it out and shows a notice if that scene doesn't exist.
 */
#include "core/lead_to.h"

#include "common/text_manager.h"
#include "core/game_manager.h"
#include "engine/scene/scenes.h"
#include "ui/overlay_text.h"

namespace Velnor {

void LeadTo(VelnorButton& button, SceneName next, std::function<std::any()> arguments) {
  // Checked once, here; the click handler keeps the result.
  const bool exists = Scenes::Exists(NameOf(next));
  button.SetGrayout(!exists);
  button.OnClick().Subscribe([=] {
    if (exists) GameManager::ChangeScene(next, arguments ? arguments() : std::any());
    else OverLayText::Show(Text("COMMON_NOT_YET"));
  }).AddTo(button);
}

}  // namespace Velnor
