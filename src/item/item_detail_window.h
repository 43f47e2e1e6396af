#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// One item over whatever screen shows it: what it is, where it can be had, and if wanted what can be done with it. The screen places the
// piece ItemListDetailWindow.
struct ItemListDetailWindowPresenter {
  static Engine::Task<> ShowWindow(MasterItemId itemMasterId, bool isSetUseTypeNone = true);  // ends when it is closed
};

}  // namespace Velnor
