#pragma once
#include <array>
#include <map>
#include <optional>

#include "battle/rules/buffs.h"
#include "common/typed_id.h"

namespace MasterData {
struct EnemyT;
}
namespace Velnor::Model::Character {
struct CharacterData;
}

namespace Velnor::Battle {

struct StillEffectParameter {
  BuffEffectCondition Condition;
  std::vector<BuffEffectParameter> Effects;
};

// Values with which a fighter enters the battle, from player data or master data.
struct CharacterParameter {
  MasterCharacterId ID;                     // 0 for enemies
  Velnor::UserCharacterId UserCharacterId;  // 0 for enemies
  MasterConst::EnemyAiType AIType = MasterConst::EnemyAiType::Normal;
  int HP = 0, Attack = 0, Defense = 0;
  int Critical = 0, Guard = 0;  // percent
  int Agility = 0;              // running speed, units per second
  float AttackWaitTime = 0;     // seconds between two attacks; negative: never attacks
  float ChangeWaitTime = 0;     // seconds in reserve before it can return
  MasterConst::Attribute Attribute = MasterConst::Attribute::None;
  int TeamId = 0;
  std::string IconName, AvatarName, PersonName, MotionListName;
  int SearchRadius = 5, SearchFront = 10;  // distances at which it notices opponents: in all directions, and straight ahead
  std::array<std::optional<BattleSkillParameter>, 3> BattleSkills;  // special skill first; nullopt: locked or empty slot
  std::array<std::string, 3> BattleSkillIconNames;
  std::map<GuardType, bool> IsGuards;  // kinds of normal attacks that it always blocks
  std::vector<StillEffectParameter> StillEffects;

  static CharacterParameter Parse(const Model::Character::CharacterData& character);
  static CharacterParameter Parse(const MasterData::EnemyT& enemy, int level, bool isHardMode);
  static CharacterParameter CreateDummy(MasterCharacterId character, int level, int skillLevel);
  static CharacterParameter CreateDummy(const std::vector<std::string>& skillAssets = {});  // without master data, for tests and samples
};

}  // namespace Velnor::Battle
