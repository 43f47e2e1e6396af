#pragma once
#include "engine/core/task.h"

namespace Velnor {

// What the server has sent, with its reasons, and what the player has taken: a window over the home screen.
struct PresentBoxWindowPresenter {
  static Engine::Task<int> OpenWindow();  // how many still wait there when it closes
};

}  // namespace Velnor
