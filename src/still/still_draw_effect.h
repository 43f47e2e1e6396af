#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// Dialog that replaces the effects of a still by random ones, for crystals. Works on any screen whose layout contains the template
// StillDrawEffectWindow.
namespace StillDrawEffectWindowScene { Engine::Task<> ShowWindow(UserStillId id); }

}  // namespace Velnor
