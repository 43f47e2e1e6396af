#pragma once
#include "engine/core/object.h"
#include "net/endpoints/pvp.h"

namespace Velnor::Vuvo2::VuvoViewLoader {

// Shows the opponent's room below `root`, without residents; it can't be touched. It brings its own camera, which draws below the screen's:
// `root` stands on no canvas. Gives the room's name.
std::string Load(const Server::Models::SavePvpResponse& reply, Engine::Object& root);
inline void LoadMockup(Engine::Object& root) { Load({}, root); }  // the empty room of somebody without a house

}  // namespace Velnor::Vuvo2::VuvoViewLoader
