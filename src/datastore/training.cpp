/*
 * Calculates what training materials yield, what is missing for the maximum level and what the
 * training costs, using only arguments, master tables and constants. The gold functions take the
 * gained and the needed experience and charge for the smaller of the two.
 */
#include "datastore/training.h"

#include <algorithm>

#include "common/game_constants.h"
#include "datastore/battle_skill_data.h"
#include "datastore/character_masters.h"
#include "datastore/still_data.h"
#include "engine/base/math.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/items.h"

namespace Velnor {

float Training::ExpOfItem(int itemId, MasterConst::Attribute target) {
  const auto item = Orsik::MasterDataManager::Get<MasterData::Items>().ListByKey(itemId);
  const float rate = item->Attribute == static_cast<int>(target) ? Constants::GetFloat("CHARACTER_REINFORCE_ITEM_EXP_RATE") : 1;
  return rate * static_cast<float>(item->Value);
}

int Training::ExpOfCharacter(int rarity) {
  const auto row =
      Orsik::MasterDataManager::Get<MasterData::CharacterReinforceExps>().FindFirst(&MasterData::CharacterReinforceExpT::Rarity, rarity);
  return row ? row->Exp : 0;
}

int Training::GetNeedExpLevelMax(int rarity, int limitBreakNum, int exp) {
  using namespace CharacterLevelsExtensions;
  // Measures up to the total at which the maximum level starts. If that is 5000 and exp is 5200,
  // the result is -200.
  return GetCurrentLevelExp(rarity, GetMaxLevel(rarity, limitBreakNum)) - exp;
}

static int GoldAt(const char* rate, int gained, int needed, float costRate) {
  const float paid = Constants::GetFloat(rate) * static_cast<float>(std::min(gained, needed));
  // Rounded down once, after both rates. With a rate of 1.5, 500 gained, 300 needed and costRate
  // 0.5, 1.5 * 300 * 0.5 costs 225. The lower bound turns a negative `needed` into a cost of 0.
  return std::max(0, Engine::FloorToInt(paid * costRate));
}
int Training::GetGold(int gained, int needed, float costRate) {
  return GoldAt("CHARACTER_REINFORCE_GOLD_RATE", gained, needed, costRate);
}
int Training::GetSkillGold(int gained, int needed, float costRate) {
  return GoldAt("SKILL_REINFORCE_GOLD_RATE", gained, needed, costRate);
}

int Training::GetNeedSkillExpLevelMax(int battleSkillId, int exp) {
  using namespace BattleSkillLevelsExtensions;
  return GetCurrentLevelExp(battleSkillId, GetMaxLevel(battleSkillId)) - exp;
}

int Training::ExpOfStill(int stillId, int targetStillId) {
  const auto still = Orsik::MasterDataManager::Get<MasterData::Stills>().ListByKey(stillId);
  const auto common = Orsik::MasterDataManager::Get<MasterData::StillCommons>().FindFirst(&MasterData::StillCommonT::Rarity, still->Rarity);
  if (!common) return 0;
  // Rarity selects the row, IsGacha the column. A base of 100 and a constant of 2 give 200 if both
  // ids match, otherwise 100.
  return (still->IsGacha ? common->ExpGacha : common->Exp) * (stillId == targetStillId ? Constants::GetInt("STILL_SAME_MATERIAL_EXP") : 1);
}

int Training::GetNeedStillExpLevelMax(int rarity, int exp) {
  using namespace StillLevelsExtensions;
  return GetCurrentLevelExp(rarity, GetStillMaxLevel(rarity)) - exp;
}

int Training::GetStillGold(int gained, int needed, float costRate) {
  // This rate is an integer, unlike those in GoldAt, so fractions arise only from costRate: 7 * 25
  // = 175, times 0.5 is 87.5 and costs 87.
  const int paid = Constants::GetInt("STILL_REINFORCE_GOLD_RATE") * std::min(gained, needed);
  return std::max(0, Engine::FloorToInt(static_cast<float>(paid) * costRate));
}

}  // namespace Velnor
