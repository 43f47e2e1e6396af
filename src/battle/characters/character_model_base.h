#pragma once
#include "battle/characters/direction.h"
#include "battle/characters/search_manager.h"
#include "battle/rules/damage.h"
#include "battle/rules/nav_agent.h"
#include "battle/rules/states.h"
#include "battle/timeline/action_lists.h"

namespace Velnor::Battle {

class CharacterModelBase;
using IActorModel = CharacterModelBase;  // name that the AI uses
using Fighter = Ref<CharacterModelBase>;

// Base class of a fighter's model: HP, position and current action, without rendering. Its presenter updates it and observes its state.
class CharacterModelBase : public ModelBase {
 public:
  // Observable state.
  Observable<State> CurrentState{this};
  Observable<int> CurrentHp{this}, NotifySkillNo{this, -1};  // skill about to be used; -1: none
  Observable<int> CurrentDownLevel{this};                    // 0: not down; 1 to 4: remaining time on the ground
  Observable<bool> IsUsingSkill{this}, CurrentAerial{this};
  Observable<Direction> CurrentMoveDirection{this, Direction::Right}, CurrentLookDirection{this, Direction::Right};
  Observable<MoveMotionType> CurrentMoveMotion{this};
  ObservableList<float> SkillCoolEndTimes{this};             // battle time
  Subject<DamageData> PopDamageObservable{this};             // also for heals

  Battle::CharacterParameter CharacterParameter;
  Ref<Battle::BuffRateCalculater> BuffRateCalculater;
  NavAgent agent;  // moves the fighter on the ground; holds its position, also in the air

  // Setup. Initialize() is called once per object, the next three for each fighter that uses it.
  void Initialize() override;
  void SetCharacterParameter(const Battle::CharacterParameter& parameter, float zombieTimeMax = 5);
  void Load(std::shared_ptr<const BattlePlayableAssetList> actions, std::shared_ptr<const BattleSkillAssetList> skills);
  void SetSearchManager(const SearchManager* manager) { search = manager; }
  virtual void Recover();  // revives with full HP, when the player continues after a defeat
  void ManualUpdate(float seconds);

  // ---------------------------------------------------------------- state
  virtual bool IsBoss() const { return false; }
  virtual bool IsAlive() const { return *CurrentHp > 0; }
  virtual bool IsZombie() const;  // defeated, but can still be hit
  virtual bool IsReserve() const { return false; }  // not on the field
  virtual bool IsFieldInside() const { return now.isFieldInside; }
  void SetFieldInside(bool value) { now.isFieldInside = value; }
  bool IsAerial() const { return *CurrentAerial; }
  bool IsDown() const { return now.isDown; }
  bool IsDownStandby() const;  // falling or getting up
  bool IsAttackWaiting() const { return now.attackIntervalTime > 0; }
  virtual bool IsIgnoreHitAttack() const;  // hits are ignored
  virtual bool IsHyperArmor() const;       // hits cause damage, but no reaction
  bool IsPaused() const { return now.pauseCount > 0; }
  bool IsBlow() const { return now.isBlow; }
  bool IsJump() const { return now.isJump; }
  bool IsForceMove() const { return now.way == Way::Forced; }
  bool IsLookingLeft() const { return DirectionExtension::IsLeft(*CurrentLookDirection); }
  bool IsUsingSpSkill() const { return *IsUsingSkill && now.attack.AttackType == AttackType::SpSkill; }
  int MaxHp() const { return CharacterParameter.HP; }
  int PreviousHp() const { return now.previousHp; }
  float CurrentHpRate() const { return MaxHp() < 1 ? 0 : static_cast<float>(*CurrentHp) / MaxHp(); }
  DeadType CauseOfDeadType() const { return now.causeOfDead; }
  Vec3 CurrentPosition() const { return agent.position; }
  Box GetBounds() const { return {CurrentPosition() + Vec3(0, 1.25f), {1, 2.5f, 1}}; }
  virtual Color SkillAreaColor() const = 0;
  virtual Color HpGaugeColor() const = 0;

  // ---------------------------------------------------------------- damage
  virtual void AddDamage(const DamageData& damage);
  virtual void AddDownTime(const DamageData& damage, bool isDownAttack, int frames);
  void HealHp(int heal);
  void SetDamageState(DamageType type, bool isBlow, bool isKnockBack, bool isGuard);
  void NextDamageState();  // when the reaction's animation has ended, or after landing
  void SetDeadState(bool isUsingSkill) { now.causeOfDead = isUsingSkill ? DeadType::Skill : DeadType::Attack; }
  void HitComboFinish();  // a defeated fighter can't be hit any longer
  void SetGuardTime(float seconds) { now.guardTime = seconds; }
  void ResetDownLevel();
  bool TakeHit(int hitId);  // false: this hit has already been counted

