#pragma once
#include "battle/kinds.h"

namespace Velnor::Battle {

// Facts that decide the outcome of a hit.
struct HitFacts {
  // the hit
  DamageType Damage{};
  AttackType Attack{};
  float ForceX = 0;
  bool IsHold = false, IsDownAttack = false, IsChaseLaunch = false;
  bool IsInRange = true;
  // the attacker
  bool IsAttackerAerial = false, IsAttackerJump = false, IsAttackerUsingSkill = false;
  bool HoldsTarget = false, HoldsAnother = false;  // has grabbed the target, or another fighter
  bool JugglesAnother = false;                     // has launched another fighter, which it is still attacking
  bool IsBehind = false;      // behind the target's back
  // the target
  Battle::State State = Battle::State::None;
  bool IsIgnoring = false;    // invulnerable, or using a stronger skill
  bool IsAlive = true, IsZombie = false, IsDown = false, IsAerial = false, IsBoss = false, HasHyperArmor = false;
  Battle::GuardExType GuardEx{};
  bool Guards[8] = {};        // indexed by GuardType
};

NAMED_ENUM(HitResult, Ignored, Carried, Hit)         // Carried: the thrown target moves with the hitbox
NAMED_ENUM(HitMove, Stays, Grabbed, Blown, KnockedBack)

struct Verdict {
  HitResult Result = HitResult::Ignored;
  GuardType Guard{};        // kind of guard that blocks it
  bool IsGuarded = false, IsArmored = false, IsLaunched = false;
  HitMove Move = HitMove::Stays;
  DamageType Damage{};      // hit reaction

  bool operator==(const Verdict&) const = default;
};

// How a target without HP dies. Caught: not yet, so that the rest of the attack can hit it.
NAMED_ENUM(Death, Caught, Falls, Flies, FliesAsBoss)

GuardType GetGuardType(const HitFacts& hit);
Verdict Judge(const HitFacts& hit);
Death JudgeDeath(const HitFacts& hit, const Verdict& verdict, bool isCaughtByNext);

}  // namespace Velnor::Battle
