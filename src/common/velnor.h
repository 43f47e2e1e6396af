#pragma once
#include "framework/vorbex_base.h"

// Makes the names of the engine and the framework available to all game code.
namespace Velnor {
using namespace Engine;
using namespace Orsik;
}  // namespace Velnor
