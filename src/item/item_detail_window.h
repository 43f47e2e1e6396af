#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// Details of an item: description, where to obtain it, and optionally buttons to use, combine or sell it. Works on any screen whose layout
// contains the template ItemListDetailWindow.
struct ItemListDetailWindowPresenter {
  static Engine::Task<> ShowWindow(MasterItemId itemMasterId, bool isSetUseTypeNone = true);  // true: without these buttons
};

}  // namespace Velnor
