/*
 * Decides what fighters do next when the computer controls them. NextAction() picks a new action,
 * NextMovingAction() may turn a walk into an attack, and a party member's NextAttack() follows up
 * on an attack. The actors hold little state, mainly the target's last distance and flags for a
 * missing target and the first move; moving, attacking and searching are left to the fighter's
 * model, `self`. Enemies share the helpers of ActorBase and differ in how they approach and keep
 * their distance.
 */
#include "battle/characters/actor.h"

#include "common/utility.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"

namespace Velnor::Battle::Actor {

// Null outside of battles, so callers test it before use.
static const IBattleDataProvider* Battle() { return BattleServiceLocator::GetBattleDataProvider(); }
static float Distance(const IActorModel& one, const IActorModel& other) {
  return (one.CurrentPosition() - other.CurrentPosition()).Length();
}

void ActorBase::SetTarget(const Fighter& target) {
  self.SetTarget(target);
  // The flag makes the next decision without a target do something else once, instead of searching
  // again at once. HasTarget() comes first, because `target` can be empty.
  isTargetMissing = !HasTarget() || !target->IsFieldInside();
}
void ActorBase::SetTargetDistance(const Fighter& target) {
  if (target) targetDistance = Distance(self, *target);
}

void ActorBase::LookForTarget() {
  SetTarget(self.Search());
  SetTargetDistance(Target());
  self.Wait(0.2f);
}

// Alternates while there is no target: a failed search sets the flag, the next call clears it and
// walks at random, and the call after that searches again.
void ActorBase::WalkAboutOrLook() {
  if (std::exchange(isTargetMissing, false)) self.MoveRandom();
  else LookForTarget();
}

void ActorBase::AttackOrWait() {
  if (self.IsAttackWaiting()) self.MoveBehind(Target());
  else self.Attack(Target());
}

// For attacks out of a walk. If a condition fails, nothing is called and the walk goes on.
void ActorBase::AttackOnTheWay(bool isInReach) {
  if (isInReach && self.IsFieldInside() && !self.IsAttackWaiting()) self.Attack(Target());
}

// First moves straight to the target. If the fighter is still outside afterwards, it moves past the target, towards the center line of the
// field.
void ActorBase::Approach() {
  if (std::exchange(isFirstMove, false)) return self.Move(Target());
  const Vec3 place = Target()->CurrentPosition(), size = self.GetBounds().size;
  const float side = place.x > self.CurrentPosition().x ? 2 : -2;
  // For a target at x 5 and z 2, a fighter at x 1 with a size of 1.5 by 1 (x, z) heads for x 8 and
  // z 1: two widths beyond the target, and one depth closer to z 0.
  self.Move(place + Vec3(side * size.x, 0, place.z > 0 ? -size.z : size.z));
}

// ---------------------------------------------------------------- party members

bool Player::IsManuallyControlled() const { return isControllable && (!Battle() || Battle()->CurrentControlType() == ControlType::Manual); }

// Draws a skill and keeps its number until that skill can be used, so a skill that is still
// cooling down isn't swapped for another. On false nothing has been started, and the caller can
// attack normally.
bool Player::UseBattleSkill() {
  if (usingSkillNo < 0) usingSkillNo = self.GetSkillNoRandom();
  if (!self.CanUseBattleSkill(usingSkillNo) || self.IsCoolingBattleSkill(usingSkillNo)) return false;
  self.NotifyBattleSkill(usingSkillNo);
  self.UseBattleSkill(usingSkillNo);
  // -1 tells that no skill is announced any more.
  self.NotifyBattleSkill(-1);
  usingSkillNo = -1;
  return true;
}

// The order matters: a living target comes first, then one short pause after a lost target, then
// the walk to the next event area, and only then a new search. A target found by the search is
// acted on in the same call.
void Player::NextAction() {
  if (!isAttackable || IsManuallyControlled()) return self.Wait(1);
  if (Target() && Target()->IsAlive()) return Decide();
  if (std::exchange(isTargetMissing, false)) return self.Wait(0.1f);
  if (Battle() && Battle()->HasNextEventArea()) return self.Move(Battle()->NextEventAreaPosition());
  SetTarget(self.Search());
  if (Target()) Decide();
  else self.Wait(0.1f);
}

void Player::Decide() {
  const Fighter target = Target();
  if (!target->IsFieldInside()) {
    // Dropping the target also sets isTargetMissing, so the next NextAction() pauses once more
    // before it looks for another.
    SetTarget({});
    self.Wait(0.1f);
  } else if (self.CanDownAttack(target)) {
    // The target is on the ground. An enemy found in attack range goes first, by skill or by a
    // normal attack that also makes it the new target; the one on the ground is hit only if there
    // is none.
    const Fighter standing = self.SearchAttackRangeEnemy();
    if (!standing) return self.DownAttack(target);
    if (UseBattleSkill()) return;
    SetTarget(standing);
    self.Attack(standing);
  } else if (self.CanAttack(target)) {
    if (!UseBattleSkill()) AttackOrWait();
  } else if (!target->IsAerial()) {
    self.Move(target);
  } else if (self.CanAerialAttack(target) && self.HasNextAerialAttack()) {
    self.AerialAttack(target);
  } else if (self.CanChaseJump(target)) {
    self.ChaseJump();
  } else {
    self.Wait(0.1f);
    // The target is in the air and out of reach. With the flag cleared, NextAction() can search
    // without an extra pause should this target die meanwhile.
    isTargetMissing = false;
  }
}

// Waits 4 frames at 30 per second, about 0.13 seconds, for the jump to gain height. The fighter
// may die, go to the reserve or lose its reach in that time, so all this is tested after the
// delay. The parameters are taken by value, because the coroutine outlives the call.
static Task<> AttackAfterJump(Fighter fighter, Fighter target) {
  co_await Engine::Delay(4 / 30.0f);
  const bool canStill = fighter && fighter->IsAlive() && !fighter->IsReserve() && fighter->CanAerialAttack(target) &&
                        fighter->HasNextAerialAttack();
  if (canStill) fighter->AerialAttack(target);
}

// Continues a series of attacks. Unlike Decide(), it uses no skills and doesn't walk; when no
// follow-up is possible it calls nothing, and NextAction() has to decide.
void Player::NextAttack() {
  const Fighter target = Target();
  if (IsManuallyControlled() || !target || !target->IsAlive()) return;
  if (!target->IsFieldInside()) {
    SetTarget({});
    self.Wait(0.1f);
  } else if (!target->IsAerial()) {
    if (self.CanAttack(target) && !self.IsAttackWaiting() && self.HasNextNormalAttack()) self.Attack(target);
  } else if (self.CanAerialAttack(target) && self.HasNextAerialAttack()) {
    self.AerialAttack(target);
  } else if (self.CanChaseJump(target)) {
    self.ChaseJump();
    AttackAfterJump(&self, target).Forget();
  }
}

void Player::NextMovingAction() {
  const Fighter target = Target();
  if (IsManuallyControlled() || !target || !target->IsAlive()) return;
  const Vec3 size = target->GetBounds().size;
  const float depth = std::abs(target->CurrentPosition().z - self.CurrentPosition().z);
  // Stops the walk only close to the target. For a target of size 2 by 2 by 1, whose diagonal is
  // 3, the fighter must be nearer than 1.5, with a difference in depth of at most 0.67.
  if (Distance(self, *target) >= size.Length() / 2 || depth > size.z / 1.5f || !self.CanAttack(target) ||
      self.IsAttackWaiting())
    return;
  if (!UseBattleSkill()) self.Attack(target);
}

// ---------------------------------------------------------------- enemies

// Melee enemy: normal, with a rod, or fat. These differ only in what they can block.
class NormalEnemy : public ActorBase {
 public:
  // Spreads the priorities over 50 to 99: spawn ids 7 and 57 both get 57. The boss's fixed 40
  // stays outside this range.
  NormalEnemy(IActorModel& self, int spawnId, Battle::GuardExType guard = Battle::GuardExType::None)
      : ActorBase(self), priority(spawnId % 50 + 50), guard(guard) {}
  int AvoidancePriority() const override { return priority; }
  Battle::GuardExType GuardExType() const override { return guard; }

