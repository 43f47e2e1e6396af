#pragma once
#include "common/constants/characters.h"
#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "masterdata/table.h"
#include "masterdata/tables/battle.h"
#include "net/records.h"

namespace Velnor::Model::Skill {

// Battle skill that one of the player's characters has learned.
struct BattleSkillData {
  UserSkillId Id;
  int UserId = 0, PersonId = 0, BattleSkillId = 0;
  std::string Name, Description, AssetName, IconName;
  AppConst::BattleSkillTypeIds BattleSkillType{};

  // Exp and NextLevelExp are totals; CurrentLevelExp and CurrentLevelNextExp count from the start of the level, for gauges.
  int Level = 0, MaxLevel = 0, Exp = 0;
  int NextLevelExp = 0, CurrentLevelExp = 0, CurrentLevelNextExp = 0;

  // Values at this level: times in seconds, all others in hundredths of a percent.
  int CoolTime = 0, Power = 0, EffectTime = 0;
  int EffectHp = 0, EffectAttack = 0, EffectDefense = 0, EffectCritical = 0, EffectGuard = 0, EffectAgility = 0;
  bool IsEffectFreeze = false;

  bool SetData(const UserSkill& record);  // if the skill or level is unknown: logs an error, returns false
  bool Equals(const UserSkill& record) const;
  void AddExp(int exp);
  bool IsMaxLevel() const { return Level == MaxLevel; }

  // Returns the description with the values of this level. isEffectColorChange: highlights them.
  std::string GetValueDescription(bool isEffectColorChange) const;
  std::string GetValueDescription(const BattleSkillData& beforeData) const;  // highlights values that differ
  std::string GetValueDescription() const { return GetValueDescription(*this); }

 private:
  void SetLevel(const MasterData::BattleSkillLevelT& row);
  // Replaces the placeholders in Description. addColor(text, valueOf) formats each value; valueOf(skill) returns that of another skill.
  std::string Describe(auto addColor) const;
};

}  // namespace Velnor::Model::Skill

namespace Velnor {

namespace BattleSkillLevelsExtensions {
int GetLevel(int battleSkillId, int exp);
int GetNextLevelExp(int battleSkillId, int level);  // total experience at which the next level starts; 0 for an unknown level
int GetCurrentLevelExp(int battleSkillId, int level);  // total experience at which this level starts
int GetMaxLevel(int battleSkillId);
const MasterData::BattleSkillLevelT& GetSkillLevelRecord(int battleSkillId, int level);
}  // namespace BattleSkillLevelsExtensions

namespace BattleSkillTypesExtensions {
const std::string& FindSkillImageName(int skillTypeId);
}

}  // namespace Velnor
