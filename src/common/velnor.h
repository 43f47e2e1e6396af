#pragma once
#include "framework/vorbex_base.h"

// What every file of the game may use without more words.
namespace Velnor {
using namespace Engine;
using namespace Orsik;
}  // namespace Velnor
