#pragma once
#include "calls/network_model_base.h"
#include "character/character_kind.h"

namespace Velnor {

// What box, window, detail and growth ask of the server for characters. Screens read the result from the stores.
class CharacterNetworkModel : public NetworkModelBase {
 public:
  using Ids = std::vector<UserCharacterId>;
  LAYOUT_OF(NetworkModelBase, CharacterNetworkModel);

  // Whether it has happened; the player has been told why not. Nobody to do it for: nothing is sent.
  Task<bool> RequestToggleLocked(Ids ids);
  Task<bool> RequestToggleFavorite(Ids ids);
  void Explain(const CharacterRefusal& refusal, UserCharacterId id);  // why he can't be chosen; a lock can be opened on the spot
  Task<bool> Sell(Ids ids, int gold);
  Task<bool> Expand();  // by the next places of the box
  Task<bool> RequestReinforce(UserCharacterId id, Ids characters, std::vector<UserItemId> items, int gold);  // an item once for each used
  Task<bool> RequestEvolution(UserCharacterId id);
  Task<bool> RequestLimitBreak(UserCharacterId id, UserCharacterId character, MasterItemId item);  // either is the material
  Task<bool> RequestRankUp(UserCharacterId id, MasterItemId material, MasterItemId rateUp);  // also true when it brought no rank
  Task<bool> ChangeSkill(UserCharacterId id, int slot, UserSkillId skill);

  void Initialize() override { isInitialized = true; }
};

}  // namespace Velnor
