#pragma once
#include <memory>

#include "battle/characters/character_model_base.h"
#include "common/constants/battle.h"

// AI that chooses a fighter's next action. Called by its presenter, only when the fighter is free to act.
namespace Velnor::Battle::Actor {

class ActorBase {
 public:
  explicit ActorBase(IActorModel& self) : self(self) {}
  virtual ~ActorBase() = default;

  virtual int AvoidancePriority() const { return 50; }  // see NavAgent::priority
  virtual Battle::GuardExType GuardExType() const { return Battle::GuardExType::None; }
  virtual void NextAction() {}        // the fighter is idle
  virtual void NextAttack() {}        // the current attack can be chained
  virtual void NextMovingAction() {}  // the fighter is moving or waiting

  const Fighter& Target() const { return self.Target(); }
  void SetTarget(const Fighter& target);
  void SetTargetDistance(const Fighter& target);

  bool isAttackable = true;     // false: doesn't attack; enemies keep their distance
  bool isControllable = false;  // the player's character, with manual control
  float targetDistance = 100;   // to the target, when last checked
  float moveFarDistance = 0;    // distance that it keeps while it doesn't attack

 protected:
  bool HasTarget() const { return Target() && Target()->IsAlive() && !Target()->IsReserve(); }
  void Approach();         // enters the field
  void LookForTarget();    // and waits briefly before the next decision
  void WalkAboutOrLook();  // default behavior without a target
  void AttackOrWait();     // attacks, or stays near the target until the next attack is ready
  void AttackOnTheWay(bool isInReach);  // interrupts a movement to attack, if the next attack is ready

  IActorModel& self;
  bool isTargetMissing = false, isFirstMove = true;
};

// AI of a party member. It uses all skills except the special one, which is left to the player.
class Player final : public ActorBase {
 public:
  using ActorBase::ActorBase;
  void NextAction() override;
  void NextAttack() override;
  void NextMovingAction() override;

 private:
  bool IsManuallyControlled() const;
  void Decide();
  bool UseBattleSkill();  // false: none is ready
  int usingSkillNo = -1;  // skill to use next; -1: not chosen yet
};

std::unique_ptr<ActorBase> CreateEnemyActor(MasterConst::EnemyAiType type, IActorModel& fighter, int spawnId);

}  // namespace Velnor::Battle::Actor
