#pragma once
#include "character/character_kind.h"
#include "unit/unit_network_model.h"

namespace Velnor {

// What box, window, detail and growth ask of the server for characters. Screens read the result from the stores.
class CharacterNetworkModel : public UnitNetworkModel<CharacterData> {
 public:
  LAYOUT_OF(NetworkModelBase, CharacterNetworkModel);

  Task<bool> RequestToggleLocked(Ids ids) override;
  Task<bool> RequestToggleFavorite(Ids ids) override;
  Task<bool> Sell(Ids ids, int gold) override;
  Task<bool> RequestInventoryExpansion() override;
  Task<bool> RequestReinforce(UserCharacterId id, Ids characters, std::vector<UserItemId> items, int gold);  // an item once for each used
  Task<bool> RequestEvolution(UserCharacterId id);
  Task<bool> RequestLimitBreak(UserCharacterId id, UserCharacterId character, MasterItemId item);  // either is the material
  Task<bool> RequestRankUp(UserCharacterId id, MasterItemId material, MasterItemId rateUp);  // also true when it brought no rank
  Task<bool> RequestSkillChange(UserCharacterId id, int slot, UserSkillId skill);
};

}  // namespace Velnor
