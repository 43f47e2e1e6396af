#pragma once
#include "datastore/parameter_calculator.h"

namespace Velnor::Model::Character {

// Battle power: one number for the strength of a character, from its parameters, skills and stills.
namespace BattlePowerCalculator {

// Updates the parameters and the battle power in each of these characters, and returns the sum of their battle power. With boosts, a
// character also counts the skills of the other variants of the same person in the list.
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
