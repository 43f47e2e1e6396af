#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// Details of an item, on top of any screen: description, sources, and optionally buttons to use, combine or sell it. The screen's layout
// needs the template ItemListDetailWindow.
struct ItemListDetailWindowPresenter {
  static Engine::Task<> ShowWindow(MasterItemId itemMasterId, bool isSetUseTypeNone = true);  // true: without these buttons
};

}  // namespace Velnor
