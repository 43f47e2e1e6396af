#pragma once
#include "calls/network_model_base.h"

namespace Velnor {

// What box, window, detail and growth ask of the server for characters. Screens read the result from the stores.
class CharacterNetworkModel : public NetworkModelBase {
 public:
  using Ids = std::vector<UserCharacterId>;
  LAYOUT_OF(NetworkModelBase, CharacterNetworkModel);

  // Whether it has happened; the player has been told why not. Nobody to do it for: nothing is sent.
  Task<bool> RequestToggleLocked(Ids ids);
  Task<bool> RequestToggleFavorite(Ids ids);
  Task<bool> Sell(Ids ids, int gold);
  Task<bool> Expand();  // by the next places of the box
  Task<bool> ChangeSkill(UserCharacterId id, int slot, UserSkillId skill);

  void Initialize() override { isInitialized = true; }
};

}  // namespace Velnor