  // ---------------------------------------------------------------- movement
  virtual void ChangeState(State state);
  void SetActiveNavMeshAgent(bool isMoving, State state);  // changes the state; isMoving: allows movement on the ground, else stops it
  void SetPosition(Vec3 position);
  void Move(Vec3 position) { Move(position, MaxSpeed()); }
  void Move(Vec3 position, float speed, bool withSearch = false);  // withSearch: switches to the first target in sight
  void Move(const Fighter& target);
  void MoveBehind(const Fighter& target);                  // walks to half its search distance from the target
  void MoveFarDistance(const Fighter& target, float distance);
  void MoveRandom();
  void ForceMove(Vec3 position, float speed);              // ignores targets, player input and the edge of the field
  void TribeMove(Vec3 position);                           // runs to its position for the team finisher
  void Dash(Vec2 stick, float rate);                       // virtual stick; rate: share of the maximum speed
  void Wait(float seconds);
  void Jump(Vec3 force);
  void ChaseJump();                                        // jumps after the launched target
  void Blow(Vec3 force);                                   // thrown into the air
  void KnockBack(float distance, bool isLeft, DamageType type, float seconds);
  void Dodge(Direction direction);
  void AerialDodge(Direction direction);
  void AerialCancel();                                     // ends a jump or throw without landing
  void HitFieldWallAction(Vec3 center, Vec3 wall);         // reaction to the edge of the field at `wall`
  void LookAt(Vec3 position);
  void LookAt(const Fighter& target) { LookAt(target->CurrentPosition()); }
  Direction GetDirection(Vec3 position) const { return DirectionExtension::ToDirection(position - CurrentPosition()); }
  void PauseAgent() { ++now.pauseCount; }
  void ResumeAgent() { now.pauseCount = std::max(now.pauseCount - 1, 0); }
  float MaxSpeed() const { return CharacterParameter.Agility; }
  float WalkSpeed() const { return MaxSpeed() / 3 * 2; }

  // ---------------------------------------------------------------- attacks
  const Fighter& Target() const { return now.target; }
  void SetTarget(const Fighter& target) { now.target = target; }
  const AttackData& GetAttackData() const { return now.attack; }
  void Attack(const Fighter& target);  // during another attack, it is queued until that one can be canceled
  void AerialAttack(const Fighter& target);
  virtual void LaunchAttack(const Fighter& target);
  void DownAttack(const Fighter& target);
  void AppearanceAttack();
  bool EnableAttackCancellable();      // starts the queued attack; true: none queued, the AI may chain one
  void SuccessAttack() { now.isAttackSucceeded = now.canHitVibration = true; }
  bool IsAttackSucceeded() const { return now.isAttackSucceeded; }
  // True once after each hit: the attack may shake the camera.
  bool HitVibration() { return std::exchange(now.canHitVibration, false); }
  void ClearAttackSucceeded();
  bool HasNextNormalAttack() const;
  bool HasNextAerialAttack() const;
  bool CheckTargetStatus(const Fighter& target) const;  // the target can still be hit
  bool CanAttack(const Fighter& target) const;
  bool CanAerialAttack(const Fighter& target) const;
  bool CanLaunchAttack(const Fighter& target) const;
  bool CanDownAttack(const Fighter& target) const;
  bool CanChaseJump(const Fighter& target) const;
  Fighter SearchAttackRangeEnemy() const;
  virtual Fighter Search() const = 0;     // nearest target on the field
  virtual Fighter SearchNear() = 0;       // target in sight
  virtual Fighter SearchFront(float distance) const = 0;
  virtual bool SearchLineHitCheck(const Fighter& target, float distance) const = 0;
  int SearchFrontDistance() const { return CharacterParameter.SearchFront; }

  // ---------------------------------------------------------------- skills (0: the special skill)
  virtual bool CanUseBattleSkill(int skillNo) const;
  virtual bool IsCoolingBattleSkill(int skillNo) const;
  virtual int GetSkillNoRandom() const;  // a skill that is ready; -1: none
  virtual bool IsStrongSkill(const CharacterModelBase& attacker) const = 0;  // its current skill can't be interrupted by the attacker
  void UseBattleSkill(int skillNo);
  void CancelBattleSkill() { IsUsingSkill.Set(false); }
  void NotifyBattleSkill(int skillNo) { NotifySkillNo.Set(skillNo); }
  int GetBattleSkillCoolTime(int skillNo) const;
  const BattleHitRangeData* GetBattleSkillRange(int skillNo) const;

