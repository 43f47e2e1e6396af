#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// Details of a still, on top of any screen whose layout contains the template StillDetailWindow. With isChangeScene, it also needs the
// template StillDrawEffectWindow.
struct StillDetailWindowPresenter {
  struct Arguments {
    UserStillId still;
    bool isChangeScene = false;  // shows the buttons that redraw its effects and open its upgrade
  };
  static Engine::Task<> OpenWindow(Arguments arguments);  // completes when it is closed
};

}  // namespace Velnor
