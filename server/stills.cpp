/*
 * Manages the player's stills: locking, selling, upgrading, redrawing effects and equipping.
 * Equipment is recorded twice, as the still's id in a slot of the character's board and as the
 * character's id in the still; Put() changes both together, and Equip() and TakeOff() go through
 * it. Operations that use stills up call RequireFree() first, so a worn still can't vanish from
 * under a board. Gold amounts are computed again here and must equal what the client has shown.
 */
#include <algorithm>

#include "battle.h"
#include "common/constants/items.h"
#include "common/constants/reasons.h"
#include "common/constants/stills.h"
#include "common/constants/vip.h"
#include "common/game_constants.h"
#include "datastore/parameter_calculator.h"
#include "datastore/still_data_store.h"
#include "datastore/training.h"
#include "datastore/vip_effect_data_store.h"
#include "datastore/vip_effects.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"
#include "net/endpoints/still.h"
#include "units.h"

using namespace Server::Models;
using namespace Server::Const;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Velnor::Constants::GetInt;
using Velnor::Model::Still::StillData;
using Velnor::Model::Still::stillBoardSlots;

namespace {

// The reference leads into the player's list. Don't keep it while stills are removed; Train()
// shows how to look it up again.
UserStill& Find(Player& player, int64_t id) {
  return Units::Find(player.Holdings->UserStills, id, AppResultCode::StillUserStillNotFound);
}
std::vector<UserStill*> FindEach(Player& player, const List<int64_t>& ids, int otherwise) {
  return Units::FindEach(player.Holdings->UserStills, ids, AppResultCode::StillUserStillNotFound, otherwise);
}

float CostRate(const Player& player, int vipEffect) {
  return Velnor::VipLevelEffectsExtensions::ToCostRate(Battles::VipTotal(player, vipEffect));
}

// Makes a handler for one of the flags, which is chosen by a member pointer. It inverts the stored
// value of each still, so a request with mixed stills leaves them mixed.
template <class Reply>
auto Flip(int32_t UserStill::*flag) {
  return [flag](Player& player, const auto& request) {
    for (auto* one : FindEach(player, request.UserStillIds, AppResultCode::StillUserStillNotFound))
      one->*flag = !(one->*flag);
    return Reply();
  };
}

// Refuses the request if the still is locked, a favorite or equipped.
void RequireFree(const UserStill& one) {
  Require(!one.IsLocked, AppResultCode::StillSelectLock);
  Require(!one.IsFavorite, AppResultCode::StillSelectFavorite);
  Require(!one.EquippedUserCharacterId, AppResultCode::StillSelectEquippedUserCharacter);
}

void Sell(Player& player, const SellStillRequest& request) {
  int64_t gold = 0;
  for (auto* one : FindEach(player, request.UserStillIds, AppResultCode::StillSellSelectError)) {
    RequireFree(*one);
    const StillData still(*one);
    gold += Velnor::StillCommonsExtensions::GetStillSellPrice(still.Rarity(), still.IsGacha);
  }
  // Compared before anything is removed, so a wrong total leaves the stills in place.
  Require(gold == request.Gold, AppResultCode::StillSellGoldError);
  Units::Remove(player.Holdings->UserStills, request.UserStillIds);
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Gold, request.Gold);
}

// ---------------------------------------------------------------- upgrades

