#pragma once
#include "common/constants/characters.h"
#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "masterdata/table.h"
#include "masterdata/tables/battle.h"
#include "net/records.h"

namespace Velnor::Model::Skill {

// A battle skill that one of the player's persons has learned.
struct BattleSkillData {
  UserSkillId Id;
  int UserId = 0, PersonId = 0, BattleSkillId = 0;
  std::string Name, Description, AssetName, IconName;
  AppConst::BattleSkillTypeIds BattleSkillType{};

  // Experience counts in total; the current values show the way through the present level.
  int Level = 0, MaxLevel = 0, Exp = 0;
  int NextLevelExp = 0, CurrentLevelExp = 0, CurrentLevelNextExp = 0;

  // At this level: seconds, and hundredths of a percent.
  int CoolTime = 0, Power = 0, EffectTime = 0;
  int EffectHp = 0, EffectAttack = 0, EffectDefense = 0, EffectCritical = 0, EffectGuard = 0, EffectAgility = 0;
  bool IsEffectFreeze = false;

  bool SetData(const UserSkill& record);  // false, and a line in the log, for an unknown skill or level
  bool Equals(const UserSkill& record) const;
  void AddExp(int exp);
  bool IsMaxLevel() const { return Level == MaxLevel; }

  // The description with this level's values.
  std::string GetValueDescription(bool isEffectColorChange) const;
  std::string GetValueDescription(const BattleSkillData& beforeData) const;  // what differs stands out
  std::string GetValueDescription() const { return GetValueDescription(*this); }

 private:
  void SetLevel(const MasterData::BattleSkillLevelT& row);
  std::string Describe(auto colored) const;
};

}  // namespace Velnor::Model::Skill

namespace Velnor {

namespace BattleSkillLevelsExtensions {
int GetLevel(int battleSkillId, int exp);
int GetNextLevelExp(int battleSkillId, int level);  // where the next level starts; 0 for an unknown one
int GetCurrentLevelExp(int battleSkillId, int level);
int GetMaxLevel(int battleSkillId);
const MasterData::BattleSkillLevelT& GetSkillLevelRecord(int battleSkillId, int level);
}  // namespace BattleSkillLevelsExtensions

namespace BattleSkillTypesExtensions {
const std::string& FindSkillImageName(int skillTypeId);
}

}  // namespace Velnor
