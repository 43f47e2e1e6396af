#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// One character over whatever screen lists it. The screen places the piece CharacterDetailWindow.
struct CharacterDetailWindowPresenter {
  static Engine::Task<> ShowWindow(UserCharacterId id);  // ends when it is closed
};

}  // namespace Velnor
