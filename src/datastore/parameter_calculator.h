#pragma once
#include <map>

#include "datastore/character_data.h"
#include "datastore/still_data.h"
#include "masterdata/tables/battle.h"

// The battle parameters of characters and enemies.
namespace Velnor::Model::Character::ParameterCalculator {

// From level, rank and stills; and from what the player has besides: interiors, friendship, gallery bonuses.
struct Halves {
  ParameterMap Base, Passive;
};
struct LevelParameter {
  ParameterMap Parameters;
  int Agility;
};
using Boosts = std::map<AppConst::BaseParameters, double>;  // factors; 0, as none, boosts nothing

// Stores the parameters of the player's characters in them, and returns what they sum up to, boosted. One that can't be
// computed is logged and left out.
std::vector<std::pair<CharacterData*, ParameterMap>> CalcCharacterParameters(const std::vector<CharacterData*>& userCharacters,
                                                                             const Boosts& boosts = {});

// As if these stills, in their slots, were on the character's board; 0 is an empty slot.
Halves CalcEquipStillParameter(const CharacterData& baseCharacter, const std::vector<UserStillId>& userStillIds);

// Of a character as anybody may have it: from level and rank alone.
ParameterMap CalcCharacterParameter(MasterCharacterId characterId, int rarity, int level, int rank);
LevelParameter CalcLevelParameter(MasterCharacterId characterId, int characterGrowId, int rarity, int level);
LevelParameter CalcLevelParameter(const MasterData::EnemyT& enemy, int level);

// The set effect that the stills of a board form, in its slots; nullptr is an empty one. None: they form none.
std::optional<UserStillBoard> GetStillSetEffect(const std::vector<const Still::StillData*>& stills);
std::vector<UserStillId> GetUserStillIdsForStillSetEffect(const UserStillBoard& board);

}  // namespace Velnor::Model::Character::ParameterCalculator
