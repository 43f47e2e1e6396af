#pragma once
#include <memory>

#include "battle/characters/character_model_base.h"
#include "common/constants/battle.h"

// Who decides what a fighter does next. His presenter asks, never in the middle of something.
namespace Velnor::Battle::Actor {

class ActorBase {
 public:
  explicit ActorBase(IActorModel& self) : self(self) {}
  virtual ~ActorBase() = default;

  virtual int AvoidancePriority() const { return 50; }  // whoever has the higher number makes room
  virtual Battle::GuardExType GuardExType() const { return Battle::GuardExType::None; }
  virtual void NextAction() {}        // he has nothing to do
  virtual void NextAttack() {}        // his blow may lead to another
  virtual void NextMovingAction() {}  // he is on his way, or waits

  const Fighter& Target() const { return self.Target(); }
  void SetTarget(const Fighter& target);
  void SetTargetDistance(const Fighter& target);

  bool isAttackable = true;     // the others keep away meanwhile
  bool isControllable = false;  // the player steers him
  float targetDistance = 100, moveFarDistance = 0;

 protected:
  bool HasTarget() const { return Target() && Target()->IsAlive() && !Target()->IsReserve(); }
  void Approach();         // from outside the field
  void LookForTarget();    // and think again a moment later
  void WalkAboutOrLook();  // what most do without a target
  void AttackOrWait();     // at his side
  void AttackOnTheWay(bool isInReach);

  IActorModel& self;
  bool isTargetMissing = false, isFirstMove = true;
};

// A member of the party. He uses his skills by himself, but for the special one.
class Player final : public ActorBase {
 public:
  using ActorBase::ActorBase;
  void NextAction() override;
  void NextAttack() override;
  void NextMovingAction() override;

 private:
  bool IsSteered() const;
  void Decide();
  bool UseBattleSkill();  // false: none is ready
  int usingSkillNo = -1;
};

std::unique_ptr<ActorBase> CreateEnemyActor(MasterConst::EnemyAiType type, IActorModel& fighter, int spawnId);

}  // namespace Velnor::Battle::Actor
