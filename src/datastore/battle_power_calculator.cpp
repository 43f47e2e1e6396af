/*
 * Calculates the battle power of characters and the power of a deck's finisher from master data.
 * Calc() reads the rate tables once, obtains the parameters from ParameterCalculator, and writes
 * two parts into each character: a base from the parameters and a correction from skills and
 * stills. The finisher's power depends only on how the members spread over teams.
 */
#include "datastore/battle_power_calculator.h"

#include "common/game_constants.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/still_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"

namespace Velnor::Model::Character {

namespace {

using namespace MasterData;

// Reads one column of a table into a map, with the Type of each row as its key.
template <class List>
std::map<int, int> ByType(auto column) {
  std::map<int, int> values;
  // emplace keeps the first row if a Type occurs twice.
  for (auto& row : MasterDataManager::Get<List>()) values.emplace(row.Type, row.*column);
  return values;
}

int CalcParameterBattlePower(const ParameterMap& parameters, const std::map<int, int>& rates) {
  int power = 0;
  for (auto p : BaseParameters) {
    const float product = static_cast<float>(rates.at(p)) * static_cast<float>(parameters[p]);
    // Rounded down per parameter, not once at the end: rate 1500 and value 333 give 499.5, so 499,
    // and two such parameters add 998, not 999. A parameter without a rate makes at() throw.
    power = Add(power, FloorToInt(product * 0.001));
  }
  return power;
}

int CalcSkillBattlePower(const std::vector<UserSkillId>& ids, const std::map<int, int>& addPower) {
  int power = 0;
  auto& skills = GetDataStore<Skill::BattleSkillDataStore>();
  // Adds the type's power times the level, so 50 at level 4 gives 200. Ids that the store doesn't
  // know are skipped.
  for (auto id : ids)
    if (const auto skill = skills.Get(id)) power = Add(power, Multiply(addPower.at(skill->BattleSkillType), skill->Level));
  return power;
}

int CalcStillBattlePower(const CharacterData& character) {
  int power = 0;
  auto& stills = GetDataStore<Still::StillDataStore>();
  // Without a board the result is 0. Otherwise each still that is found adds power times level
  // times rarity, e.g. 10 * 5 * 3 = 150.
  if (const auto* board = GetDataStore<Still::StillBoardDataStore>().Dict.Find(character.Id))
    for (auto id : Still::GetUserStillIds(*board))
      if (const auto still = stills.Get(id))
        power = Add(power, Multiply(Multiply(still->Record->AddBattlePower, still->Level), still->Rarity()));
  return power;
}

}  // namespace

int BattlePowerCalculator::Calc(const std::vector<CharacterData*>& userCharacters, const ParameterCalculator::Boosts& boosts) {
  const auto rates = ByType<CharacterBattlePowerRates>(&CharacterBattlePowerRateT::ParameterRate);
  const auto addPower = ByType<BattleSkillTypes>(&BattleSkillTypeT::AddBattlePower);

  std::map<int, std::vector<UserSkillId>> skillsByPerson;  // of all variants of the person; used only with boosts
  // Each id is listed once per person: variants with skills {1, 2} and {2, 3} share {1, 2, 3}, and
  // each of them then counts all three.
  if (!boosts.empty()) {
    for (auto* character : userCharacters)
      for (auto id : character->UserBattleSkillIds)
        if (auto& ids = skillsByPerson[character->PersonId]; !std::ranges::count(ids, id)) ids.push_back(id);
  }

  int sum = 0;
  for (auto& [character, parameters] : ParameterCalculator::CalcCharacterParameters(userCharacters, boosts)) {
    const auto& equipped = character->UserBattleSkillIds;
    const auto skillIds = boosts.empty() ? std::vector(equipped.begin(), equipped.end()) : skillsByPerson.at(character->PersonId);
    character->BattlePowerBase = CalcParameterBattlePower(parameters, rates);
    character->BattlePowerCorrection = Add(CalcSkillBattlePower(skillIds, addPower), CalcStillBattlePower(*character));
    sum = Add(sum, character->BattlePower());
  }
  return sum;
}

int TriveFinishPowerCalculator::Calculate(const std::vector<CharacterData*>& readOnlyMembers) {
  std::map<int, int> sizes;  // number of members by team
  for (auto* member : readOnlyMembers)
    if (member) ++sizes[member->TeamId];
  int largest = 0, pairs = 0;  // size of the largest team; teams with at least two members
  for (auto [teamId, size] : sizes) {
    largest = std::max(largest, size);
    pairs += size > 1;
  }
  // Tested from the largest group down. Teams of 3 and 2 count as three cards, as the pair tests
  // come later; 2, 2 and 1 make two pairs; an empty deck gets the default.
  return Constants::GetInt(largest > 3    ? "TRIVE_FINISH_FOUR_CARDS_POWER"
                           : largest == 3 ? "TRIVE_FINISH_THREE_CARDS_POWER"
                           : pairs > 1    ? "TRIVE_FINISH_TWO_PAIR_POWER"
                           : pairs == 1   ? "TRIVE_FINISH_ONE_PAIR_POWER"
                                          : "TRIVE_FINISH_DEFAULT_POWER");
}

}  // namespace Velnor::Model::Character
