#pragma once
#include "battle/kinds.h"

namespace Velnor::Battle {

// What counts when a blow comes at a fighter.
struct HitFacts {
  // the blow
  DamageType Damage{};
  AttackType Attack{};
  float ForceX = 0;
  bool IsHold = false, IsDownAttack = false, IsChaseLaunch = false;
  bool IsInRange = true;
  // whoever strikes
  bool IsAttackerAerial = false, IsAttackerJump = false, IsAttackerUsingSkill = false;
  bool HoldsHim = false, HoldsAnother = false, JugglesAnother = false;
  bool IsBehind = false;      // he stands where the other one doesn't look
  // whoever is struck
  Battle::State State = Battle::State::None;
  bool IsIgnoring = false;    // as a whole, or his skill is the stronger one
  bool IsAlive = true, IsZombie = false, IsDown = false, IsAerial = false, IsBoss = false, HasHyperArmor = false;
  Battle::GuardExType GuardEx{};
  bool Guards[8] = {};        // by GuardType
};

NAMED_ENUM(HitResult, Ignored, Carried, Struck)      // Carried: he is thrown, and flies along with this blow
NAMED_ENUM(HitMove, Stays, Grabbed, Blown, KnockedBack)

struct Verdict {
  HitResult Result = HitResult::Ignored;
  GuardType Guard{};        // what it takes to block this
  bool IsGuarded = false, IsArmored = false, IsLaunched = false;
  HitMove Move = HitMove::Stays;
  DamageType Damage{};      // how he moves

  bool operator==(const Verdict&) const = default;
};

// How he dies whom it has killed. Caught: the next blow of the same attack still has him.
NAMED_ENUM(Death, Caught, Falls, Flies, FliesAsBoss)

GuardType GetGuardType(const HitFacts& hit);
Verdict Judge(const HitFacts& hit);
Death JudgeDeath(const HitFacts& hit, const Verdict& verdict, bool isCaughtByNext);

}  // namespace Velnor::Battle
