#pragma once
#include "common/velnor.h"

namespace Velnor {

// Signs somebody up, or logs in who plays on this device already, and opens the home screen: for scripts and samples that begin
// there. The tutorial lies behind him; of the first evening, explanations, login bonus and news too, unless he is new.
Task<> EnterAsPlayer(bool isNew = false);

}  // namespace Velnor
