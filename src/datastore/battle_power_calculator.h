#pragma once
#include "datastore/parameter_calculator.h"

namespace Velnor::Model::Character {

// One number that says how strong a character is: its parameters, its skills and its stills.
namespace BattlePowerCalculator {

// Computes the parameters and the battle power of the player's characters anew and stores them there; returns the sum of the
// latter. With boosts the skills of a person count for each of its characters.
int Calc(const std::vector<CharacterData*>& userCharacters, const ParameterCalculator::Boosts& boosts = {});
inline void Calc(CharacterData& userCharacter) { Calc({&userCharacter}); }

// For a character that nobody owns.
inline int CalcBaseParameterBattlePower(const ParameterMap& baseParameter) { return baseParameter.Sum(); }

}  // namespace BattlePowerCalculator

// The more members of a deck share a team, the stronger is their finisher, in percent.
namespace TriveFinishPowerCalculator {
int Calculate(const std::vector<CharacterData*>& readOnlyMembers);  // nullptr is an empty slot
}

}  // namespace Velnor::Model::Character
