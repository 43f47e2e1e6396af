#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// Details of a still, on top of any screen whose layout contains the templates StillDetailWindow and, for isChangeScene,
// StillDrawEffectWindow.
struct StillDetailWindowPresenter {
  struct Arguments {
    UserStillId still;
    bool isChangeScene = false;  // offers to redraw its effects, and to upgrade it
  };
  static Engine::Task<> OpenWindow(Arguments arguments);  // completes when it is closed
};

}  // namespace Velnor
