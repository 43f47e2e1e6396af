/*
 * Adds the rules of party members and enemies to the common fighter model. For a party member,
 * attack input becomes the attack that fits the situation, or a fast run to an enemy further away
 * with the attack reserved in now; other methods handle the change between field and reserve and
 * limit skills. An enemy instead slows down its decisions with the timers in since, which
 * UpdateIntervalTime advances and a change of state resets. Both override checks that the base
 * model also has, so calls with an explicit CharacterModelBase:: skip the rules added here.
 */
#include "battle/characters/character_model.h"

#include "common/color_type.h"
#include "common/utility.h"
#include "framework/events.h"

namespace Velnor::Battle {

using namespace StateExtension;
using enum State;

static bool IsPartyUsingSkill() {
  // Without a battle, nobody counts as using a skill.
  const auto* battle = BattleServiceLocator::GetBattleDataProvider();
  return battle && battle->IsBattleSkilledInPlayers();
}

// ---------------------------------------------------------------- reserve and field

void CharacterModel::SetUserControl(bool enable) {
  // Compares with the old value, so it must come before Set. The wait starts only when a living
  // fighter loses control: at battle time 30 with a ChangeWaitTime of 10, CanChange refuses until
  // 40.
  if (*IsUserControllable && !enable && IsAlive()) ChangeWaitEndTime.Set(BattleTime() + CharacterParameter.ChangeWaitTime);
  IsUserControllable.Set(enable);
}

bool CharacterModel::CanChange() const {
  return !*IsUserControllable && IsAlive() && *ChangeWaitEndTime <= BattleTime() && !IsPartyUsingSkill();
}
bool CharacterModel::IsCharacterChange() const { return !isCharacterChanging && StateExtension::IsCharacterChange(*CurrentState); }
bool CharacterModel::IsFireTribeFinish() const {
  return IsAlive() && !IsDown() && !IsAerial() && !isReserve && !isPlayingTribeFinish && !isCharacterChanging &&
         StateExtension::IsTribeFinish(*CurrentState);
}

void CharacterModel::GoPlayground() {
  isReserve = false;
  BuffRateCalculater->CheckBuffLimit(ToInt(BattleTime()));
}

void CharacterModel::GoBackyard(bool runsOff) {
  isReserve = true;
  // A living fighter runs towards a point 40 units to the left, from x = 12 to -28, at five times
  // its speed. Otherwise its agent is switched off on the spot. Observers are told in both cases.
  if (runsOff && IsAlive()) Move(CurrentPosition() + Vec3(-40, 0), MaxSpeed() * 5);
  else SetActiveNavMeshAgent(false, State::Wait);
  OnChangeCharacterObservable.Send();
}

void CharacterModel::TribeStandby(Vec3 position) {
  isReserve = false;
  SetPosition(position);
}

void CharacterModel::Recover() {
  // CanChange accepts an end time equal to the current one, so the wait is over at once.
  ChangeWaitEndTime.Set(BattleTime());
  isCharacterChanging = isPlayingTribeFinish = isLaunchStandby = reserveLaunch = false;
  CharacterModelBase::Recover();
}

void CharacterModel::ChangeState(State state) {
  // Remembers that damage came in, for CheckRepeatLaunch.
  if (state == Damage) reserveLaunch = true;
  CharacterModelBase::ChangeState(state);
}

// ---------------------------------------------------------------- player input

static constexpr float homingSpeed = 3;

void CharacterModel::StartHomingMove(const Fighter& target) {
  // A fighter that is already running to a target keeps its course and speed.
  if (*CurrentState == MoveTarget) return;
  Move(target);
  agent.speed = MaxSpeed() * homingSpeed;
  // Needs the destination that Move has just set. The velocity is set directly so that the run
  // begins at full speed: with a way of (3, 0, 4) and a speed of 6, it is (3.6, 0, 4.8). A way of
  // length 0 is skipped, as it would divide by zero.
  const Vec3 way = agent.destination - CurrentPosition();
  if (way.Length() > 0) agent.SetVelocity(way * (agent.speed / way.Length()));
  now.way = Way::Homing;
}

Fighter CharacterModel::SearchHomingTarget(State state) const {
  // The reach comes from the first normal attack, so there must be at least one. States other than
  // Attack and LaunchAttack throw.
  const auto* attack = state == State::Attack         ? &actions->NormalAttacks.front()
                       : state == State::LaunchAttack ? &actions->LaunchAttack
                                                      : throw InvalidOperation("指定したStateは範囲を持っていません");
  return search->SearchEnemy(*this, attack->Range->HomingRange);
}

Fighter CharacterModel::HomingAttack(const Fighter& target) {
  // The cases below run from the most specific to the most general, and their order decides which
  // attack an input becomes. The result is the fighter that the input finally applies to, which
  // can differ from the given target. The interval restarts even if no attack follows.
  now.attackIntervalTime = 0;
  // A launched target is chased first. During a skill, this has to wait for isChaseLaunchStandby.
  if (now.launched && !IsJump() && (!*IsUsingSkill || now.isChaseLaunchStandby)) return ChaseJump(), target;
  if (IsAerialAttackable(*CurrentState)) {
    if (HasNextAerialAttack()) AerialAttack(target);
    return target;
  }
  if (IsJump() || !IsAttackable(*CurrentState)) return target;
  if (CanDownAttack(target)) {
    // An enemy found in attack range takes precedence over the one on the ground.
    const Fighter standing = SearchAttackRangeEnemy();
    if (!standing) return DownAttack(target), target;
    Attack(standing);
    return standing;
  }
  // During an attack, input only continues the chain. Returning here in any case keeps a finished
  // chain from turning into a homing run.
  if (*CurrentState == State::Attack) {
    if (HasNextNormalAttack()) Attack(target);
    return target;
  }
  if (CanAttack(target)) {
    LookAt(target);
    return Attack(target), target;
  }
  // The target is out of reach, so another enemy within the homing range is tried. If there is
  // none, the attack is carried out on the spot.
  const Fighter other = SearchHomingTarget(State::Attack);
  if (!other) return Attack(target), target;
  LookAt(other);
  // Still too far away: the enemy is reserved by whether it is down, and the fighter runs to it.
  if (CanAttack(other)) return Attack(other), other;
  (other->IsDown() ? now.reservedDown : now.reservedAttack) = other;
  StartHomingMove(other);
  return other;
}

Fighter CharacterModel::HomingLaunchAttack(const Fighter& target) {
  now.attackIntervalTime = 0;
  if (IsJump() || !IsLaunchAttackable(*CurrentState) || !actions->LaunchAttack) return target;
  if (!CanLaunchAttack(target)) {
    const Fighter other = SearchHomingTarget(State::LaunchAttack);
    // An airborne enemy isn't worth a run for a launch, so the attack is done on the spot, as
    // without an enemy.
    if (!other || other->IsAerial()) return LaunchAttack(target), target;
    LookAt(other);
    if (CanLaunchAttack(other)) return LaunchAttack(other), other;
    now.reservedLaunch = other;
    StartHomingMove(other);
    return other;
  }
  LaunchAttack(target);
  return target;
}

void CharacterModel::LaunchAttack(const Fighter& target) {
  isLaunchStandby = true;
  CharacterModelBase::LaunchAttack(target);
}

bool CharacterModel::CheckRepeatLaunch() {
  // The exchange comes last, so reserveLaunch is used up only when the other conditions hold.
  // Otherwise it stays set for a later call.
  return IsLaunchAttackable(*CurrentState) && isLaunchStandby && std::exchange(reserveLaunch, false);
}

void CharacterModel::DodgeAction(Direction direction) {
  if (IsJump()) AerialDodge(direction);
  else Dodge(direction);
}

// ---------------------------------------------------------------- skills and damage

bool CharacterModel::CanUseBattleSkill(int skillNo) const {
  // IsPartyUsingSkill makes skills exclusive within the party: while one member uses one, the
  // others can't start theirs.
  return CharacterModelBase::CanUseBattleSkill(skillNo) && !isReserve && !isCharacterChanging && !IsBlow() && !IsDown() && IsAlive() &&
         !IsCanNotUseSkillState(*CurrentState) && !IsPartyUsingSkill() && !isPlayingTribeFinish && !*IsUsingSkill &&
         !IsCoolingBattleSkill(skillNo);
}
bool CharacterModel::IsCoolingBattleSkill(int skillNo) const {
  // A negative number means that no skill was chosen, so it counts as cooling down.
  if (skillNo < 0 || CharacterModelBase::IsCoolingBattleSkill(skillNo)) return true;
  // useAiSkillTime holds back all skills of the AI together. Manual control and requested skills
  // ignore it.
  return !isManualControl && !isRequestSkill && useAiSkillTime > BattleTime();
}
int CharacterModel::GetSkillNoRandom() const {  // never the special skill, which is left to the player
  const int skillNo = CharacterModelBase::GetSkillNoRandom();
  if (skillNo != 0) return skillNo;
  // Skill 0 is replaced by the first usable one of 1 and 2. The base checks are used on purpose of
  // choosing only, so the party's exclusivity and the AI's wait don't count here.
  for (int other : {1, 2})
    if (CharacterModelBase::CanUseBattleSkill(other) && !CharacterModelBase::IsCoolingBattleSkill(other)) return other;
  return -1;
}
bool CharacterModel::IsStrongSkill(const CharacterModelBase& attacker) const {
  // Between skills of the same kind, a party member's counts as strong. It loses only with a
  // normal skill against a special one.
  return *IsUsingSkill && (IsUsingSpSkill() || !attacker.IsUsingSpSkill());
}

void CharacterModel::AddDownTime(const DamageData&, bool isDownAttack, int frames) {
  // Replaces the time instead of adding to it, with at most 7 s: 9 s become 7. A down attack
  // leaves it unchanged, so it can't keep a fighter on the ground for longer.
  if (!isDownAttack) now.downTime = std::min(Utility::ToSeconds(frames), 7.0f);
}

Color CharacterModel::SkillAreaColor() const { return GetColor(ColorType::SkillAreaPlayer); }
Color CharacterModel::HpGaugeColor() const { return GetColor(ColorType::PlayerHpGauge); }

bool CharacterModel::SearchLineHitCheck(const Fighter& target, float) const {
  // The line always has the length SearchFront; the distance passed by the caller isn't used.
  const Vec3 place = CurrentPosition(), look = DirectionExtension::ToVector3(*CurrentLookDirection);
  return search->SearchLineHit(*target, place, place + look * CharacterParameter.SearchFront, 0, 0);
}

// ---------------------------------------------------------------- enemies

void EnemyModel::UpdateIntervalTime(float seconds) {
  CharacterModelBase::UpdateIntervalTime(seconds);
  // Each timer limits one kind of decision and is set back by the method that uses it.
  for (float* time : {&since.target, &since.chase, &since.motion, &since.action}) *time += seconds;
}

bool EnemyModel::CheckMoveActionAI() {
  // Allows one decision, then refuses until more than half a second has passed again.
  if (since.action <= 0.5f) return false;
  since.action = 0;
  return true;
}

MoveMotionType EnemyModel::CheckMoveMotionType(float speed, float shuffle) const {
  // Keeps the current motion for at least 0.3 s, so that small changes of speed don't make it
  // flicker.
  if (since.motion <= 0.3f) return *CurrentMoveMotion;
  since.motion = 0;
  return CharacterModelBase::CheckMoveMotionType(speed, shuffle);
}

void EnemyModel::MoveContinue() {
  if (since.chase <= 0.2f) return;
  since.chase = 0;
  CharacterModelBase::MoveContinue();
}

Fighter EnemyModel::SearchNear() {
  // A found player is kept for 2 s even if another one comes closer. An empty result isn't kept,
  // so the next call searches again.
  if (searchTarget && since.target <= 2) return searchTarget;
  since.target = 0;
  return searchTarget = search->SearchNearPlayer(*this, CharacterParameter.SearchFront, CharacterParameter.SearchRadius);
}

void EnemyModel::ChangeState(State state) {
  // Must come before the base call, while CurrentState still tells that a skill was in use.
  if (*CurrentState == BattleSkill) NotifyBattleSkill(-1);
  // Entering the same state again keeps the timers and the found target.
  if (state != *CurrentState) {
    since = {};
    searchTarget = {};
  }
  CharacterModelBase::ChangeState(state);
}

void EnemyModel::AddDamage(const DamageData& damage) {
  // Taken before the damage, so that death is announced once, by the hit that causes it, and not
  // by later hits on a dead enemy.
  const bool wasAlive = IsAlive();
  CharacterModelBase::AddDamage(damage);
  if (wasAlive && !IsAlive())
    Events::Execute<IEnemySpawnedHandler>(
        [&](auto& one) { one.OnDeadStart(SpawnId, isBoss, damage.AttackType, CurrentPosition()); });
}

bool EnemyModel::IsCoolingBattleSkill(int) const {
  // The number is ignored: while one skill cools down, the enemy can't use the others either.
  for (int skillNo : {0, 1, 2})
    if (CharacterModelBase::IsCoolingBattleSkill(skillNo)) return true;
  return false;
}

bool EnemyModel::IsStrongSkill(const CharacterModelBase& attacker) const {
  // Unlike a party member's, an enemy's skill isn't strong against one of the same kind: it needs
  // an attacker without a skill, or a special skill against a normal one. Against an Appearance
  // attack it never is.
  if (!*IsUsingSkill || attacker.GetAttackData().AttackType == AttackType::Appearance) return false;
  return !*attacker.IsUsingSkill || (IsUsingSpSkill() && !attacker.IsUsingSpSkill());
}

Color EnemyModel::SkillAreaColor() const { return GetColor(ColorType::SkillAreaEnemy); }
Color EnemyModel::HpGaugeColor() const { return GetColor(isBoss ? ColorType::BossHpGauge : ColorType::EnemyHpGauge); }

bool EnemyModel::SearchLineHitCheck(const Fighter& target, float distance) const {
  const Vec3 place = CurrentPosition();
  // The line runs along x only, to the side that the enemy faces, and takes the target's depth
  // into account.
  return search->SearchLineHit(*target, place, place + Vec3(IsLookingLeft() ? -distance : distance, 0), 0,
                               target->GetBounds().size.z);
}

}  // namespace Velnor::Battle