UserStill Train(Player& player, const ReinforceStillRequest& request) {
  namespace Training = Velnor::Training;
  using namespace Velnor::StillLevelsExtensions;
  const auto &stills = request.MaterialUserStillIds, &items = request.MaterialUserItemIds;
  Require(!stills.empty() || !items.empty(), AppResultCode::StillReinforceMaterialSelectError);
  // A copy, not a reference, since removing the materials below can move the stills in the list.
  const UserStill trained = Find(player, request.ReinforceUserStillId);
  // `needed` is the experience still missing to the highest level of this rarity. It serves as the
  // refusal at the maximum, as an input for the price, and as the cap on what is added.
  const int rarity = StillData(trained).Rarity(), needed = Training::GetNeedStillExpLevelMax(rarity, trained.Exp);
  Require(needed > 0, AppResultCode::StillMaxLevel);

  int gained = Units::Spend(player, items, AppConst::ItemCategory::StillMaterial,
                            [](int itemId) { return Get<MasterData::Items>().ListByKey(itemId)->Value; });
  if (!stills.empty()) {
    for (auto* one : FindEach(player, stills, AppResultCode::StillReinforceMaterialSelectError)) {
      // Otherwise the still would be removed as its own material.
      Require(one->Id != trained.Id, AppResultCode::StillSelectSame);
      RequireFree(*one);
      gained += Training::ExpOfStill(one->StillId, trained.StillId);
    }
  }
  const float rate = CostRate(player, AppConst::VipEffectType::StillReinforceCostDown);
  Require(request.Gold == Training::GetStillGold(gained, needed, rate), AppResultCode::StillReinforceGoldError);
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, request.Gold);
  Units::Remove(player.Holdings->UserStills, stills);

  UserStill& now = Find(player, request.ReinforceUserStillId);
  // Experience beyond the maximum is lost: with 500 gained and 300 needed, 300 are added. The
  // level is then derived from the new total.
  now.Exp += std::min(gained, needed);
  now.Level = std::min(GetStillLevel(rarity, now.Exp), GetStillMaxLevel(rarity));
  return now;
}

UserStill Redraw(Player& player, int64_t id) {
  UserStill& one = Find(player, id);
  const StillData still(one);
  // Checked before the crystals are taken. The new effects are written into the stored still, and
  // the caller gets it as it is afterwards.
  Require(still.IsGacha && still.CanRedraw(), AppResultCode::StillNotRedraw);
  player.PayCrystals(GetInt("STILL_DRAW_STILL_EFFECT_PRICE"), AppConst::HardCurrencyConsumedReasonIds::StillEffectDraw,
                     AppConst::CurrencyId::FreeCrystal);
  Player::DrawEffects(one);
  return one;
}

// ---------------------------------------------------------------- still boards (equipment)

UserStillBoard& FindBoard(Player& player, int64_t characterId) {
  // Only called to refuse unknown characters, so that no board is created for them.
  Units::Find(player.Holdings->UserCharacters, characterId, AppResultCode::UserCharacterNotFound);
  auto& boards = player.Holdings->UserStillBoards;
  const auto found = std::ranges::find(boards, characterId, &UserStillBoard::UserCharacterId);
  if (found != boards.end()) return *found;
  // Boards are created on first use. Adding one can move the others, so don't hold a reference to
  // a board across this call.
  boards.push_back({.Id = ++player.LastId, .UserId = player.User().UserId, .UserCharacterId = characterId});
  return boards.back();
}

// Puts a still into a place of the board, or empties it if `next` is null, and updates the board's set effect. Removing a still costs gold;
// the request is refused with the code `wrongGold` if the client has shown another price.
void Put(Player& player, UserStillBoard& board, int place, UserStill* next, int shownGold, int wrongGold) {
  int64_t& slot = board.*stillBoardSlots[place].still;
  int price = 0;
  // Replacing a still counts as removing the old one and costs the same. Filling an empty slot is
  // free, so the client must show 0.
  if (slot) {
    UserStill& last = Find(player, slot);
    price = Velnor::Model::AtRate(CostRate(player, AppConst::VipEffectType::StillRemoveCostDown),
                                  Velnor::StillCommonsExtensions::GetRemovePrice(StillData(last).Rarity()));
    // Frees the old still for other characters. Without this, Equip() would keep refusing it as
    // equipped.
    last.EquippedUserCharacterId = 0;
  }
  Require(price == shownGold, wrongGold);
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, price);
  slot = next ? next->Id : 0;
  if (next) next->EquippedUserCharacterId = board.UserCharacterId;

  // The set effect depends on all slots together, so it is determined again from the whole board
  // after the change.
  std::vector<StillData> stills;
  for (auto& each : stillBoardSlots) stills.push_back(board.*each.still ? StillData(Find(player, board.*each.still)) : StillData());
  std::vector<const StillData*> worn;
  // A second loop, because these pointers lead into `stills`, and adding to that vector could move
  // its elements. Empty slots become null.
  for (auto& still : stills) worn.push_back(still.Record ? &still : nullptr);
  const auto setEffect = Velnor::Model::Character::ParameterCalculator::GetStillSetEffect(worn);
  // Zeros clear the effect and the marks of a set that this change has broken up.
  board.StillSetEffectId = setEffect ? setEffect->StillSetEffectId : 0;
  for (auto& each : stillBoardSlots) board.*each.isStillSetEffect = setEffect ? (*setEffect).*each.isStillSetEffect : 0;
}

