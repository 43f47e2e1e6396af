#pragma once
#include "engine/base/log.h"

// The app store's dialog for a review, which the desktop build doesn't have.
namespace Velnor::ReviewPlugin {
inline bool CanReviewInApp() { return false; }
inline void RequestReview() { Engine::LogInfo("Call request review"); }
}  // namespace Velnor::ReviewPlugin
