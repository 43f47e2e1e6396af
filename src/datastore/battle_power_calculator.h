#pragma once
#include "datastore/parameter_calculator.h"

namespace Velnor::Model::Character {

// Battle power: one number for the strength of a character, from its parameters, skills and stills.
namespace BattlePowerCalculator {

// Recalculates the parameters and the battle power of the player's characters, stores them there, and returns their total battle power.
// With boosts, the skills of all variants of a person count for each of them.
int Calc(const std::vector<CharacterData*>& userCharacters, const ParameterCalculator::Boosts& boosts = {});
inline void Calc(CharacterData& userCharacter) { Calc({&userCharacter}); }

// For characters that the player doesn't own.
inline int CalcBaseParameterBattlePower(const ParameterMap& baseParameter) { return baseParameter.Sum(); }

}  // namespace BattlePowerCalculator

// Power of a deck's finisher, in percent. It depends on how many members are from the same team.
namespace TriveFinishPowerCalculator {
int Calculate(const std::vector<CharacterData*>& readOnlyMembers);  // nullptr: empty slot
}

}  // namespace Velnor::Model::Character
