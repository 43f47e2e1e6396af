#pragma once
#include "pvp/pvp_data.h"

// Dialogs of the PvP top screen. Each task completes when its dialog is closed.
namespace Velnor {

Task<> ShowBattleMemberDialog(PvpData data);  // the player's team, and the levels that unlock further slots
struct PvpRankingWindowScene {
  static Task<> ShowWindow(Models::GetPvpRankingResponse rankings, PvpData data);
};
struct PvpHistoryWindowScene {
  static Task<> ShowWindow(std::vector<Models::PvpMatchHistory> matches);
};
struct PvpRewardWindowScene {
  static Task<bool> ShowWindow(PvpData data, bool isReceivePvpReward);  // returns whether the player claims the rewards
};

// Shows the drawn boost. Returns true if the player wants to pay for another draw.
Task<bool> ShowPvpBoostStill(PvpBoostStillData data);
Task<> ShowBoostStillRoulette(PvpBoostStillData drawn);

}  // namespace Velnor
