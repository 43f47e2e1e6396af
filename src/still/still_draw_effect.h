#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// Redraws the effects of a still for crystals, on top of any screen whose layout contains the template StillDrawEffectWindow.
namespace StillDrawEffectWindowScene { Engine::Task<> ShowWindow(UserStillId id); }

}  // namespace Velnor
