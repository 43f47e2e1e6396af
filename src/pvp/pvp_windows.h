#pragma once
#include "pvp/pvp_data.h"

// The windows of the matches' front page. Each function ends when its window is closed.
namespace Velnor {

Task<> ShowBattleMemberDialog(PvpData data);  // who fights for the player, and how many may
struct PvpRankingWindowScene {
  static Task<> ShowWindow(Models::GetPvpRankingResponse rankings, PvpData data);
};
struct PvpHistoryWindowScene {
  static Task<> ShowWindow(std::vector<Models::PvpMatchHistory> matches);
};
struct PvpRewardWindowScene {
  static Task<bool> ShowWindow(PvpData data, bool isReceivePvpReward);  // whether the player takes what lies there
};

// The drawn boost. True: another one has been paid for.
Task<bool> ShowPvpBoostStill(PvpBoostStillData data);
Task<> ShowBoostStillRoulette(PvpBoostStillData drawn);

}  // namespace Velnor
