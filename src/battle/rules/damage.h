#pragma once
#include "battle/rules/character_parameter.h"

namespace Velnor::Battle {

class BattleHitRangeData;
struct ActionTimeline;

// The attack that a fighter is making.
struct AttackData {
  int Power = 0;
  float DamageRate = 0;  // percent
  bool IsCombination = false;
  Battle::AttackType AttackType{};
  std::string Name;  // of the skill
  std::shared_ptr<const ActionTimeline> Asset;
  std::shared_ptr<const BattleHitRangeData> Range;
  int SkillNo = 0;
  BuffEffectCondition Condition;  // these two are what the skill gives
  std::vector<BuffEffectParameter> Effects;
};

// What came of a blow, or of a healing.
struct DamageData {
  int Damage = 0;
  Battle::AttackType AttackType{};
  bool IsHeal = false, IsCritical = false, IsWeak = false, IsGuard = false, IsRegist = false;
  bool operator==(const DamageData&) const = default;
};

// A fighter at the moment of a blow.
struct Combatant {
  const CharacterParameter& Parameter;
  const BuffRateCalculater& Buffs;
  bool IsAerial = false, IsBoss = false, IsDown = false;
};

namespace BattleDamageCalculation {

void SetConstValues(bool isTutorial);  // from the game's tunables

DamageData CalculateDamage(const Combatant& attacker, const Combatant& defender, const AttackData& attack, PartType part,
                           GuardType guard, float damageRate);
// Of a team's finisher, for each of its targets.
DamageData CalculateTribeDamage(const Combatant& mainAttacker, const std::vector<const CharacterParameter*>& attackers,
                                int teamRate, int targetCount);

bool IsAdvantageAttribute(MasterConst::Attribute self, MasterConst::Attribute other);
bool IsDisadvantageAttribute(MasterConst::Attribute self, MasterConst::Attribute other);

}  // namespace BattleDamageCalculation

namespace DamageTypeExtensions {
AnimationType ToAnimationType(DamageType type);
float ToAnimationDuration(DamageType type);
bool IsKnockBackType(DamageType type);
}  // namespace DamageTypeExtensions

}  // namespace Velnor::Battle
