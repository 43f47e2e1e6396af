#pragma once
#include "engine/core/task.h"

namespace Velnor {

// Dialog with the player's history: spent currency, purchases, gacha results.
struct PurchaseHistoryWindowPresenter {
  static Engine::Task<> ShowWindow();
};

}  // namespace Velnor
