#pragma once
#include "battle/characters/actor.h"
#include "battle/characters/character_view.h"
#include "battle/characters/hit_verdict.h"

namespace Velnor::Battle {

// Connects a fighter's model, view and AI. Updates them in this order each frame, the AI only if the fighter is free to act.
class CharacterPresenterBase : public PresenterBase, public IPauseHandler, public IActionReceiver {
 public:
  Ref<CharacterModelBase> model;
  Ref<CharacterViewBase> view;
  std::unique_ptr<Actor::ActorBase> actor;
  int SkillUsedCount = 0, UniqueSkillUsedCount = 0;

  // Callbacks for the BattleManager.
  std::function<void(CharacterPresenterBase& attacker, const BattleHit& hit)> OnHit;
  std::function<void(CharacterPresenterBase& user, const BattleBuff& buff)> OnBuff;
  std::function<void(CharacterPresenterBase& fighter, Vec3 position)> OnMovedPosition;  // an action moves the fighter
  std::function<void(CharacterPresenterBase& fighter, const ActionCamera& camera)> OnCamera;

  bool IsInitialized() const override { return true; }  // also in reserve, where the object is inactive
  void Join(CharacterModelBase& model, CharacterViewBase& view);  // once, before all other calls
  void SetActor(std::unique_ptr<Actor::ActorBase> actor);
  void PlayActor() { canNextAction = true; }
  void StopActor() { canNextAction = false; }
  void SetFieldRange(const Box& range) { fieldRange = range; }
  void SetAvoidance(bool isAvoid);  // false: it neither pushes other fighters aside nor is pushed
  void Idle() { view->Play(AnimationType::Idle); }

  // Applies another fighter's hit. Returns true if it lands, even if it is blocked.
  bool HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit, const BattleHitRange* nextRange);
  const BattleHitRange* GetNextHitRange(float time) const;  // next hit of its current attack; null: none
  bool HitBuff(const BattleBuff& buff);                     // false: out of range

  virtual Task<> WaitForFailure();  // plays the defeat animation, after a running jump or skill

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
  virtual void OnDeadAnimationComplete() {}  // after the fade-out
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
  bool canNextAction = true;  // the AI is on
  int skillAreaNo = -1;       // skill whose area is shown
  Subscriptions bindings;

 private:
  void DoAction(State state);
  void MoveAnimation();
  void BlinkOut();
  void Fall();
  HitFacts GetHitFacts(const CharacterPresenterBase& attacker, const BattleHit& hit) const;
  void Die(const BattleHit& hit, Death death, bool isLeft, bool slides);
  void AddHitEffectAndSound(const DamageData& damage, const BattleHit& hit, bool isGuarded);

  Vec3 moveFrom;         // position at the start of the action's current move
  Vec3 fixedWay;         // offset at the end of a MoveToFix, where FixToMove continues
  Fighter homingTarget;  // target of a homing move
  bool wantsAttack = false;  // the current attack can be chained
  int releaseFrames = 0;       // after a release: frames left in which a hit can carry the fighter along
  bool isBlinking = false;
};

}  // namespace Velnor::Battle
