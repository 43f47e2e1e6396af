/*
 * Works out how much a hit takes from its target and which motion the target shows for it. The
 * formula reads file-wide constants, so SetConstValues() has to run before the first calculation
 * if the loaded values are to count. CalculateDamage() describes the hit once from each side, lets
 * the buffs of both fighters adjust the factors and multiplies these in a fixed order. The team
 * finisher has a shorter formula without defense, attributes or chance.
 */
#include "battle/rules/damage.h"

#include "common/utility.h"
#include "common/game_constants.h"
#include "engine/base/random.h"

namespace Velnor::Battle {

namespace BattleDamageCalculation {

using Attribute = MasterConst::Attribute;

// In percent, except minDamage and attackDefenseRatio.
static int minDamage = 1, minCriticalProbability = 1, minGuardProbability = 1, attackDefenseRatio = 6,
           advantageAttributeRate = 150, disadvantageAttributeRate = 50, baseCriticalRate = 150, baseGuardRate = 50,
           baseCharaGuardRate = 80, minRandomRate = 100, maxRandomRate = 120, tribeFinishRate = 500;

void SetConstValues(bool isTutorial) {
  static constexpr std::pair<int*, const char*> tunables[] = {
      {&minDamage, "BATTLE_MIN_DAMAGE"},
      {&minCriticalProbability, "BATTLE_MIN_CRITICAL_PROBABILITY"},
      {&minGuardProbability, "BATTLE_MIN_GUARD_PROBABILITY"},
      {&attackDefenseRatio, "BATTLE_ATTACK_DEFENSE_RATIO"},
      {&advantageAttributeRate, "BATTLE_ADVANTAGE_ATTRIBUTE_RATE"},
      {&disadvantageAttributeRate, "BATTLE_DISADVANTAGE_ATTRIBUTE_RATE"},
      {&baseCriticalRate, "BATTLE_CRITICAL_RATE"},
      {&baseGuardRate, "BATTLE_GUARD_RATE"},
      {&baseCharaGuardRate, "BATTLE_CHARA_GUARD_RATE"},
      {&minRandomRate, "BATTLE_DAMAGE_RANDOM_RATE_MIN"},
      {&maxRandomRate, "BATTLE_DAMAGE_RANDOM_RATE_MAX"},
      {&tribeFinishRate, "TRIVE_FINISH_BASE_POWER_RATE"},
  };
  // The tutorial sets only the minimum damage to 0, without reading its key; the other values load
  // as usual. They are static and stay in force until the next call.
  for (auto [tunable, key] : tunables) *tunable = isTutorial && tunable == &minDamage ? 0 : Constants::GetInt(key);
}

// The three attributes beat each other in a cycle.
bool IsAdvantageAttribute(Attribute self, Attribute other) {
  switch (self) {
    // These two beat nothing, and since no case below names them as the loser, they have no
    // disadvantage either.
    case Attribute::None:
    case Attribute::Generic: return false;
    case Attribute::Spirit: return other == Attribute::Technique;
    case Attribute::Technique: return other == Attribute::Physical;
    case Attribute::Physical: return other == Attribute::Spirit;
  }
  throw ArgumentError("unknown attribute " + std::to_string(self));
}
bool IsDisadvantageAttribute(Attribute self, Attribute other) { return IsAdvantageAttribute(other, self); }

// Describes `opponent` as `self` meets it: boss flag, team and attribute are the opponent's, while
// the advantage is judged for `self`. `isAerial` is a separate argument because both views of a
// hit use the attacker's state.
static MatchParameter CreateMatchParameter(const Combatant& self, const Combatant& opponent, bool isAerial, AttackType attack,
                                           PartType part) {
  const Attribute own = self.Parameter.Attribute, other = opponent.Parameter.Attribute;
  return {.AttackType = attack, .PartType = part, .IsAerial = isAerial, .IsBoss = opponent.IsBoss,
          .TeamId = opponent.Parameter.TeamId, .Attribute = other, .IsAdvantageAttribute = IsAdvantageAttribute(own, other),
          .IsDisadvantageAttribute = IsDisadvantageAttribute(own, other)};
}

DamageData CalculateDamage(const Combatant& attacker, const Combatant& defender, const AttackData& attack, PartType part,
                           GuardType guard, float damageRate) {
  const auto hit = CreateMatchParameter(attacker, defender, attacker.IsAerial, attack.AttackType, part);
  DamageData result{.AttackType = attack.AttackType, .IsWeak = hit.IsAdvantageAttribute, .IsRegist = hit.IsDisadvantageAttribute};
  // Both rates are percentages and multiply: 200 attack, a hit rate of 50 and an attack rate of
  // 150 give 0.5 * 200 * 1.5 = 150. The fraction is dropped before the buffs apply.
  const int power = attacker.Buffs.CalcAttack(
      FloorToInt(damageRate / 100 * attacker.Parameter.Attack * (attack.DamageRate / 100)), hit);

  const float critical = attacker.Buffs.CalcCriticalProbability(attacker.Parameter.Critical, hit);
  // The minimum applies after the buffs, so a fighter with 0 critical still has that chance.
  result.IsCritical = Utility::Draw(ToInt(std::max<float>(critical, minCriticalProbability)));
  float criticalRate = 100, guardRate = 0, charaGuardRate = 0;
  int defense = 0;
  if (result.IsCritical) {
    criticalRate = attacker.Buffs.CalcCriticalRate(baseCriticalRate, hit);  // critical hits ignore the defense
  } else {
    // The same hit from the defender's side, so that the conditions of its defense and guard
    // chance are tested against the attacker.
    const auto received = CreateMatchParameter(defender, attacker, attacker.IsAerial, attack.AttackType, part);
    defense = defender.Buffs.CalcDefense(defender.Parameter.Defense, received);
    if (attack.AttackType == AttackType::Normal || attack.AttackType == AttackType::Skill) {
      float chance = defender.Parameter.Guard;
      // A guard value of 0 stays 0: neither buffs nor the minimum can give such a fighter a guard
      // by chance.
      if (chance > 0) chance = std::max<float>(defender.Buffs.CalcGuardProbability(chance, received), minGuardProbability);
      result.IsGuard = Utility::Draw(ToInt(chance));
      if (result.IsGuard) guardRate = defender.Buffs.CalcGuardRate(baseGuardRate, hit);  // `hit`: their conditions refer to the defender
    }
  }
  // This block needs no draw and also applies to critical hits, so a result can be critical and
  // guarded at once. It comes on top of a drawn guard: with rates of 50 and 80, a damage of 100
  // falls to 50 and then to 10.
  const auto block = defender.Parameter.IsGuards.find(guard);
  if (block != defender.Parameter.IsGuards.end() && block->second && !defender.IsDown && attack.AttackType == AttackType::Normal) {
    result.IsGuard = true;
    charaGuardRate = baseCharaGuardRate;
  }

  // Integer division: with a ratio of 6, a defense of 125 takes off 20. A ratio of 0 switches the
  // defense off instead of dividing by zero. The difference may be negative; the minimum at the
  // end covers that.
  float damage = power - (attackDefenseRatio == 0 ? 0 : defense / attackDefenseRatio);
  if (result.IsWeak) damage = advantageAttributeRate / 100.0f * damage;
  if (result.IsRegist) damage = disadvantageAttributeRate / 100.0f * damage;
  damage = criticalRate / 100 * damage;
  damage = damage - guardRate / 100 * damage;
  damage = damage - charaGuardRate / 100 * damage;
  damage = attacker.Buffs.CalcDamage(damage, hit);
  // For example, 150 power less 20 leaves 130, an advantage of 150 percent makes it 195, and a
  // random rate between 100 and 120 percent ends between 195 and 234.
  result.Damage = std::max(FloorToInt(damage * (Random::Range(minRandomRate, maxRandomRate) / 100.0f)), minDamage);
  return result;
}

DamageData CalculateTribeDamage(const Combatant& mainAttacker, const std::vector<const CharacterParameter*>& attackers,
                                int teamRate, int targetCount) {
  float power = 0;
  for (auto* attacker : attackers) power += attacker->Attack;
  // The targets share the damage, so `targetCount` must be at least 1. Attacks of 100, 200 and 300
  // at a finisher rate of 500 give 3000; a team rate of 120 makes it 3600, or 1200 for each of
  // three targets.
  const float damage = teamRate / 100.0f * (tribeFinishRate / 100.0f * power) / targetCount;
  return {.Damage = std::max(FloorToInt(mainAttacker.Buffs.CalcTribeFinish(damage)), minDamage),
          .AttackType = AttackType::TribeFinish};
}

}  // namespace BattleDamageCalculation

namespace DamageTypeExtensions {

struct Reaction {
  AnimationType motion;
  float seconds;
  bool isKnockBack;
};
// Indexed by the numeric value of DamageType, so the rows must keep the order of that enumeration.
static constexpr Reaction reactions[] = {
    {AnimationType::DamageUpper, 0.3f, true},      {AnimationType::DamageMiddle, 0.3f, true},
    {AnimationType::DamageReverse, 0.3f, true},    {AnimationType::DamageStagger, 0.63f, true},
    {AnimationType::DamageHeavy, 0.9f, true},      {AnimationType::DamageKnockDown, 0.53f, true},
    {AnimationType::DamageLaunch, 0, false},       {AnimationType::DamageBlow, 0.133f, false},
};

static const Reaction& Of(DamageType type) {
  // Has to come before the lookup, which would otherwise read outside the table.
  if (!IsDefined(type)) throw ArgumentError("unknown damage type " + NameOf(type));
  return reactions[static_cast<int>(type)];
}
AnimationType ToAnimationType(DamageType type) { return Of(type).motion; }
float ToAnimationDuration(DamageType type) { return Of(type).seconds; }
bool IsKnockBackType(DamageType type) { return Of(type).isKnockBack; }

}  // namespace DamageTypeExtensions

}  // namespace Velnor::Battle
