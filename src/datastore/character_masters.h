#pragma once
#include "common/constants/characters.h"
#include "masterdata/table.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"

// Lookups in the master tables of characters.
namespace Velnor {

namespace CharacterLevelsExtensions {
int GetLevel(int rarity, int exp);  // may exceed GetMaxLevel()
int GetNextLevelExp(int rarity, int level);  // total experience at which the next level starts; 0 for an unknown level
int GetCurrentLevelExp(int rarity, int level);  // total experience at which this level starts
int GetMaxLevel(int rarity, int limitBreakNum);
int GetMaxLimitBreakNum(int rarity);  // 0 except for the highest rarity
}  // namespace CharacterLevelsExtensions

namespace CharacterLimitBreaksExtensions {
int FindSpendGold(int rarity, int limitBreakNum);  // including the player's VIP discount
}

namespace CharacterParametersExtensions {
MasterData::Row<MasterData::CharacterParameters> GetParameter(int characterId, int rarity);
}

namespace CharacterRanksExtensions {
MasterData::Row<MasterData::CharacterRanks> GetRecordFromRank(int rank);
}

namespace CharacterSellsExtensions {
int GetGoldFromRarity(int rarity);
}

namespace CharactersExtensions {
std::vector<int> GetCharacterIdsFromPersonId(int personId);
std::vector<int> GetUsableSkillIdFromPersonId(int personId);  // skills of all variants of a person, without duplicates
// Character variants whose initial rarity unlocks this skill. The player can use them as material to train it.
std::vector<int> GetSelectableCharacterIds(int battleSkillId);
}  // namespace CharactersExtensions

namespace FriendlyLevelsExtensions {
MasterData::Row<MasterData::FriendlyLevels> GetByLevel(int level);
}

namespace TeamsExtensions {
Server::Const::AppConst::TeamFilter ToTeamFilterId(int teamId);
}  // namespace TeamsExtensions

}  // namespace Velnor
