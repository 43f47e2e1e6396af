/*
 * Answers what the shared unit screens ask about characters: texts, sale rules, prices and the
 * size of the list. It keeps no state of its own; limits come from constants, and the player's
 * numbers from the user data store.
 */
#include "character/character_unit.h"

#include "character/character_detail_window.h"
#include "common/game_constants.h"
#include "datastore/character_masters.h"
#include "datastore/user_data_store.h"
#include "dialog/questions.h"

namespace Velnor {

const UnitListWords CharacterUnit::listWords{
    .lock = "CHARACTER_MULTI_LOCKED_INFORMATION_MESSAGE",
    .favorite = "CHARACTER_MULTI_FAVORITE_INFORMATION_MESSAGE",
    .sell = "CHARACTER_MULTI_SELL_INFORMATION_MESSAGE",
    .lockRuns = "CHARACTER_SELECT_LIST_MULTI_LOCK_ERROR",
    .favoriteRuns = "CHARACTER_SELECT_LIST_MULTI_FAVORITE_ERROR",
    .count = "CHARACTER_SELL_SELECT_COUNT_FORMAT",
    .noneSelected = "CHARACTER_SELL_MATERIAL_ERROR",
};

Task<> CharacterUnit::Look(UserCharacterId id) { return CharacterDetailWindowPresenter::ShowWindow(id); }

// One condition is enough. If the constant were 4, a character of rarity 3 without experience or
// rank would pass unasked, but a single point of experience would bring up the question.
bool CharacterUnit::NeedsConfirmation(const Data& one) {
  return one.Rarity >= Constants::GetInt("CHARACTER_CONFIRM_RARITY") || one.Exp > 0 || one.Rank > 0;
}
int CharacterUnit::SellPrice(const Data& one) { return CharacterSellsExtensions::GetGoldFromRarity(one.Rarity); }
Task<bool> CharacterUnit::ConfirmSale() { return ConsumptionConfirmDialog::ShowCharacterSellConfirmDialog(); }

// The count is read at the moment of the call, so ask again after an expansion. CountMax() returns
// the observable itself, which callers can follow.
Expansion CharacterUnit::NextExpansion() {
  return {Constants::GetInt("CHARACTER_ADD_PRICE"), Constants::GetInt("CHARACTER_ADD_COUNT"),
          *Model::GetDataStore<Model::UserDataStore>().AddCharacterCount, Constants::GetInt("CHARACTER_MAX_ADD_COUNT")};
}
const Observable<int>& CharacterUnit::CountMax() {
  return Model::GetDataStore<Model::UserDataStore>().CharacterCountMax;
}

}  // namespace Velnor
