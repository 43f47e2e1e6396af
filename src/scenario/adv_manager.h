#pragma once
#include "common/constants.h"
#include "common/velnor.h"

namespace Velnor::AdvManager {

// Tells a part of the story, and ends when the player has read it: false, when there is none.
Task<bool> Play(Server::Const::MasterConst::ScenarioCategory category, int scenarioId);

}  // namespace Velnor::AdvManager
