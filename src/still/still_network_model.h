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
  // `items` contains an id once for each piece to use.
  Task<bool> RequestReinforce(UserStillId id, Ids stills, std::vector<UserItemId> items, int gold);
  Task<bool> RequestDrawStillEffect(UserStillId id);

  // `gold` is the price for removing the slot's current still; 0 if the slot is empty.
  Task<bool> EquipStill(UserCharacterId character, int slot, UserStillId still, int gold);
  Task<bool> RemoveStill(UserCharacterId character, UserStillId still, int gold);

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;
};

}  // namespace Velnor
