#pragma once
#include <any>

#include "common/scene_name.h"
#include "ui/velnor_button.h"

namespace Velnor {

// The button leads to a screen. As long as that doesn't exist, it is grey and says so.
void LeadTo(VelnorButton& button, SceneName next, std::function<std::any()> arguments = {});

}  // namespace Velnor