  void NextAction() override {
    if (!HasTarget()) return WalkAboutOrLook();
    if (!self.IsFieldInside()) return Approach();
    if (isAttackable) {
      if (self.CanAttack(Target())) AttackOrWait();
      else self.Move(Target());
    } else if (Distance(self, *Target()) >= moveFarDistance) {
      self.MoveFarDistance(Target(), moveFarDistance);
    } else if (Utility::Draw(70)) {
      self.Wait(0.7f);
    } else {
      self.MoveRandom();
    }
  }
  void NextMovingAction() override { AttackOnTheWay(HasTarget() && self.CanAttack(Target())); }

 private:
  int priority;
  Battle::GuardExType guard;
};

// Enemy that attacks along a line, from a distance: with a spear or, as a ThrowEnemy, with missiles.
class SpearEnemy : public NormalEnemy {
 public:
  using NormalEnemy::NormalEnemy;
  void NextAction() override {
    if (!HasTarget()) return WaitOrLook();
    if (!self.IsFieldInside()) return Approach();
    if (!isAttackable) return self.MoveFarDistance(Target(), moveFarDistance);
    // Aims for 90% of the reach, e.g. 4.5 of 5, so that the line check, which uses the full reach,
    // has some margin after the move.
    if (!IsInLine()) return self.MoveFarDistance(Target(), self.SearchFrontDistance() * 0.9f);
    if (self.IsAttackWaiting()) self.Wait(0.4f);
    else self.Attack(Target());
  }
  void NextMovingAction() override { AttackOnTheWay(HasTarget() && IsInLine()); }

