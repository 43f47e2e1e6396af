#pragma once
#include "battle/characters/actor.h"
#include "battle/characters/character_view.h"
#include "battle/characters/hit_verdict.h"

namespace Velnor::Battle {

// Joins a fighter's life, his body and his will. It steps all three, in this order, and asks his will once a frame, when nothing else
// is going on inside him.
class CharacterPresenterBase : public PresenterBase, public IPauseHandler, public IActionReceiver {
 public:
  Ref<CharacterModelBase> model;
  Ref<CharacterViewBase> view;
  std::unique_ptr<Actor::ActorBase> actor;
  int SkillUsedCount = 0, UniqueSkillUsedCount = 0;

  // Whoever leads the battle hears of these.
  std::function<void(CharacterPresenterBase& attacker, const BattleHit& hit)> OnHit;
  std::function<void(CharacterPresenterBase& user, const BattleBuff& buff)> OnBuff;
  std::function<void(CharacterPresenterBase& fighter, Vec3 position)> OnMovedPosition;  // an action carries him
  std::function<void(CharacterPresenterBase& fighter, const ActionCamera& camera)> OnCamera;

  bool IsInitialized() const override { return true; }  // also on the bench, where no frame reaches him
  void Join(CharacterModelBase& model, CharacterViewBase& view);
  void SetActor(std::unique_ptr<Actor::ActorBase> actor);
  void PlayActor() { canNextAction = true; }
  void StopActor() { canNextAction = false; }
  void SetFieldRange(const Box& range) { fieldRange = range; }
  void SetAvoidance(bool isAvoid);
  void Idle() { view->Play(AnimationType::Idle); }

  // A blow of another fighter's. True: it has landed, even on a guard.
  bool HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit, const BattleHitRange* nextRange);
  const BattleHitRange* GetNextHitRange(float time) const;  // of his attack
  bool HitBuff(const BattleBuff& buff);                     // whether it reaches him

  virtual Task<> WaitForFailure();  // the battle is lost

  void OnFrame() override;
  void OnLateFrame() override;
  void Pause() override;
  void Resume() override;
  void OnHitStopStart(float) override { CharacterPresenterBase::Pause(); }
  void OnHitStopEnd() override { CharacterPresenterBase::Resume(); }

 protected:
  virtual void PlayBattleSkill(const AttackData& attack);
  virtual void OnFinishSkill(bool isCancel, bool withCallEvent);
  virtual void OnAttackSucceeded(const BattleHit& hit);
  virtual void DeadAction() = 0;
  virtual void OnDeadAnimationComplete() {}  // he has faded out
  virtual void MovingAction();
  virtual void OnLanded() {}
  virtual void OnJoined() {}
  virtual void ClampToField();
  virtual void HitFieldWall(Vec3 wall) { model->HitFieldWallAction(fieldRange.center, wall); }
  void ShowHp();
  void Enter(State state) { model->SetActiveNavMeshAgent(false, state); }

  void OnBattleHit(BattleHit& hit) override;
  void OnBattleRelease(bool isThrow) override;
  void OnBattleBuff(BattleBuff& buff) override;
  void OnBattleHitVibration(const BattleHitVibration& vibration) override;
  void OnMove(const BattleMoveBehaviour& move, float share) override;
  void OnAttackCancellable() override;
  void OnChaseLaunchStandby() override;
  void OnPauseEvent(bool isPause) override;
  void OnShowSkillArea(bool isShow) override;
  void OnSkillCamera(const ActionCamera& camera) override { if (OnCamera) OnCamera(*this, camera); }
  void OnEffect(const ActionEffect& effect) override { view->PlayEffect(effect); }
  void OnTimelineCompleted() override;
  void OnAnimationCompleted() override;

  Box fieldRange;
  bool canNextAction = true;
  int skillAreaNo = -1;
  Subscriptions bindings;

 private:
  void DoAction(State state);
  void MoveAnimation();
  void BlinkOut();
  void Fall();
  HitFacts See(const CharacterPresenterBase& attacker, const BattleHit& hit) const;
  void Die(const BattleHit& hit, Death death, bool isLeft, bool slides);
  void AddHitEffectAndSound(const DamageData& damage, const BattleHit& hit, bool isGuarded);

  Vec3 moveFrom;         // where he stood as the action began to carry him
  Vec3 fixedWay;         // where one has left him whom the next one takes on
  Fighter homingTarget;  // whom it carries him to
  bool wantsAttack = false;  // his blow may lead to another
  int letGoFrames = 0;       // in which a blow may still take him along whom somebody has let go
  bool isBlinking = false;
};

}  // namespace Velnor::Battle
