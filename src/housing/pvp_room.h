#pragma once
#include "engine/core/object.h"
#include "net/endpoints/pvp.h"

namespace Velnor::Vuvo2::VuvoViewLoader {

// Shows the opponent's room below `root`, without residents; it can't be touched.
void Load(const Server::Models::SavePvpResponse& reply, Engine::Object& root);

}  // namespace Velnor::Vuvo2::VuvoViewLoader
