#pragma once
#include "battle/rules/character_parameter.h"

namespace Velnor::Battle {

class BattleHitRangeData;
struct ActionTimeline;

// Current attack of a fighter.
struct AttackData {
  int Power = 0;
  float DamageRate = 0;  // percent
  bool IsCombination = false;
  Battle::AttackType AttackType{};
  std::string Name;  // skill name; empty: no skill
  std::shared_ptr<const ActionTimeline> Asset;
  std::shared_ptr<const BattleHitRangeData> Range;
  int SkillNo = 0;
  BuffEffectCondition Condition;  // when and how long the skill's effects apply
  std::vector<BuffEffectParameter> Effects;
};

// Result of a hit or heal.
struct DamageData {
  int Damage = 0;
  Battle::AttackType AttackType{};
  // IsWeak, IsRegist: the attacker's attribute has an advantage or a disadvantage against the target's.
  bool IsHeal = false, IsCritical = false, IsWeak = false, IsGuard = false, IsRegist = false;
  bool operator==(const DamageData&) const = default;
};

// Attacker or target at the moment of a hit.
struct Combatant {
  const CharacterParameter& Parameter;
  const BuffRateCalculater& Buffs;
  bool IsAerial = false, IsBoss = false, IsDown = false;
};

namespace BattleDamageCalculation {

void SetConstValues(bool isTutorial);  // loads the constants of the formula; in the tutorial, damage can be 0

// `damageRate`: of this hit, in percent; multiplied by the rate of the whole attack.
DamageData CalculateDamage(const Combatant& attacker, const Combatant& defender, const AttackData& attack, PartType part,
                           GuardType guard, float damageRate);
// Damage of the team finisher to each of its targets. `teamRate`: percent.
DamageData CalculateTribeDamage(const Combatant& mainAttacker, const std::vector<const CharacterParameter*>& attackers,
                                int teamRate, int targetCount);

bool IsAdvantageAttribute(MasterConst::Attribute self, MasterConst::Attribute other);
bool IsDisadvantageAttribute(MasterConst::Attribute self, MasterConst::Attribute other);

}  // namespace BattleDamageCalculation

namespace DamageTypeExtensions {
AnimationType ToAnimationType(DamageType type);
float ToAnimationDuration(DamageType type);  // seconds
bool IsKnockBackType(DamageType type);
}  // namespace DamageTypeExtensions

}  // namespace Velnor::Battle
