#pragma once
#include "net/endpoints/pvp.h"

namespace Velnor {

// Replaces the opponent's room in a match against an NPC by the predefined room of its team. If the team has none, the server's data stays.
void SetNPCVuvoData(Server::Models::SavePvpResponse& match);

}  // namespace Velnor
