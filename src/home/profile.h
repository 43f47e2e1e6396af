#pragma once

namespace Velnor {

// Arguments of the profile screen. For an NPC, SelectUserId is its PvpRankingId.
struct ProfileSceneArguments {
  int SelectUserId = 0;
  bool IsOwnData = false, IsNpc = false;
};

}  // namespace Velnor
