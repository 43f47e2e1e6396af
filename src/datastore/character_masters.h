#pragma once
#include "common/constants/characters.h"
#include "masterdata/table.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"

// What the rules for characters ask of the master tables.
namespace Velnor {

namespace CharacterLevelsExtensions {
int GetLevel(int rarity, int exp);  // it may be above what the limit breaks allow
int GetNextLevelExp(int rarity, int level);  // where the next level starts; 0 for an unknown one
int GetCurrentLevelExp(int rarity, int level);
int GetMaxLevel(int rarity, int limitBreakNum);
int GetMaxLimitBreakNum(int rarity);  // only the highest rarity has any
}  // namespace CharacterLevelsExtensions

namespace CharacterLimitBreaksExtensions {
int FindSpendGold(int rarity, int limitBreakNum);  // at the player's VIP rate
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
std::vector<int> GetUsableSkillIdFromPersonId(int personId);  // of all the person's cards, each once
std::vector<int> GetSelectableCharacterIds(int battleSkillId);  // the cards that know it from the beginning, and can teach it
}  // namespace CharactersExtensions

namespace FriendlyLevelsExtensions {
MasterData::Row<MasterData::FriendlyLevels> GetByLevel(int level);
}

namespace TeamsExtensions {
Server::Const::AppConst::TeamFilter ToTeamFilterId(int teamId);
}  // namespace TeamsExtensions

}  // namespace Velnor
