#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// One still over whatever screen lists it. The screen places the piece StillDetailWindow; with the ways on, StillDrawEffectWindow, too.
struct StillDetailWindowPresenter {
  struct Arguments {
    UserStillId still;
    bool isChangeScene = false;  // it offers to draw its effects anew, and to make it stronger
  };
  static Engine::Task<> OpenWindow(Arguments arguments);  // ends when it is closed
};

}  // namespace Velnor
