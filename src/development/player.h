#pragma once
#include "common/velnor.h"

namespace Velnor {

// Logs in with this device's account, or signs up, and opens the home screen: for scripts and samples that start there. Completes the
// tutorial and, unless `isNew`, skips the explanations, login bonus and news of the first day.
Task<> EnterAsPlayer(bool isNew = false);

}  // namespace Velnor
