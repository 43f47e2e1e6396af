#pragma once
#include "pvp/pvp_data.h"

namespace Velnor {

// A match that the server has decided, and the player as he was before it. The match itself and its result are entered with this.
struct PvpBattleArguments {
  Models::SavePvpResponse SavePvpResponse;
  PvpData BeforePvpData;
  int BeforeExp = 0;
};

}  // namespace Velnor
