#pragma once
#include <functional>

#include "engine/core/task.h"

namespace Velnor {

// Where a window leads whoever lacks crystals. The shop stands above the windows, so the header puts it here.
inline std::function<Engine::Task<>()> openCrystalShop;

}  // namespace Velnor
