#pragma once
#include <functional>

#include "engine/core/task.h"

namespace Velnor {

// Opens the crystal shop for players who lack crystals. Set by the header, since this module can't include the shop.
inline std::function<Engine::Task<>()> openCrystalShop;

}  // namespace Velnor
