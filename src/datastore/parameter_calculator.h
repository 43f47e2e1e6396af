#pragma once
#include <map>

#include "datastore/character_data.h"
#include "datastore/still_data.h"
#include "masterdata/tables/battle.h"

// Calculates the battle parameters of characters and enemies.
namespace Velnor::Model::Character::ParameterCalculator {

// Base: from level, rank and stills. Passive: from interiors, friendship and gallery bonuses.
struct BaseAndPassive {
  ParameterMap Base, Passive;
};
struct LevelParameter {
  ParameterMap Parameters;
  int Agility;
};
using Boosts = std::map<AppConst::BaseParameters, double>;  // factors; 0: no boost

// Updates the parameters in each of these characters, and returns the totals including boosts. If a calculation fails, the error is logged
// and the character is missing in the result.
std::vector<std::pair<CharacterData*, ParameterMap>> CalcCharacterParameters(const std::vector<CharacterData*>& userCharacters,
                                                                             const Boosts& boosts = {});

// Returns the parameters that a character would have with these stills equipped. Id 0 is an empty slot.
BaseAndPassive CalcEquipStillParameter(const CharacterData& baseCharacter, const std::vector<UserStillId>& userStillIds);

// Parameters from level and rank only, also for characters that the player doesn't own.
ParameterMap CalcCharacterParameter(MasterCharacterId characterId, int rarity, int level, int rank);
LevelParameter CalcLevelParameter(MasterCharacterId characterId, int characterGrowId, int rarity, int level);
LevelParameter CalcLevelParameter(const MasterData::EnemyT& enemy, int level);

// Returns the highest set effect that these stills of a board form, with the stills that belong to it. nullptr is an empty slot.
std::optional<UserStillBoard> GetStillSetEffect(const std::vector<const Still::StillData*>& stills);
std::vector<UserStillId> GetUserStillIdsForStillSetEffect(const UserStillBoard& board);

}  // namespace Velnor::Model::Character::ParameterCalculator
