#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// Details of a character, on top of any screen whose layout contains the template CharacterDetailWindow.
struct CharacterDetailWindowPresenter {
  static Engine::Task<> ShowWindow(UserCharacterId id);  // completes when it is closed
};

}  // namespace Velnor
