#pragma once
#include "pvp/pvp_data.h"

// The windows of the matches' front page. Each function ends when its window is closed.
namespace Velnor {

Task<> ShowPvpBattleMembers(PvpData data);  // who fights for the player, and how many may
Task<> ShowPvpRanking(Models::GetPvpRankingResponse rankings, PvpData data);
Task<> ShowPvpHistory(std::vector<Models::PvpMatchHistory> matches);
Task<bool> ShowPvpRewards(PvpData data, bool isReceivePvpReward);  // whether the player takes what lies there

// The drawn boost. True: another one has been paid for.
Task<bool> ShowPvpBoostStill(PvpBoostStillData data);
Task<> PlayPvpStillRoulette(PvpBoostStillData drawn);

}  // namespace Velnor
