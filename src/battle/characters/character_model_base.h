#pragma once
#include "battle/characters/direction.h"
#include "battle/characters/search_manager.h"
#include "battle/rules/damage.h"
#include "battle/rules/nav_agent.h"
#include "battle/rules/states.h"
#include "battle/timeline/action_lists.h"

namespace Velnor::Battle {

class CharacterModelBase;
using IActorModel = CharacterModelBase;  // as those who decide see a fighter
using Fighter = Ref<CharacterModelBase>;

// One fighter: his life, his place, and what he is doing. It shows nothing. His presenter steps it, and hears of each new state.
class CharacterModelBase : public ModelBase {
 public:
  // What others watch.
  Observable<State> CurrentState{this};
  Observable<int> CurrentHp{this}, NotifySkillNo{this, -1};  // the skill that he is about to use
  Observable<int> CurrentDownLevel{this};                    // 0: he stands; up to 4: how long he still lies
  Observable<bool> IsUsingSkill{this}, CurrentAerial{this};
  Observable<Direction> CurrentMoveDirection{this, Direction::Right}, CurrentLookDirection{this, Direction::Right};
  Observable<MoveMotionType> CurrentMoveMotion{this};
  ObservableList<float> SkillCoolEndTimes{this};             // on the battle's clock
  Subject<DamageData> PopDamageObservable{this};             // healings too

  Battle::CharacterParameter CharacterParameter;
  Ref<Battle::BuffRateCalculater> BuffRateCalculater;
  NavAgent agent;  // takes him over the ground; his place is there, in the air too

  // Once for each object, then once for each fighter who uses it.
  void Initialize() override;
  void SetCharacterParameter(const Battle::CharacterParameter& parameter, float zombieTimeMax = 5);
  void Load(std::shared_ptr<const BattlePlayableAssetList> actions, std::shared_ptr<const BattleSkillAssetList> skills);
  void SetSearchManager(const SearchManager* manager) { search = manager; }
  virtual void Recover();  // stands up with all his life, when the party goes on
  void ManualUpdate(float seconds);

  // ---------------------------------------------------------------- how he is
  virtual bool IsBoss() const { return false; }
  virtual bool IsAlive() const { return *CurrentHp > 0; }
  virtual bool IsZombie() const;  // beaten, but he can still be struck
  virtual bool IsReserve() const { return false; }  // on the bench
  virtual bool IsFieldInside() const { return now.isFieldInside; }
  void SetFieldInside(bool value) { now.isFieldInside = value; }
  bool IsAerial() const { return *CurrentAerial; }
  bool IsDown() const { return now.isDown; }
  bool IsDownStandby() const;  // falls, or gets up
  bool IsAttackWaiting() const { return now.attackIntervalTime > 0; }
  virtual bool IsIgnoreHitAttack() const;  // blows pass through him
  virtual bool IsHyperArmor() const;       // they hurt, but don't stop him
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

  // ---------------------------------------------------------------- blows that he takes
  virtual void AddDamage(const DamageData& damage);
  virtual void AddDownTime(const DamageData& damage, bool isDownAttack, int frames);
  void HealHp(int heal);
  void SetDamageState(DamageType type, bool isBlow, bool isKnockBack, bool isGuard);
  void NextDamageState();  // a motion has ended, or he has come down
  void SetDeadState(bool isUsingSkill) { now.causeOfDead = isUsingSkill ? DeadType::Skill : DeadType::Attack; }
  void HitComboFinish();
  void SetGuardTime(float seconds) { now.guardTime = seconds; }
  void ResetDownLevel();
  bool TakeHit(int hitId);  // false: it has struck him already

