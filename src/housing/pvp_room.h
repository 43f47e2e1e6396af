#pragma once
#include "engine/core/object.h"
#include "net/endpoints/pvp.h"

namespace Velnor::Vuvo2::VuvoViewLoader {

// Instantiates the opponent's room below `root`, without residents and without input, and returns the room's name. The room has its own
// camera, which renders it behind the UI, so `root` must not be on a canvas.
std::string Load(const Server::Models::SavePvpResponse& reply, Engine::Object& root);
inline void LoadMockup(Engine::Object& root) { Load({}, root); }  // an empty room, for opponents without a house

}  // namespace Velnor::Vuvo2::VuvoViewLoader
