#pragma once
#include <any>

#include "common/scene_name.h"
#include "ui/velnor_button.h"

namespace Velnor {

// The button leads to a screen, with arguments that are made as it is pressed.
void LeadTo(VelnorButton& button, SceneName next, std::function<std::any()> arguments = {});

}  // namespace Velnor