  // ---------------------------------------------------------------- ways
  virtual void ChangeState(State state);
  void SetActiveNavMeshAgent(bool isMoving, State state);
  void SetPosition(Vec3 position);
  void Move(Vec3 position) { Move(position, MaxSpeed()); }
  void Move(Vec3 position, float speed, bool withSearch = false);  // on the way he turns to whom he sees
  void Move(const Fighter& target);
  void MoveBehind(const Fighter& target);                  // keeps at half his reach
  void MoveFarDistance(const Fighter& target, float distance);
  void MoveRandom();
  void ForceMove(Vec3 position, float speed);              // whatever happens
  void TribeMove(Vec3 position);                           // runs to where the party strikes together
  void Dash(Vec2 stick, float rate);                       // as the player's thumb says
  void Wait(float seconds);
  void Jump(Vec3 force);
  void ChaseJump();                                        // after whom he has launched
  void Blow(Vec3 force);
  void KnockBack(float distance, bool isLeft, DamageType type, float seconds);
  void Dodge(Direction direction);
  void AerialDodge(Direction direction);
  void AerialCancel();
  void HitFieldWallAction(Vec3 center, Vec3 wall);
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
  void Attack(const Fighter& target);  // asked for too early, it waits until the one before lets it
  void AerialAttack(const Fighter& target);
  virtual void LaunchAttack(const Fighter& target);
  void DownAttack(const Fighter& target);
  void AppearanceAttack();
  bool EnableAttackCancellable();      // true: nothing was waiting, whoever decides may go on
  void SuccessAttack() { now.isAttackSucceeded = now.canHitVibration = true; }
  bool IsAttackSucceeded() const { return now.isAttackSucceeded; }
  bool HitVibration() { return std::exchange(now.canHitVibration, false); }
  void ClearAttackSucceeded();
  bool HasNextNormalAttack() const;
  bool HasNextAerialAttack() const;
  bool CheckTargetStatus(const Fighter& target) const;
  bool CanAttack(const Fighter& target) const;
  bool CanAerialAttack(const Fighter& target) const;
  bool CanLaunchAttack(const Fighter& target) const;
  bool CanDownAttack(const Fighter& target) const;
  bool CanChaseJump(const Fighter& target) const;
  Fighter SearchAttackRangeEnemy() const;
  virtual Fighter Search() const = 0;     // whom to go for
  virtual Fighter SearchNear() = 0;       // whom he sees
  virtual Fighter SearchFront(float distance) const = 0;
  virtual bool SearchLineHitCheck(const Fighter& target, float distance) const = 0;
  int SearchFrontDistance() const { return CharacterParameter.SearchFront; }

  // ---------------------------------------------------------------- skills: the first one is the special one
  virtual bool CanUseBattleSkill(int skillNo) const;
  virtual bool IsCoolingBattleSkill(int skillNo) const;
  virtual int GetSkillNoRandom() const;  // one that is ready, or -1
  virtual bool IsStrongSkill(const CharacterModelBase& attacker) const = 0;  // his skill beats what the other one does
  void UseBattleSkill(int skillNo);
  void CancelBattleSkill() { IsUsingSkill.Set(false); }
  void NotifyBattleSkill(int skillNo) { NotifySkillNo.Set(skillNo); }
  int GetBattleSkillCoolTime(int skillNo) const;
  const BattleHitRangeData* GetBattleSkillRange(int skillNo) const;

  // ---------------------------------------------------------------- whom he holds, and whom he has struck into the air
  void HoldCharacter(const Fighter& target) { now.held = target; }
  bool IsHold(const CharacterModelBase& other) const { return now.held.Get() == &other; }
  bool HasHoldCharacter() const { return now.held && *now.held->CurrentState != State::Throw; }
  void ReleaseCharacter() { LetGo(State::Release); }
  void ThrowCharacter() { LetGo(State::Throw); }
  void LaunchCharacter(const Fighter& target, float seconds);
  bool IsLaunch(const CharacterModelBase& other) const { return now.launched.Get() == &other; }
  bool HasLaunchCharacter() const { return bool(now.launched); }
  void ClearLaunchCharacter();
  bool IsLaunchTarget(const CharacterModelBase& other) const;
  void SetChaseLaunchStandby(bool value) { now.isChaseLaunchStandby = value; }

 protected:
  enum class Way { Straight, Searching, Homing, Random, Behind, Away, Forced };
  // All that a fight changes, besides what others watch.
  struct Condition {
    int pauseCount = 0;
    bool isFieldInside = false;
    // blows
    int previousHp = 0, zombieHits = 0;
    float zombieTime = 0;
    DeadType causeOfDead{};
    DamageType damageType{};
    bool isDown = false, isAerialGuard = false;
    bool hasRisen = false;  // and not struck since
    float downTime = 0, guardTime = 0;
    std::vector<int> hitIds;
    // in the air: from where, how hard, since when
    bool isBlow = false, isJump = false;
    Vec3 from, force;
    float airTime = 0;
    bool isAerialCombo = false, isAerialComboFinish = false;  // he hangs there while he strikes
    float aerialComboTime = 0;
    // on the ground
    Way way{};
    float waitTime = 0, dashTime = 0;
    Vec3 dashFrom, dashTo;
    // attacks
    Fighter target, reservedAttack, reservedLaunch, reservedAerial, reservedDown, held, launched;
    float targetDistance = 0, chaseJumpTime = 0, attackIntervalTime = 0;
    bool canAttackCancel = false, isAttackSucceeded = false, canHitVibration = false, isChaseLaunchStandby = false;
    int nextNormalAttack = 0, nextAerialAttack = 0;
    AttackData attack;
  };
  Condition now;
  const SearchManager* search = nullptr;
  std::shared_ptr<const BattlePlayableAssetList> actions;
  std::shared_ptr<const BattleSkillAssetList> skillActions;
  float zombieTimeMax = 5;  // how long a beaten one can still be struck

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
  void BeginAnew();
  void Begin(const AttackAsset& attack, AttackType type, bool isCombination, State state);
  void SetAttackData(const AttackAsset& attack, AttackType type, bool isCombination);
  void SetAttackData(int skillNo);
  void LetGo(State state);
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
