#pragma once
#include "engine/core/task.h"

namespace Velnor {

// What the player has spent and bought, as the server remembers it.
struct PurchaseHistoryWindowPresenter {
  static Engine::Task<> ShowWindow();
};

}  // namespace Velnor
