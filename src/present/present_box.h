#pragma once
#include "engine/core/task.h"

namespace Velnor {

// Present box: a dialog over the home screen, with the presents to receive and a history of the received ones.
struct PresentBoxWindowPresenter {
  static Engine::Task<int> OpenWindow();  // returns the number of presents that are left
};

}  // namespace Velnor
