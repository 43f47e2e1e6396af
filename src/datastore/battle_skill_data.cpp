/*
 * Combines a player's skill record with the master tables into data ready for display: the effects
 * at the current level, the experience gauge and a description with its numbers filled in.
 * SetData() starts from a server record and AddExp() from gained experience; both end in
 * SetLevel(), which copies the level's row and recalculates the gauge. The two
 * GetValueDescription() overloads share Describe() and differ only in how they color a number.
 */
#include "datastore/battle_skill_data.h"

#include "common/color_type.h"
#include "datastore/level_table.h"
#include "datastore/parameter_map.h"
#include "engine/base/format.h"

namespace Velnor {

using namespace MasterData;

namespace BattleSkillLevelsExtensions {

using Table = LevelTable<BattleSkillLevels, &BattleSkillLevelT::BattleSkillId>;

// Capped at the highest level in the table; throws through GetMaxLevel() if the skill has no
// levels.
int GetLevel(int battleSkillId, int exp) { return std::min(Table::LevelOf(battleSkillId, exp), GetMaxLevel(battleSkillId)); }
int GetNextLevelExp(int battleSkillId, int level) { return Table::NextLevelExp(battleSkillId, level); }
// A level starts where the one before it ends: if level 1 ends at 100, level 2 starts at 100. For
// level 1 this asks about level 0.
int GetCurrentLevelExp(int battleSkillId, int level) { return GetNextLevelExp(battleSkillId, level - 1); }

int GetMaxLevel(int battleSkillId) {
  // 0 stands for a skill without levels.
  if (const int level = Table::MaxLevel(battleSkillId)) return level;
  throw InvalidOperation("battle skill " + std::to_string(battleSkillId) + " has no levels");
}

const BattleSkillLevelT& GetSkillLevelRecord(int battleSkillId, int level) {
  // Throws on a missing row, whereas SetData() uses Table::Find() itself so that it can log the
  // problem and return false.
  if (const auto row = Table::Find(battleSkillId, level)) return *row;
  throw ArgumentError(Format("該当レコードが存在しない。battleSkillId:{0}, level:{1}", battleSkillId, level));
}

}  // namespace BattleSkillLevelsExtensions

const std::string& BattleSkillTypesExtensions::FindSkillImageName(int skillTypeId) {
  // Searches the Type column, not the table's key. The result refers to the row's own string
  // rather than a copy.
  if (const auto row = MasterDataManager::Get<BattleSkillTypes>().FindFirst(&BattleSkillTypeT::Type, skillTypeId)) return row->Image;
  throw ArgumentError(Format("BattleSkillTypesにSkillTypeId={0}は存在しません。", skillTypeId));
}

}  // namespace Velnor

