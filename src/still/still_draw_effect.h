#pragma once
#include "common/typed_id.h"
#include "engine/core/task.h"

namespace Velnor {

// The two effects of a still, drawn anew for crystals. It stands over whatever screen lists the still, which places its piece.
namespace StillDrawEffectWindowScene { Engine::Task<> ShowWindow(UserStillId id); }

}  // namespace Velnor
