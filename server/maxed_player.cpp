/*
 * Raises a player to extreme values: experience, currencies, possessions, characters and cleared
 * quests. The characters are granted before the loop that raises them, since it runs over those
 * the player holds.
 */
#include "common/game_constants.h"
#include "datastore/character_masters.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/stills.h"
#include "player.h"

using namespace Server::Const;
using Orsik::MasterDataManager::Get;

// Makes all names and numbers as long as possible, for testing whether they fit on the screens.
void Player::MaxOut() {
  // Ten digits, and still within a 32-bit int, which ends at 2,147,483,647. Three times this
  // amount would not fit.
  constexpr int most = 1'000'000'000;
  AddExp(most);
  User().Nickname = "ミツルギシオリノスケ";
  User().VipLevel = 10;
  User().TotalPaymentCrystal = 999'999;
  for (const auto money : {AppConst::CurrencyId::Gold, AppConst::CurrencyId::FreeCrystal, AppConst::CurrencyId::PvpPoint})
    Grant(AppConst::Category::Currency, money, most);
  for (auto& row : Get<MasterData::Items>()) Grant(AppConst::Category::Item, row.Id, most);
  for (auto& row : Get<MasterData::Interiors>()) Grant(AppConst::Category::Interior, row.Id, most);
  for (auto& row : Get<MasterData::Stills>()) Grant(AppConst::Category::Still, row.Id, 1);
  for (auto& row : Get<MasterData::Characters>()) Grant(AppConst::Category::Character, row.Id, 1);
  // `::AddExp` below is the free function for one character. Without the colons, the name would
  // mean the player's own AddExp().
  for (auto& one : Holdings->UserCharacters) {
    one.Rarity = 6;
    // The maximum depends on the rarity, so Rarity has to be set first.
    one.LimitBreak = Velnor::CharacterLevelsExtensions::GetMaxLimitBreakNum(one.Rarity);
    one.Rank = Velnor::Constants::GetInt("CHARACTER_MAX_RANK");
    ::AddExp(one, most);
    OpenSkills(one);
    UpdateLimitBreakRate(one);
  }
  for (auto& row : Get<MasterData::QuestEpisodes>()) CompleteQuest(row.Id);
}
