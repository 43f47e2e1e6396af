/*
 * Stores the active buffs of one fighter and works out its battle values from them. Buffs come and
 * go through the event bus, which calls every handler, so each compares the fighter id with its
 * own object. The calculations walk BuffList, pick the buffs of one category that fit, roll their
 * probability and add their share to the base value. They don't look at time limits, so
 * CheckBuffLimit has to be called as battle time advances, or expired buffs go on counting.
 */
#include "battle/rules/buffs.h"

#include "common/utility.h"
#include "common/game_constants.h"
#include "framework/events.h"

namespace Velnor::Battle {

using Category = MasterConst::BuffEffectCategory;
using Target = MasterConst::BuffEffectTarget;

BuffEffect::BuffEffect(const BuffEffectCondition& condition, const BuffEffectParameter& parameter)
    : Condition(condition), Parameter(parameter) {
  if (parameter.Category == Category::Regeneration) WaitTime = Constants::GetInt("BATTLE_BUFF_REGENERATION_TIME");
}

bool BuffEffect::CheckLimit(int time) {
  // StartTime can have a fraction while `time` is in whole seconds: a 10 second buff started at
  // 12.5 ends at 22.5 and is dropped at 23. Without a time limit only IsDeleted can end it.
  if (Condition.HasTimeLimit && StartTime + Condition.EffectTime <= time) IsDeleted = true;
  return IsDeleted;
}

static bool IsMatch(const BuffEffectParameter& effect, const MatchParameter& hit) {
  switch (effect.Target) {
    case Target::All: return true;
    case Target::NormalAttack: return hit.AttackType == AttackType::Normal;
    case Target::Skill: return hit.AttackType == AttackType::Skill;
    case Target::SpSkill: return hit.AttackType == AttackType::SpSkill;
    case Target::TraibeFinish: return hit.AttackType == AttackType::TribeFinish;
    case Target::PunchKick: return hit.PartType == PartType::Hand || hit.PartType == PartType::Foot;
    case Target::Weapon: return hit.PartType == PartType::Weapon;
    case Target::Throw: return hit.PartType == PartType::Throw;
    case Target::Grip: return hit.PartType == PartType::Grip;
    case Target::Ground: return !hit.IsAerial;
    case Target::Aerial: return hit.IsAerial;
    case Target::Enemy: return !hit.IsBoss;
    case Target::Boss: return hit.IsBoss;
    case Target::Team: return hit.TeamId == effect.TargetId;
    case Target::Attribute: return hit.Attribute == effect.TargetId;
    case Target::AdvantageAttribute: return hit.IsAdvantageAttribute;
    case Target::DisadvantageAttribute: return hit.IsDisadvantageAttribute;
  }
  throw ArgumentError("unknown buff target " + std::to_string(effect.Target));
}

static bool IsLucky(const BuffEffectParameter& effect) {
  // From 100 up the effect applies without drawing a random number.
  return effect.Probability >= 100 || Utility::Draw(effect.Probability);
}

static float ShareOf(float whole, const BuffEffectParameter& effect) {
  // Dividing by BuffEffectValueRate gives percent, and 0.01 makes that a fraction: a Value of 1500
  // is 15 percent, or 30 of a `whole` of 200. Absolute values ignore `whole`.
  return effect.IsRate ? effect.Value / MasterConst::BuffEffectValueRate * whole * 0.01f : effect.Value;
}

// Percentages refer to the base value, so several buffs add up instead of compounding.
static float CalcValue(const BuffRateCalculater& buffs, float value, Category category, auto concerns) {
  float result = value;
  for (auto& buff : *buffs.BuffList) {
    auto& effect = buff->Parameter;
    // IsLucky comes last so that only buffs that fit are rolled. Two buffs of 10 percent on a base
    // of 1000 give 1200, not 1210.
    if (effect.Category == category && concerns(effect) && IsLucky(effect)) result += ShareOf(value, effect);
  }
  return result;
}
static float CalcValue(const BuffRateCalculater& buffs, float value, Category category, const MatchParameter& hit) {
  return CalcValue(buffs, value, category, [&](auto& effect) { return IsMatch(effect, hit); });
}

// Unlike CalcValue, this adds percentage points: a rate of 20 with a buff of 1500 becomes 35, not
// 23.
static float CalcRate(const BuffRateCalculater& buffs, float rate, Category category, const MatchParameter& hit) {
  for (auto& buff : *buffs.BuffList) {
    auto& effect = buff->Parameter;
    if (effect.Category == category && IsMatch(effect, hit) && IsLucky(effect))
      rate += effect.IsRate ? effect.Value / MasterConst::BuffEffectValueRate : effect.Value;
  }
  return rate;
}

int BuffRateCalculater::CalcAttack(int value, const MatchParameter& hit) const {
  return FloorToInt(CalcValue(*this, value, Category::Attack, hit));
}
int BuffRateCalculater::CalcDefense(int value, const MatchParameter& hit) const {
  return FloorToInt(CalcValue(*this, value, Category::Defense, hit));
}
float BuffRateCalculater::CalcDamage(float value, const MatchParameter& hit) const {
  return CalcValue(*this, value, Category::DamageRate, hit);
}
float BuffRateCalculater::CalcCriticalProbability(float rate, const MatchParameter& hit) const {
  return CalcRate(*this, rate, Category::CriticalProbability, hit);
}
float BuffRateCalculater::CalcCriticalRate(float rate, const MatchParameter& hit) const {
  return CalcRate(*this, rate, Category::CriticalRate, hit);
}
float BuffRateCalculater::CalcGuardProbability(float rate, const MatchParameter& hit) const {
  return CalcRate(*this, rate, Category::GuardProbability, hit);
}
float BuffRateCalculater::CalcGuardRate(float rate, const MatchParameter& hit) const {
  return CalcRate(*this, rate, Category::GuardRate, hit);
}
float BuffRateCalculater::CalcTribeFinish(float value) const {
  // Counts only buffs aimed at this attack; those with Target::All, which IsMatch would let
  // through, are left out.
  return CalcValue(*this, value, Category::DamageRate, [](auto& effect) { return effect.Target == Target::TraibeFinish; });
}

bool BuffRateCalculater::IsHyperArmor() const {
  // Rolls anew on each call, so with a probability below 100 two calls for the same hit can
  // differ.
  return std::ranges::any_of(*BuffList, [](auto& buff) {
    return buff->Parameter.Category == Category::HyperArmor && IsLucky(buff->Parameter);
  });
}

int BuffRateCalculater::CalcRegeneration(int maxHp, float time) {
  for (auto& buff : *BuffList) {
    // The first heal is due right at the start, as SetBuffStartTime sets NextFireTime too. A
    // failed roll leaves NextFireTime alone, so the buff tries again on the next call.
    if (buff->Parameter.Category != Category::Regeneration || buff->NextFireTime > time || !IsLucky(buff->Parameter)) continue;
    // Counts from `time`, so missed heals are not made up. Only one buff heals per call; others
    // that are due stay due for the next one.
    buff->NextFireTime = time + buff->WaitTime;
    return FloorToInt(ShareOf(maxHp, buff->Parameter));
  }
  return 0;
}

void BuffRateCalculater::CheckBuffLimit(int time) {
  BuffList.RemoveAll([=](auto& buff) { return buff->CheckLimit(time); });
}

bool BuffRateCalculater::CheckMatchBuffName(const std::string& loopEffect) const {
  return std::ranges::any_of(*BuffList, [&](auto& buff) { return buff->LoopEffectName == loopEffect; });
}

void BuffRateCalculater::OnCreate() {
  VorbexBase::OnCreate();
  Events::AddHandler(*this);
}
void BuffRateCalculater::OnDestroy() {
  Events::RemoveHandler(*this);
  VorbexBase::OnDestroy();
}

void BuffRateCalculater::OnAddBuff(InstanceId fighter, const BuffPointer& buff) { OnAddBuffArray(fighter, {buff}); }
void BuffRateCalculater::OnAddBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) {
  if (fighter != object.Get()) return;
  for (auto& buff : buffs) BuffList.Add(buff);
}
void BuffRateCalculater::OnRemoveBuff(InstanceId fighter, const BuffPointer& buff) { OnRemoveBuffArray(fighter, {buff}); }
void BuffRateCalculater::OnRemoveBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) {
  // Compares pointers, not contents: an equal effect that was created separately stays in the
  // list.
  if (fighter == object.Get()) BuffList.RemoveAll([&](auto& buff) { return std::ranges::count(buffs, buff); });
}

}  // namespace Velnor::Battle
