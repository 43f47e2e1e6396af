/*
 * Gives the shared unit screens their answers for stills: why one can't be selected, which texts
 * to show, what it sells for, when to ask first and how far the inventory can grow. Equipment,
 * constants and user data are looked up at the time of the call, so the results follow the current
 * state.
 */
#include "still/still_unit.h"

#include "common/game_constants.h"
#include "datastore/character_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/questions.h"
#include "still/still_detail_window.h"

namespace Velnor {

using Model::GetDataStore;
using Still = const StillData&;

// Each check joins a test with the keys of its icon text and message. The equip test asks the
// board store, while the others read the still itself. The lock check has no message but a dialog
// for unlocking. Effect drawing needs both conditions, so a still that isn't from gacha is refused
// even if CanRedraw is true.
const IStillSelectableCheck StillSelectableCheckFavorite{[](Still s) { return s.IsFavorite; }, "STILL_ICON_UNSELECTABLE_TEXT_FAVORITE",
                                                         "STILL_ICON_ERROR_FAVORITE"},
    StillSelectableCheckEquip{[](Still s) { return GetDataStore<Model::Still::StillBoardDataStore>().IsEquip(s.Id); },
                              "STILL_ICON_UNSELECTABLE_TEXT_EQUIP", "STILL_ICON_ERROR_EQUIP"},
    StillSelectableCheckLock{[](Still s) { return s.IsLocked; }, "STILL_ICON_UNSELECTABLE_TEXT_LOCKED", nullptr, false,
                             UnlockStillDialog::ShowDialog},
    StillSelectableCheckLevelMax{[](Still s) { return s.Level >= s.MaxLevel; }, "STILL_SELECT_LIST_UNSELECTABLE_MAX",
                                 "STILL_SELECT_TRANSITION_ERR_LEVEL_MAX"},
    StillSelectableCheckDrawEffect{[](Still s) { return !s.CanRedraw() || !s.IsGacha; }, "STILL_DRAW_EFFECT_NOT_DRAW",
                                   "STILL_DRAW_EFFECT_NOT_DRAW_MESSAGE"};

const UnitListWords StillUnit::listWords{
    .lock = "STILL_LOCK_SELECT_INFORMATION_MESSAGE",
    .favorite = "STILL_FAVORITE_SELECT_INFORMATION_MESSAGE",
    .sell = "STILL_SELL_SELECT_INFORMATION_MESSAGE",
    .lockRuns = "STILL_CURRENTLY_MULTI_LOCK_ERROR",
    .favoriteRuns = "STILL_CURRENTLY_MULTI_FAVORITE_ERROR",
    .count = "STILL_SELL_SELECT_COUNT_FORMAT",
    .noneSelected = "STILL_SELL_ERROR_LACK_MATERIAL",
};

Task<> StillUnit::Look(UserStillId id) { return StillDetailWindowPresenter::OpenWindow({id}); }

// Either condition is enough, and the limit itself counts: with a limit of 4, a still of rarity 4
// asks, and so does one of rarity 3 with a single point of Exp.
bool StillUnit::NeedsConfirmation(const Data& still) {
  return still.Rarity() >= Constants::GetInt("STILL_CONFIRM_RARITY") || still.Exp > 0;
}
int StillUnit::SellPrice(const Data& still) { return StillCommonsExtensions::GetStillSellPrice(still.Rarity(), still.IsGacha); }
std::shared_ptr<const Model::Character::CharacterData> StillUnit::FindEquipCharacter(const Data& still) {
  // The board store gives the character's id and the character store its data; the null for an
  // unequipped still comes out of the second lookup.
  const auto character = GetDataStore<Model::Still::StillBoardDataStore>().GetEquipUserCharacterId(still.Id);
  return GetDataStore<Model::Character::CharacterDataStore>().Get(character);
}
Task<bool> StillUnit::ConfirmSale() { return ConsumptionConfirmDialog::ShowStillSellConfirmDialog(); }

Expansion StillUnit::NextExpansion() {
  // The last value is a product: an additional count of 5 and a maximum of 10 give 50.
  const int count = Constants::GetInt("STILL_ADDITIONAL_COUNT");
  return {Constants::GetInt("STILL_ADDITIONAL_PRICE"), count, *GetDataStore<Model::UserDataStore>().AddStillCount,
          count * Constants::GetInt("STILL_MAX_ADD_COUNT")};
}
const Observable<int>& StillUnit::CountMax() { return GetDataStore<Model::UserDataStore>().StillCountMax; }

}  // namespace Velnor