  // ---------------------------------------------------------------- grabs and launches
  void HoldCharacter(const Fighter& target) { now.held = target; }
  bool IsHold(const CharacterModelBase& other) const { return now.held.Get() == &other; }
  bool HasHoldCharacter() const { return now.held && *now.held->CurrentState != State::Throw; }
  void ReleaseCharacter() { ReleaseHeld(State::Release); }
  void ThrowCharacter() { ReleaseHeld(State::Throw); }
  void LaunchCharacter(const Fighter& target, float seconds);  // seconds: time to start a ChaseJump()
  bool IsLaunch(const CharacterModelBase& other) const { return now.launched.Get() == &other; }
  bool HasLaunchCharacter() const { return bool(now.launched); }
  void ClearLaunchCharacter();
  bool IsLaunchTarget(const CharacterModelBase& other) const;  // false: the launch attack has another target within reach
  void SetChaseLaunchStandby(bool value) { now.isChaseLaunchStandby = value; }

 protected:
  // Kind of movement; see Move() and the functions after it.
  enum class Way { Straight, Searching, Homing, Random, Behind, Away, Forced };
  // Internal state; reset when the fighter is set up or revived.
  struct Condition {
    int pauseCount = 0;
    bool isFieldInside = false;
    // damage
    int previousHp = 0;
    int zombieHits = 0;    // normal attacks that have hit it since its defeat
    float zombieTime = 0;  // battle time until which it can still be hit after its defeat
    DeadType causeOfDead{};
    DamageType damageType{};
    bool isDown = false, isAerialGuard = false;
    bool hasRisen = false;  // has got up and not attacked since
    float downTime = 0, guardTime = 0;
    std::vector<int> hitIds;  // of recent hits, see TakeHit()
    // in the air: start position, initial velocity, seconds since then
    bool isBlow = false, isJump = false;
    Vec3 from, force;
    float airTime = 0;
    bool isAerialCombo = false, isAerialComboFinish = false;  // floats during aerial attacks
    float aerialComboTime = 0;
    // on the ground
    Way way{};
    float waitTime = 0, dashTime = 0;
    Vec3 dashFrom, dashTo;
    // attacks
    Fighter target, held, launched;
    Fighter reservedAttack, reservedLaunch, reservedAerial, reservedDown;  // targets of queued attacks; null: none queued
    float targetDistance = 0, chaseJumpTime = 0, attackIntervalTime = 0;
    bool canAttackCancel = false, isAttackSucceeded = false, canHitVibration = false, isChaseLaunchStandby = false;
    int nextNormalAttack = 0, nextAerialAttack = 0;
    AttackData attack;
  };
  Condition now;
  const SearchManager* search = nullptr;
  std::shared_ptr<const BattlePlayableAssetList> actions;
  std::shared_ptr<const BattleSkillAssetList> skillActions;
  float zombieTimeMax = 5;  // seconds for which a defeated fighter can still be hit

  static float BattleTime();
  virtual float AttackWaitTime() const { return CharacterParameter.AttackWaitTime; }
  virtual void UpdateIntervalTime(float seconds);
  virtual MoveMotionType CheckMoveMotionType(float speed, float shuffle) const;
  virtual void MoveContinue();
  virtual void NextAiSkillCoolTime() {}
  void Go(State state, float speed, Way way = Way::Straight);
  void SetDestination(const Fighter& target, float distance);
  bool Reaches(const AttackAsset& attack, const CharacterModelBase& target) const;

 private:
  void ResetState();
  void Begin(const AttackAsset& attack, AttackType type, bool isCombination, State state);
  void SetAttackData(const AttackAsset& attack, AttackType type, bool isCombination);
  void SetAttackData(int skillNo);
  void ReleaseHeld(State state);
  void TakeOff(Vec3 force);
  void UpdateAir(float seconds);
  void Land();
  void UpdateMove();
  void NextMoveState(bool isStop);
  void UpdateLookDirectionAndMotion(float speed);
  void SetDownLevel();
  const AttackAsset* SkillAsset(int skillNo) const;
};

}  // namespace Velnor::Battle
