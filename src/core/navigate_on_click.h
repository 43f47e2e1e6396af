#pragma once
#include <any>

#include "common/scene_name.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Opens a screen whenever the button is clicked. `arguments` is evaluated at the click.
void NavigateOnClick(VelnorButton& button, SceneName next, std::function<std::any()> arguments = {});

}  // namespace Velnor
