#pragma once
#include "common/velnor.h"

namespace Velnor {

// Starts a story quest with the first deck, on auto: for scripts that want to see a real battle. The player has to be logged in.
// With a limit of a few seconds he loses at once. On another stage than the quest's own, "duel", he wins soon.
Task<> FightAsPlayer(int questEpisodeId, int limitTime = 0, std::string stageName = "");

}  // namespace Velnor
