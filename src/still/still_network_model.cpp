/*
 * Sends the player's still actions to the server and copies the state in the reply into the local
 * data stores. In the requests written out here, a missing reply ends the call with false before a
 * store has been touched. Requests that change boards, effects or levels finish by recalculating
 * the battle powers, which has to come after the stores hold the new values.
 */
#include "still/still_network_model.h"

#include "common/game_constants.h"
#include "datastore/still_data_store.h"
#include "dialog/common_dialog.h"
#include "net/endpoints/still.h"
#include "net/result_codes.h"

namespace Velnor {

using namespace Server::Still;

Task<bool> StillNetworkModel::RequestToggleLocked(Ids ids) { return Toggle(std::move(ids), StillSaveStillLockedStatePost); }
Task<bool> StillNetworkModel::RequestToggleFavorite(Ids ids) { return Toggle(std::move(ids), StillSaveStillFavoriteStatePost); }

Task<bool> StillNetworkModel::Sell(Ids ids, int gold) {
  // An empty selection ends here as false, without a request.
  if (ids.empty()) co_return false;
  const auto reply = co_await CallApi(Models::SellStillRequest{Numbers(ids), gold}, StillSellStillPost);
  if (!reply) co_return false;
  UpdateUser(reply->User);
  // Only the user is taken from the reply, so the sold stills are removed by the ids that were
  // sent.
  RemoveUserStills(ids);
  co_return true;
}

Task<bool> StillNetworkModel::RequestInventoryExpansion() {
  // StillUnit::NextExpansion reads the same two constants, which keeps the offer and the request
  // equal.
  const Models::AddStillCountRequest request{Constants::GetInt("STILL_ADDITIONAL_COUNT"), Constants::GetInt("STILL_ADDITIONAL_PRICE")};
  const auto reply = co_await CallApi(request, StillAddStillCountPost);
  if (reply) UpdateUser(reply->User);
  co_return bool(reply);
}

// Shows a notice if the inventory can't be expanded any further.
Task<StillNetworkModel::Checked> StillNetworkModel::CheckResponse(Server::ApiResponse<> response) {
  using Server::AppResultCode;
  // Two result codes get the notice below; other responses go on to the base class.
  if (response.ResultCode != AppResultCode::StillMaxAddCount && response.ResultCode != AppResultCode::StillCountOverflow)
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  co_await CommonDialog::ShowNoticeDialog(Text("HEADER_STILL_TOP"), Text("INVENTORY_EXPANSION_ERROR_COUNT_MAX"));
  co_return Checked(ReactionType::None, false);
}

Task<bool> StillNetworkModel::RequestReinforce(UserStillId id, Ids stills, std::vector<UserItemId> items, int gold) {
  const auto reply =
      co_await CallApi(Models::ReinforceStillRequest{id.Value, Numbers(stills), Numbers(items), gold}, StillReinforceStillPost);
  // This check comes before the first update, so a reply without the upgraded still leaves the
  // stores as they were.
  if (!reply || !EnsureDelivered(reply->ReinforceUserStill)) co_return false;
  UpdateUser(reply->User);
  UpdateUserItems(reply->UserItems);
  // The used-up stills are removed by the requested ids, while the upgraded one is replaced by its
  // state in the reply.
  RemoveUserStills(stills);
  UpdateUserStills(reply->ReinforceUserStill);
  CalcBattlePowers();
  co_return true;
}

Task<bool> StillNetworkModel::RequestDrawStillEffect(UserStillId id) {
  const auto reply = co_await CallApi(Models::DrawStillEffectRequest{id.Value}, StillDrawStillEffectPost);
  if (!reply) co_return false;
  UpdateUser(reply->User);
  UpdateUserStills(reply->UserStill);
  CalcBattlePowers();
  co_return true;
}

Task<bool> StillNetworkModel::EquipStill(UserCharacterId character, int slot, UserStillId still, int gold) {
  // Slots count from 0 here and from 1 in the request: slot 0 is sent as 1.
  const auto reply = co_await CallApi(Models::EquipStillRequest{character.Value, still.Value, slot + 1, gold}, StillEquipStillPost);
  if (!reply || !EnsureDelivered(reply->UserStillBoard)) co_return false;
  UpdateUser(reply->User);
  Model::GetDataStore<Model::Still::StillBoardDataStore>().Apply(reply->UserStillBoard);
  UpdateUserStills(reply->UserStills);
  CalcBattlePowers();
  co_return true;
}

Task<bool> StillNetworkModel::RemoveStill(UserCharacterId character, UserStillId still, int gold) {
  const auto reply = co_await CallApi(Models::RemoveStillRequest{character.Value, still.Value, gold}, StillRemoveStillPost);
  if (!reply || !EnsureDelivered(reply->UserStillBoard)) co_return false;
  UpdateUser(reply->User);
  Model::GetDataStore<Model::Still::StillBoardDataStore>().Apply(reply->UserStillBoard);
  UpdateUserStills(reply->UserStill);
  CalcBattlePowers();
  co_return true;
}

}  // namespace Velnor
