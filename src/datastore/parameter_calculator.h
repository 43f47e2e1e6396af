#pragma once
#include <map>

#include "datastore/character_data.h"
#include "datastore/still_data.h"
#include "masterdata/tables/battle.h"

// Calculates the battle parameters of characters and enemies.
namespace Velnor::Model::Character::ParameterCalculator {

// Base: from level, rank and stills. Passive: from interiors, friendship and gallery bonuses.
struct Halves {
  ParameterMap Base, Passive;
};
struct LevelParameter {
  ParameterMap Parameters;
  int Agility;
};
using Boosts = std::map<AppConst::BaseParameters, double>;  // factors; 0: no boost

// Recalculates the parameters of the player's characters, stores them there, and returns their totals including boosts. If one fails, it is
// logged and left out.
std::vector<std::pair<CharacterData*, ParameterMap>> CalcCharacterParameters(const std::vector<CharacterData*>& userCharacters,
                                                                             const Boosts& boosts = {});

// Preview of a character with these stills equipped. Id 0 is an empty slot.
Halves CalcEquipStillParameter(const CharacterData& baseCharacter, const std::vector<UserStillId>& userStillIds);

// Parameters of any character, from level and rank only.
ParameterMap CalcCharacterParameter(MasterCharacterId characterId, int rarity, int level, int rank);
LevelParameter CalcLevelParameter(MasterCharacterId characterId, int characterGrowId, int rarity, int level);
LevelParameter CalcLevelParameter(const MasterData::EnemyT& enemy, int level);

// Returns the highest set effect that these stills of a board form, with the stills that belong to it. nullptr is an empty slot.
std::optional<UserStillBoard> GetStillSetEffect(const std::vector<const Still::StillData*>& stills);
std::vector<UserStillId> GetUserStillIdsForStillSetEffect(const UserStillBoard& board);

}  // namespace Velnor::Model::Character::ParameterCalculator