 protected:
  bool IsInLine() const { return self.SearchLineHitCheck(Target(), self.SearchFrontDistance()); }
  // Like WalkAboutOrLook(), but stands still for a moment after a failed search instead of
  // walking.
  void WaitOrLook() {
    if (std::exchange(isTargetMissing, false)) self.Wait(0.2f);
    else LookForTarget();
  }
};

class ThrowEnemy final : public SpearEnemy {
 public:
  using SpearEnemy::SpearEnemy;
  void NextAction() override {
    if (!HasTarget()) return WaitOrLook();
    const float reach = self.SearchFrontDistance(), widthOffset = self.GetBounds().size.x / 2;
    // Picks the far side of the target distance for a fighter that was too near, and the near side
    // for one that was too far. With a reach of 6 and a width of 1, a last measured distance of 4
    // gives 6.5, and 8 gives 5.5.
    const float throwDistance = targetDistance < reach ? reach + widthOffset : reach - widthOffset;
    if (!self.IsFieldInside()) {
      if (std::exchange(isFirstMove, false)) return self.MoveFarDistance(Target(), throwDistance);
      const Vec3 place = Target()->CurrentPosition();
      // Still outside after the first move: heads for a point beyond the target, as Approach()
      // does, but at throwing distance.
      return self.Move(place + Vec3(place.x > self.CurrentPosition().x ? throwDistance : -throwDistance, 0));
    }
    self.LookAt(Target());
    if (IsInLine() && isAttackable && !self.IsAttackWaiting()) return self.Attack(Target());
    SetTargetDistance(Target());
    // In the example above, distances between 5.5 and 6.5 are good enough to wait at, which avoids
    // constant small corrections.
    const bool isAtThrowDistance = targetDistance > reach - widthOffset && targetDistance < reach + widthOffset;
    if (isAtThrowDistance) self.Wait(0.3f);
    else self.MoveFarDistance(Target(), throwDistance);
  }
};

class BossEnemy final : public ActorBase {
 public:
  using ActorBase::ActorBase;
  int AvoidancePriority() const override { return 40; }

  void NextAction() override {
    if (!HasTarget()) {
      if (std::exchange(isTargetMissing, false)) return self.MoveRandom();
      // Unlike the other enemies, a boss acts on a target in the same call that finds it, and
      // pauses only if the search fails.
      SetTarget(self.Search());
      if (!HasTarget()) return self.Wait(0.2f);
    }
    if (!self.IsFieldInside()) Approach();
    else if (!self.CanAttack(Target())) self.Move(Target());
    else if (!UseBattleSkill()) AttackOrWait();
  }
  void NextMovingAction() override {
    if (!HasTarget() || !self.IsFieldInside() || !self.CanAttack(Target())) return;
    if (!UseBattleSkill()) AttackOnTheWay(true);
  }

 private:
  // Draws a new skill at each call, where a party member keeps the drawn one. A skill that is
  // cooling down therefore just means a normal attack this time.
  bool UseBattleSkill() {
    const int skillNo = self.GetSkillNoRandom();
    if (!self.CanUseBattleSkill(skillNo) || self.IsCoolingBattleSkill(skillNo)) return false;
    self.NotifyBattleSkill(skillNo);
    self.UseBattleSkill(skillNo);
    return true;
  }
};

// Stays near its spawn position, so that the player can practice on it.
class TutorialEnemy final : public ActorBase {
 public:
  // In a battle the place to return to is 1 to the side of the wave's center, wherever the enemy
  // stands now; without one it is the current position.
  explicit TutorialEnemy(IActorModel& self)
      : ActorBase(self), spawnPosition(Battle() ? Battle()->WaveCenterPosition() + Vec3(1, 0) : self.CurrentPosition()) {}
  void NextAction() override {
    constexpr float returnMoveDistance = 4;
    const bool isAway = (self.CurrentPosition() - spawnPosition).Length() > returnMoveDistance;
    // A fighter that is dead, on the ground or in the air gets no order to move, even if it was
    // knocked farther than 4 away.
    if (isAway && self.IsAlive() && !self.IsDown() && !self.IsAerial()) self.Move(spawnPosition);
    else self.Wait(5);
  }

 private:
  Vec3 spawnPosition;
};

// The caller owns the actor. The spawn id only serves the avoidance priority, so the boss and the
// tutorial enemy do without it. Types without a case of their own become normal enemies that have
// no special guard.
std::unique_ptr<ActorBase> CreateEnemyActor(MasterConst::EnemyAiType type, IActorModel& fighter, int spawnId) {
  using enum MasterConst::EnemyAiType;
  switch (type) {
    case Spear: return std::make_unique<SpearEnemy>(fighter, spawnId, Battle::GuardExType::Weapon);
    case Throw: return std::make_unique<ThrowEnemy>(fighter, spawnId);
    case Rod: return std::make_unique<NormalEnemy>(fighter, spawnId, Battle::GuardExType::Weapon);
    case Fat: return std::make_unique<NormalEnemy>(fighter, spawnId, Battle::GuardExType::Fat);
    case BossNormal: return std::make_unique<BossEnemy>(fighter);
    case Tutorial: return std::make_unique<TutorialEnemy>(fighter);
    default: return std::make_unique<NormalEnemy>(fighter, spawnId);
  }
}

}  // namespace Velnor::Battle::Actor
