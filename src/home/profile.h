#pragma once

namespace Velnor {

// Whose profile is shown. A computer opponent is known by his place in the ranking.
struct ProfileSceneArguments {
  int SelectUserId = 0;
  bool IsOwnData = false, IsNpc = false;
};

}  // namespace Velnor
