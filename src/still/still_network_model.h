#pragma once
#include "datastore/still_data.h"
#include "unit/unit_network_model.h"

namespace Velnor {

// Requests to the server for stills.
class StillNetworkModel : public UnitNetworkModel<Model::Still::StillData> {
 public:
  LAYOUT_OF(NetworkModelBase, StillNetworkModel);

  Task<bool> RequestToggleLocked(Ids ids) override;
  Task<bool> RequestToggleFavorite(Ids ids) override;
  Task<bool> Sell(Ids ids, int gold) override;
  Task<bool> RequestInventoryExpansion() override;
  Task<bool> RequestReinforce(UserStillId id, Ids stills, std::vector<UserItemId> items, int gold);  // one id per used item
  Task<bool> RequestDrawStillEffect(UserStillId id);
  Task<bool> EquipStill(UserCharacterId character, int slot, UserStillId still, int gold);  // gold: price for removing the previous one
  Task<bool> RemoveStill(UserCharacterId character, UserStillId still, int gold);

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;
};

}  // namespace Velnor
