#pragma once
#include "datastore/still_data.h"
#include "unit/unit_network_model.h"

namespace Velnor {

// What is asked of the server for stills.
class StillNetworkModel : public UnitNetworkModel<Model::Still::StillData> {
 public:
  LAYOUT_OF(NetworkModelBase, StillNetworkModel);

  Task<bool> RequestToggleLocked(Ids ids) override;
  Task<bool> RequestToggleFavorite(Ids ids) override;
  Task<bool> Sell(Ids ids, int gold) override;
  Task<bool> RequestInventoryExpansion() override;
  Task<bool> RequestReinforce(UserStillId id, Ids stills, std::vector<UserItemId> items, int gold);  // an item once for each used
  Task<bool> RequestDrawStillEffect(UserStillId id);
  Task<bool> EquipStill(UserCharacterId character, int slot, UserStillId still, int gold);  // the gold is for the one that it replaces
  Task<bool> RemoveStill(UserCharacterId character, UserStillId still, int gold);

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;
};

}  // namespace Velnor