namespace Velnor::Model::Skill {

using namespace BattleSkillLevelsExtensions;

bool BattleSkillData::SetData(const UserSkill& record) {
  // Both checks that return false come before the first assignment, so a rejected record leaves
  // the object unchanged.
  const auto master = MasterDataManager::Get<BattleSkills>().ListByKey(record.BattleSkillId);
  if (!master) {
    LogError("not found skillmaster id:" + std::to_string(record.BattleSkillId));
    return false;
  }
  // A record with level 0 is treated as level 1. Equals() must apply the same minimum, or such a
  // record would always seem changed.
  const int level = std::max(1, record.Level);
  const auto row = Table::Find(record.BattleSkillId, level);
  if (!row) {
    LogError("not found skilllevelmaster id:" + std::to_string(record.BattleSkillId) + ", level:" + std::to_string(level));
    return false;
  }
  const auto& type = *MasterDataManager::Get<BattleSkillTypes>().ListByKey(master->BattleSkillTypeId);

  Id = UserSkillId(record.Id);
  UserId = record.UserId;
  PersonId = record.PersonId;
  BattleSkillId = record.BattleSkillId;
  Exp = record.Exp;
  Name = master->Name;
  Description = master->Description;
  BattleSkillType = AppConst::BattleSkillTypeIds(master->BattleSkillTypeId);
  AssetName = master->AssetName;
  IconName = type.Image;
  MaxLevel = GetMaxLevel(BattleSkillId);
  // Comes last because it reads BattleSkillId and Exp, and asks IsMaxLevel().
  SetLevel(*row);
  return true;
}

bool BattleSkillData::Equals(const UserSkill& record) const {
  return Id.Value == record.Id && BattleSkillId == record.BattleSkillId && Level == std::max(1, record.Level) &&
         Exp == record.Exp;
}

void BattleSkillData::AddExp(int exp) {
  Exp = Add(Exp, exp);
  // The level is derived from the total, so one call can raise it by several levels. Only the
  // level is capped here, not Exp.
  SetLevel(GetSkillLevelRecord(BattleSkillId, GetLevel(BattleSkillId, Exp)));
}

void BattleSkillData::SetLevel(const BattleSkillLevelT& row) {
  Level = row.Level;
  CoolTime = row.CoolTime;
  Power = row.Power;
  EffectTime = row.EffectTime;
  EffectHp = row.EffectHp;
  EffectAttack = row.EffectAttack;
  EffectDefense = row.EffectDefense;
  EffectCritical = row.EffectCritical;
  EffectGuard = row.EffectGuard;
  EffectAgility = row.EffectAgility;
  IsEffectFreeze = row.IsEffectFreeze;

  // The maximum level has no next one: use the range of the level before it, so that the gauge is full.
  const int gaugeLevel = IsMaxLevel() ? Level - 1 : Level, start = GetCurrentLevelExp(BattleSkillId, gaugeLevel);
  // NextLevelExp is a total, CurrentLevelNextExp the width of the gauge. If level 1 ends at 100
  // and level 2 at 250, Exp 180 gives 80 of 150. With 3 as the maximum level, Exp 250 uses the
  // range of level 2 and gives 150 of 150.
  NextLevelExp = GetNextLevelExp(BattleSkillId, gaugeLevel);
  CurrentLevelExp = Subtract(Exp, start);
  CurrentLevelNextExp = NextLevelExp - start;
}

// addColor gets each number as text, plus the function that calculated it, so that it can work out
// the same number for another skill.
std::string BattleSkillData::Describe(auto addColor) const {
  static constexpr struct {
    const char* placeholder;
    int BattleSkillData::*value;
    bool isRate;
  } columns[] = {
      {"{cool_time}", &BattleSkillData::CoolTime, false},          {"{power}", &BattleSkillData::Power, true},
      {"{effect_time}", &BattleSkillData::EffectTime, false},      {"{effect_hp}", &BattleSkillData::EffectHp, true},
      {"{effect_attack}", &BattleSkillData::EffectAttack, true},   {"{effect_defense}", &BattleSkillData::EffectDefense, true},
      {"{effect_critical}", &BattleSkillData::EffectCritical, true}, {"{effect_guard}", &BattleSkillData::EffectGuard, true},
      {"{effect_agility}", &BattleSkillData::EffectAgility, true},
  };
  std::string text = Description;
  for (auto& column : columns) {
    const auto valueOf = [&](const BattleSkillData& skill) {
      // Rates are stored in hundredths and rounded down for display: 1250 becomes 12. Times and
      // other plain columns are shown as they are.
      return column.isRate ? FloorToInt(static_cast<float>(skill.*column.value) / 100) : skill.*column.value;
    };
    text = ReplaceAll(text, column.placeholder, addColor(std::to_string(valueOf(*this)), valueOf));
  }
  return text;
}

std::string BattleSkillData::GetValueDescription(bool isEffectColorChange) const {
  return Describe([=](const std::string& value, auto) {
    return isEffectColorChange ? AddColorTag(value, ColorType::Increase) : value;
  });
}

std::string BattleSkillData::GetValueDescription(const BattleSkillData& beforeData) const {
  return Describe([&](const std::string& value, auto valueOf) {
    // Compares the numbers as displayed: rates of 1250 and 1290 both show 12 and so count as
    // unchanged.
    return AddColorTag(value, valueOf(*this) == valueOf(beforeData) ? ColorType::Positive : ColorType::Increase);
  });
}

}  // namespace Velnor::Model::Skill
