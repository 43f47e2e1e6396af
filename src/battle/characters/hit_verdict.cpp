/*
 * Decides what a hit does from plain facts, without touching either fighter. Judge first asks
 * Lands whether the hit counts at all, then works out guard, armor, launch and movement.
 * JudgeDeath uses that verdict to choose how a target without HP dies.
 */
#include "battle/characters/hit_verdict.h"

namespace Velnor::Battle {

GuardType GetGuardType(const HitFacts& hit) {
  switch (hit.Damage) {
    case DamageType::Heavy: return GuardType::Heavy;
    case DamageType::Down: return GuardType::Down;
    case DamageType::Launch: return GuardType::Launch;
    case DamageType::Blow: return GuardType::Blow;
    default: return hit.IsHold ? GuardType::Throw : hit.IsAerial && hit.IsAttackerAerial ? GuardType::Aerial : GuardType::Normal;
  }
}

static HitResult Lands(const HitFacts& hit) {
  if (hit.IsIgnoring) return HitResult::Ignored;
  if (hit.State == State::Throw) return HitResult::Carried;
  const bool isHeld = hit.HoldsTarget || hit.State == State::Release;  // always in range
  // A held or just released target skips the tests for range, life and other holds, but not the
  // one for lying down.
  if (!isHeld && (hit.HoldsAnother || !(hit.IsAlive || hit.IsZombie) || !hit.IsInRange)) return HitResult::Ignored;
  if (hit.IsDown && !hit.IsDownAttack) return HitResult::Ignored;
  if (hit.Damage == DamageType::Launch && hit.IsChaseLaunch && hit.JugglesAnother) return HitResult::Ignored;
  return HitResult::Hit;
}

Verdict Judge(const HitFacts& hit) {
  const HitResult result = Lands(hit);
  if (result != HitResult::Hit) return {.Result = result};

  const bool isNormal = hit.Attack == AttackType::Normal;
  const GuardType guard = GetGuardType(hit);
  const bool isGuarded = isNormal && !hit.IsBehind && hit.Guards[static_cast<int>(guard)] && !hit.IsDown && hit.IsAlive;
  const bool isSeized = hit.IsHold && !isGuarded;
  const bool isArmored = hit.HasHyperArmor && hit.Attack != AttackType::SpSkill && !hit.HoldsTarget && !isSeized;
  // A normal launch against a target already in the air counts only if the attacker is jumping;
  // other attack types launch it regardless.
  const bool isLaunched = hit.Damage == DamageType::Launch && (!hit.IsAerial || !isNormal || hit.IsAttackerJump);
  Verdict verdict{result, guard, isGuarded, isArmored, isLaunched, HitMove::Stays, hit.Damage};
  // With armor or in the attacker's hold, neither a blow nor ForceX moves the target.
  if (isArmored || hit.HoldsTarget) return verdict;

  if (isSeized) verdict.Move = HitMove::Grabbed;
  else if (!isGuarded && (hit.Damage == DamageType::Blow || isLaunched)) verdict.Move = HitMove::Blown;
  else if (hit.ForceX > 0) verdict.Move = HitMove::KnockedBack;
  // Fat enemies are thrown back like others, but show the reaction of a knock-down.
  const bool isFat = hit.GuardEx == GuardExType::Fat && isNormal && !isGuarded;
  if (isFat && (guard == GuardType::Blow || guard == GuardType::Launch)) verdict.Damage = DamageType::Down;
  return verdict;
}

Death JudgeDeath(const HitFacts& hit, const Verdict& verdict, bool isCaughtByNext) {
  const bool isBossHit = hit.IsBoss && !hit.IsAttackerUsingSkill;
  if (isBossHit) return Death::FliesAsBoss;
  const bool isChased = verdict.IsLaunched && hit.IsChaseLaunch;
  // A chasing launch flies even if the next hit could catch the target; a blow then gives Caught.
  // This reads hit.Damage, so a fat enemy whose verdict was changed to Down still counts as blown.
  if (hit.Damage == DamageType::Blow || isChased) return isCaughtByNext && !isChased ? Death::Caught : Death::Flies;
  return verdict.IsLaunched ? Death::Caught : Death::Falls;
}

}  // namespace Velnor::Battle
