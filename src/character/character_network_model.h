#pragma once
#include "character/character_kind.h"
#include "unit/unit_network_model.h"

namespace Velnor {

// Requests to the server for characters. Screens read the results from the data stores.
class CharacterNetworkModel : public UnitNetworkModel<CharacterData> {
 public:
  LAYOUT_OF(NetworkModelBase, CharacterNetworkModel);

  Task<bool> RequestToggleLocked(Ids ids) override;
  Task<bool> RequestToggleFavorite(Ids ids) override;
  Task<bool> Sell(Ids ids, int gold) override;
  Task<bool> RequestInventoryExpansion() override;
  // `items` contains an id once for each piece to use.
  Task<bool> RequestReinforce(UserCharacterId id, Ids characters, std::vector<UserItemId> items, int gold);
  Task<bool> RequestEvolution(UserCharacterId id);
  Task<bool> RequestLimitBreak(UserCharacterId id, UserCharacterId character, MasterItemId item);  // uses up one of both; the other is {}
  Task<bool> RequestRankUp(UserCharacterId id, MasterItemId material, MasterItemId rateUp);  // also true if the rank hasn't risen
  Task<bool> RequestSkillChange(UserCharacterId id, int slot, UserSkillId skill);
};

}  // namespace Velnor
