#pragma once
#include "pvp/pvp_data.h"

namespace Velnor {

struct PvpOpponentArguments {
  PvpData UserPvpData;
  PvpBoostStillData UserPvpBoostStillData;
  std::vector<Models::PvpRanking> OpponentList{};  // restored when the player returns from an opponent's profile
  int SelectRankingId = 0;
};

}  // namespace Velnor
