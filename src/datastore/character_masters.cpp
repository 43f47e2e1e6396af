/*
 * Answers questions about characters from the master tables: level limits and experience by
 * rarity, costs, parameters, and how persons, variants and skills relate. Row lookups return an
 * empty row if nothing matches, so callers must test it before reading, while the gold lookups
 * return 0. Nothing is cached here, and the limit break price also depends on the player's current
 * VIP effects.
 */
#include "datastore/character_masters.h"

#include "common/game_constants.h"
#include "datastore/level_table.h"
#include "datastore/vip_effect_data_store.h"
#include "engine/base/format.h"

namespace Velnor {

using namespace MasterData;
using namespace Server::Const;

namespace CharacterLevelsExtensions {

using Table = LevelTable<CharacterLevels, &CharacterLevelT::Rarity>;

int GetLevel(int rarity, int exp) { return Table::LevelOf(rarity, exp); }
int GetNextLevelExp(int rarity, int level) { return Table::NextLevelExp(rarity, level); }
// A level starts where the one before it ends: if level 4 has 500 as its next total, level 5
// starts at 500. Level 1 asks for level 0, which is unknown and gives 0.
int GetCurrentLevelExp(int rarity, int level) { return GetNextLevelExp(rarity, level - 1); }
int GetMaxLevel(int rarity, int limitBreakNum) {
  return Table::MaxLevel(rarity, [=](auto& row) { return row.LimitBreak == limitBreakNum; });
}

int GetMaxLimitBreakNum(int rarity) {
  // Other rarities can't break their limit. For the highest one, the largest LimitBreak among its
  // level rows counts: rows with 0 to 4 give 4.
  if (rarity != Constants::GetInt("CHARACTER_MAX_RARITY")) return 0;
  int count = 0;
  for (auto* row : MasterDataManager::Get<CharacterLevels>().FindAll(&CharacterLevelT::Rarity, rarity))
    count = std::max(count, row->LimitBreak);
  return count;
}

}  // namespace CharacterLevelsExtensions

// A result of 0 can also mean that no row matches both values.
int CharacterLimitBreaksExtensions::FindSpendGold(int rarity, int limitBreakNum) {
  for (auto& row : MasterDataManager::Get<CharacterLimitBreaks>())
    if (row.Rarity == rarity && row.LimitBreak == limitBreakNum)
      return Model::AtRate(*Model::GetDataStore<Model::VipEffectDataStore>().CharacterLimitBreakCostRate, row.Gold);
  return 0;
}

Row<CharacterParameters> CharacterParametersExtensions::GetParameter(int characterId, int rarity) {
  for (auto& row : MasterDataManager::Get<CharacterParameters>())
    if (row.CharacterId == characterId && row.Rarity == rarity) return &row;
  return {};
}

Row<CharacterRanks> CharacterRanksExtensions::GetRecordFromRank(int rank) {
  return MasterDataManager::Get<CharacterRanks>().FindFirst(&CharacterRankT::Rank, rank);
}

int CharacterSellsExtensions::GetGoldFromRarity(int rarity) {
  const auto row = MasterDataManager::Get<CharacterSells>().FindFirst(&CharacterSellT::Rarity, rarity);
  return row ? row->Gold : 0;
}

std::vector<int> CharactersExtensions::GetCharacterIdsFromPersonId(int personId) {
  std::vector<int> ids;
  for (auto* row : MasterDataManager::Get<Characters>().FindAll(&CharacterT::PersonId, personId)) ids.push_back(row->Id);
  return ids;
}

std::vector<int> CharactersExtensions::GetUsableSkillIdFromPersonId(int personId) {
  std::vector<int> ids;
  for (auto* row : MasterDataManager::Get<Characters>().FindAll(&CharacterT::PersonId, personId))
    for (int id : {row->BattleSpSkillId, row->BattleSkillId1, row->BattleSkillId2, row->BattleSkillId3})
      if (id != 0 && !std::ranges::count(ids, id)) ids.push_back(id);
  return ids;
}

std::vector<int> CharactersExtensions::GetSelectableCharacterIds(int battleSkillId) {
  std::vector<int> ids;
  for (auto& row : MasterDataManager::Get<Characters>()) {
    const std::pair<int, int> slots[] = {{row.BattleSpSkillId, row.BattleSpSkillUnlockRarity},
                                         {row.BattleSkillId1, row.BattleSkillUnlockRarity1},
                                         {row.BattleSkillId2, row.BattleSkillUnlockRarity2},
                                         {row.BattleSkillId3, row.BattleSkillUnlockRarity3}};
    // A variant of initial rarity 3 qualifies if the slot unlocks at 3, but not at 4. It is added
    // once even if several slots hold the skill.
    if (std::ranges::any_of(slots, [&](auto& slot) { return slot.first == battleSkillId && slot.second <= row.InitialRarity; }))
      ids.push_back(row.Id);
  }
  return ids;
}

Row<FriendlyLevels> FriendlyLevelsExtensions::GetByLevel(int level) {
  return MasterDataManager::Get<FriendlyLevels>().FindFirst(&FriendlyLevelT::Level, level);
}

AppConst::TeamFilter TeamsExtensions::ToTeamFilterId(int teamId) {
  if (const auto team = MasterDataManager::Get<Teams>().ListByKey(teamId)) return AppConst::TeamFilter(team->TeamFilterId);
  // An unknown team is only logged, so that its characters still fall under some filter.
  LogError(Format("teamId[{0}] は Teams マスタにありませんでした。 AppConst.TeamFilter.Others をフィルタとして返します。", teamId));
  return AppConst::TeamFilter::Others;
}

}  // namespace Velnor
