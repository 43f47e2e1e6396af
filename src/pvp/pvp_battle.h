#pragma once
#include "pvp/pvp_data.h"

namespace Velnor {

// Arguments of the match and its result screen: the match, whose outcome the server has determined, and the player's data before it.
struct PvpBattleArguments {
  Models::SavePvpResponse SavePvpResponse;
  PvpData BeforePvpData;
  int BeforeExp = 0;
};

}  // namespace Velnor
