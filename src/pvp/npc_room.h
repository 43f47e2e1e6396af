#pragma once
#include "net/endpoints/pvp.h"

namespace Velnor {

// Puts the room of a computer's team into a match, as furnished as its team likes it. What the server says of it stays for a team that has
// none here.
void SetNPCVuvoData(Server::Models::SavePvpResponse& match);

}  // namespace Velnor
