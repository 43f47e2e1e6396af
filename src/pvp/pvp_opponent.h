#pragma once
#include "pvp/pvp_data.h"

namespace Velnor {

struct PvpOpponentArguments {
  PvpData UserPvpData;
  PvpBoostStillData UserPvpBoostStillData;
  std::vector<Models::PvpRanking> OpponentList{};  // as the player has left it for somebody's profile
  int SelectRankingId = 0;
};

}  // namespace Velnor