// A character can't equip the same still twice.
UserStillBoard Equip(Player& player, const EquipStillRequest& request) {
  UserStill& next = Find(player, request.NewUserStillId);
  UserStillBoard& board = FindBoard(player, request.UserCharacterId);
  Require(request.Position >= 1 && request.Position <= AppConst::MaxEquipStillCount, AppResultCode::StillEquipPosition);
  // Applies to this character's stills too, so moving one to another slot requires taking it off
  // first.
  Require(!next.EquippedUserCharacterId, AppResultCode::StillOtherEquipped);
  // Compares StillId, not the id of the player's copy, so two copies count as the same still. The
  // slot to be filled is included: a still can't be exchanged for another copy of itself.
  for (auto& slot : stillBoardSlots)
    Require(!(board.*slot.still) || Find(player, board.*slot.still).StillId != next.StillId, AppResultCode::StillSameStillEquipment);
  // Positions in requests start at 1, the slots at 0.
  Put(player, board, request.Position - 1, &next, request.Gold, AppResultCode::StillExchangeGoldError);
  return board;
}

UserStillBoard TakeOff(Player& player, const RemoveStillRequest& request) {
  UserStillBoard& board = FindBoard(player, request.UserCharacterId);
  // The client names the still, not its slot, so the slot is searched for.
  const auto slot = std::ranges::find_if(stillBoardSlots, [&](auto& one) { return board.*one.still == request.UserStillId; });
  // Empty slots contain 0, so an id of 0 would match one of them and has to be refused separately.
  Require(request.UserStillId && slot != std::end(stillBoardSlots), AppResultCode::StillNotEquipmentError);
  Put(player, board, static_cast<int>(slot - stillBoardSlots), nullptr, request.Gold, AppResultCode::StillRemoveGoldError);
  return board;
}

}  // namespace

void RegisterStillHandlers(GameServer& server) {
  using namespace Server::Still;
  server.On(StillGetUserStillsPost, [](Player& player) {
    return GetUserStillsResponse{player.Holdings->UserStills, player.Holdings->UserStillBoards};
  });
  server.On(StillSaveStillLockedStatePost, Flip<SaveStillLockedStateResponse>(&UserStill::IsLocked));
  server.On(StillSaveStillFavoriteStatePost, Flip<SaveStillFavoriteStateResponse>(&UserStill::IsFavorite));
  server.On(StillSellStillPost, [](Player& player, const auto& request) {
    Sell(player, request);
    return RecoverActionPointResponse();
  });
  server.On(StillAddStillCountPost, [](Player& player, const auto& request) {
    const int count = GetInt("STILL_ADDITIONAL_COUNT"), price = GetInt("STILL_ADDITIONAL_PRICE");
    Require(request.AddValue == count && request.Crystal == price, AppResultCode::StillAddCountUseCrystal);
    int& added = player.User().AddStillCount;
    // The limit is a number of extensions, not of places. With 5 places per extension and at most
    // 10 extensions, 45 + 5 is still accepted and 50 + 5 is refused.
    Require(added + count <= count * GetInt("STILL_MAX_ADD_COUNT"), AppResultCode::StillMaxAddCount);
    player.PayCrystals(price, AppConst::HardCurrencyConsumedReasonIds::StillCountAdd);
    added += count;
    return RecoverActionPointResponse();
  });

  server.On(StillReinforceStillPost, [](Player& player, const auto& request) {
    return ReinforceStillResponse{.ReinforceUserStill = Train(player, request)};
  });
  server.On(StillDrawStillEffectPost, [](Player& player, const auto& request) {
    return DrawStillEffectResponse{.UserStill = Redraw(player, request.UserStillId)};
  });
  server.On(StillEquipStillPost, [](Player& player, const auto& request) {
    return EquipStillResponse{.UserStillBoard = Equip(player, request)};
  });
  server.On(StillRemoveStillPost, [](Player& player, const auto& request) {
    // Runs before the still is looked up, so the response shows it as no longer equipped.
    const UserStillBoard board = TakeOff(player, request);
    return RemoveStillResponse{.UserStillBoard = board, .UserStill = Find(player, request.UserStillId)};
  });
}
