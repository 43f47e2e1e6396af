/*
 * Runs one fighter's battle logic frame by frame: movement, attacks, skills, damage, flight and
 * falls. The state of a life sits in `now`, which ResetState() replaces as a whole, next to the
 * `agent` that moves the fighter on the ground. State changes go through SetActiveNavMeshAgent()
 * to ChangeState(), which cleans up after the state being left. ManualUpdate() advances timers and
 * movement, handing over to UpdateAir() during a jump or blow until Land() returns control.
 * Attacks requested too early are kept as reserved targets and started by
 * EnableAttackCancellable() or NextMoveState(). Initialize() has to run before
 * SetCharacterParameter().
 */
#include "battle/characters/character_model_base.h"

#include "common/utility.h"
#include "engine/base/random.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

using namespace StateExtension;
using enum State;

// Four times real gravity, 39.24 downwards, keeps flights short: a jump from the ground with force
// 12 peaks at about 1.83 and is back down after about 0.61 s.
static Vec3 Gravity() { return {0, -9.81f * 4}; }
static constexpr float agentRadius = 0.6f, aerialStopTime = 0.4f, downMaxSec = 7, dashSec = 0.15f, dashDistance = 3;

// Without a battle the time is 0, so end times of 0 count as already reached.
float CharacterModelBase::BattleTime() {
  const auto* battle = BattleServiceLocator::GetBattleDataProvider();
  return battle ? battle->CurrentTime() : 0;
}

// ---------------------------------------------------------------- initialization

void CharacterModelBase::Initialize() {
  // A second call must not add another calculator to the object.
  if (std::exchange(isInitialized, true)) return;
  BuffRateCalculater = &object->Add<Battle::BuffRateCalculater>();
}

void CharacterModelBase::SetCharacterParameter(const Battle::CharacterParameter& parameter, float zombieTimeMax) {
  CharacterParameter = parameter;
  this->zombieTimeMax = zombieTimeMax;
  BuffRateCalculater->ClearAll();
  ResetState();
}

// Starts a new life in the same place. Replacing `now` as a whole also drops reserved attacks,
// targets and remembered hit ids, so anything that has to survive must be saved by the caller, as
// Recover() does.
void CharacterModelBase::ResetState() {
  const auto& parameter = CharacterParameter;
  // A negative AttackWaitTime gives an interval of 999 that the base UpdateIntervalTime() doesn't
  // count down.
  now = {.previousHp = parameter.HP, .attackIntervalTime = parameter.AttackWaitTime < 0 ? 999.0f : 0.0f};
  // Saved first, because resetting the agent also wipes its position.
  const Vec3 place = agent.position;
  agent = {};
  SetPosition(place);
  CurrentHp.Set(parameter.HP);
  IsUsingSkill.Set(false);
  CurrentAerial.Set(false);
  CurrentDownLevel.Set(0);
  NotifySkillNo.Set(-1);
  SkillCoolEndTimes.Clear();
  // One entry per skill slot, so that skillNo indexes both lists. An end time of 0 means ready.
  for (std::size_t i = 0; i < parameter.BattleSkills.size(); ++i) SkillCoolEndTimes.Add(0);
}

void CharacterModelBase::Load(std::shared_ptr<const BattlePlayableAssetList> list,
                              std::shared_ptr<const BattleSkillAssetList> skillList) {
  actions = std::move(list);
  skillActions = std::move(skillList);
}

const AttackAsset* CharacterModelBase::SkillAsset(int skillNo) const {
  // The qualified call skips the overrides: an asset can be looked up even while a derived class
  // forbids using the skill. Null means an empty slot, a bad number or no loaded list.
  if (!CharacterModelBase::CanUseBattleSkill(skillNo) || !skillActions) return nullptr;
  return skillActions->Get(CharacterParameter.BattleSkills[skillNo]->AssetName);
}

void CharacterModelBase::Recover() {
  const int pauses = now.pauseCount;
  // Height is dropped, so a fighter that fell in mid-air revives on the ground.
  const Vec3 ground{agent.position.x, 0, agent.position.z};
  ResetState();
  now.pauseCount = pauses;  // pauses are ended by their owners, not by a revival
  now.previousHp = 0;
  SetPosition(ground);
  SetActiveNavMeshAgent(false, State::Recover);
}

// ---------------------------------------------------------------- state

bool CharacterModelBase::IsZombie() const { return now.zombieTime > BattleTime(); }
// Getting up, or hit in a way that keeps it lying; SetDamageState() turns hits on a lying fighter
// into type Down.
bool CharacterModelBase::IsDownStandby() const {
  return *CurrentState == Wake || (*CurrentState == Damage && now.damageType == DamageType::Down);
}
bool CharacterModelBase::IsIgnoreHitAttack() const {
  return IsReserve() || IsDownStandby() || IsOneOf(*CurrentState, {Appearance, Victory, Failure, CharacterChange});
}
// The buff gives no protection once a hit reaction, fall or grab has begun.
bool CharacterModelBase::IsHyperArmor() const {
  return BuffRateCalculater->IsHyperArmor() && !IsOneOf(*CurrentState, {Damage, Down, Hold, Release, Throw});
}

void CharacterModelBase::ChangeState(State state) {
  const State before = *CurrentState;
  if (before == State::Attack) {
    now.attackIntervalTime = AttackWaitTime();
    // Adds up to a second at random, in steps of 1/60. A wait of 0 stays 0, as for CharacterModel.
    if (now.attackIntervalTime > 0) now.attackIntervalTime += Random::Range(0, 60) / 60.0f;
  }
  // A fighter hit while lying leaves Down with time remaining. Its down time is kept, so that it
  // goes on lying after the reaction.
  if (before == Down && now.downTime <= 0) ResetDownLevel();
  // Set on leaving Wake and cleared on leaving Attack; other states don't touch it. It therefore
  // survives the walk to a target and covers just the first attack after getting up.
  if (before == Wake || before == State::Attack) now.hasRisen = before == Wake;
  if (before == BattleSkill && !now.isJump) IsUsingSkill.Set(false);
  // Every state change resets the way, so a method that wants another one has to set it
  // afterwards, as Go() does.
  now.way = Way::Straight;
  if (IsCancelChasejump(state)) ClearLaunchCharacter();
  // Each attack of a combo has to be notified, although the state stays the same.
  if (state == before && IsOneOf(state, {State::Attack, State::AerialAttack})) CurrentState.Notify();
  else CurrentState.Set(state);
}

// Stopping zeroes the velocity but leaves drivesPosition alone, so stopping at the start of a jump
// doesn't give the position back to the agent while UpdateAir() controls it.
void CharacterModelBase::SetActiveNavMeshAgent(bool isMoving, State state) {
  agent.isStopped = !isMoving;
  if (isMoving) agent.drivesPosition = true;
  else agent.SetVelocity({});
  ChangeState(state);
}

// The destination moves along, or the agent would still have the old one to head for.
void CharacterModelBase::SetPosition(Vec3 position) { agent.position = agent.destination = position; }

// ---------------------------------------------------------------- update

void CharacterModelBase::ManualUpdate(float seconds) {
  if (IsPaused()) return;
  // In the air, nothing below runs: buff limits, regeneration, attack intervals and the chase time
  // stand still until landing.
  if (now.isBlow || now.isJump) return UpdateAir(seconds);

  if (now.launched && (now.chaseJumpTime -= seconds) <= 0) ClearLaunchCharacter();
  const float time = BattleTime();
  BuffRateCalculater->CheckBuffLimit(ToInt(time));
  if (IsAlive() && !IsReserve())
    if (const int heal = BuffRateCalculater->CalcRegeneration(MaxHp(), time); heal > 0) HealHp(heal);
  agent.Step(seconds);
  UpdateIntervalTime(seconds);

  // Each call subtracts the frame time, so call it once per frame for a timer.
  const auto isOver = [&](float& left) { return (left -= seconds) <= 0; };
  switch (*CurrentState) {
    case State::Wait:
      if (isOver(now.waitTime)) SetActiveNavMeshAgent(false, None);
      break;
    case MoveTarget:
    case MovePosition: UpdateMove(); break;
    case Down: {
      const bool wakes = isOver(now.downTime);
      // Has to come before NextDamageState(), which resets the level to 0 on waking; afterwards it
      // would put the level back to at least 1.
      SetDownLevel();
      if (wakes) NextDamageState();
      break;
    }
    case Damage:  // the time on the ground also runs during hit reactions
      if (now.isDown) now.downTime -= seconds;
      break;
    case AppearancePose:
      if (!isOver(now.waitTime)) break;
      // Looks for an enemy twice per second rather than every frame, and keeps posing until one is
      // found.
      now.waitTime = 0.5f;
      if (const Fighter seen = SearchNear()) Move(seen);
      break;
    case State::Dodge:
      now.dashTime += seconds;
      // Interpolates between fixed end points, 3 units in 0.15 s. The cap at 1 keeps a long frame
      // from overshooting.
      SetPosition(Lerp(now.dashFrom, now.dashTo, std::min(now.dashTime / dashSec, 1.0f)));
      if (now.dashTime >= dashSec) SetActiveNavMeshAgent(false, None);
      break;
    case Guard:
      if (isOver(now.guardTime)) SetActiveNavMeshAgent(false, None);
      break;
    default: break;
  }
}

void CharacterModelBase::UpdateIntervalTime(float seconds) {
  if (CharacterParameter.AttackWaitTime >= 0 && now.attackIntervalTime > 0) now.attackIntervalTime -= seconds;
}

// ---------------------------------------------------------------- damage

void CharacterModelBase::AddDamage(const DamageData& damage) {
  // Both are read before the HP change, so the killing hit itself doesn't count as a hit on a
  // zombie.
  const bool wasAlive = IsAlive(), wasZombie = !wasAlive && IsZombie();
  const float time = BattleTime();
  now.previousHp = *CurrentHp;
  CurrentHp.Set(*CurrentHp - damage.Damage);
  PopDamageObservable.Send(damage);
  // With zombieTimeMax 1, successive normal hits leave 1, 0.95 and 0.9 s, while another attack
  // type leaves 2 s and doesn't advance the count.
  if (wasZombie)  // each normal attack leaves less time for the next one
    now.zombieTime =
        time + (damage.AttackType == AttackType::Normal ? zombieTimeMax - 0.05f * now.zombieHits++ : 2 * zombieTimeMax);
  // Passed just by the hit that takes a living fighter's last HP. It opens the time window in
  // which the beaten fighter can still be hit.
  if (!wasAlive || IsAlive()) return;
  now.zombieHits = 0;
  now.zombieTime = time + zombieTimeMax;
  BuffRateCalculater->ClearAll();
}

void CharacterModelBase::AddDownTime(const DamageData& damage, bool isDownAttack, int frames) {
  if (isDownAttack) return;
  // A weakness takes precedence over a resistance if both are set.
  const float more = damage.IsWeak ? 0.5f : damage.IsRegist ? 0 : 0.1f;
  // Time adds up over hits but is capped: 6.8 s left plus 0.4 s gives 7 s.
  now.downTime = std::min(now.downTime + Utility::ToSeconds(frames) + more, downMaxSec);
}

void CharacterModelBase::HealHp(int heal) {
  // Clamped to the maximum, while the number shown is the full heal: 50 HP at 90 of 100 sets 100
  // and displays 50.
  CurrentHp.Set(std::clamp(*CurrentHp + heal, 0, MaxHp()));
  PopDamageObservable.Send({.Damage = heal, .IsHeal = true});
}

void CharacterModelBase::SetDamageState(DamageType type, bool isBlow, bool isKnockBack, bool isGuard) {
  // A hit that doesn't blow a lying fighter away keeps it lying: type Down makes NextDamageState()
  // return to Down instead of standing it up.
  now.damageType = *CurrentState == Down && !isBlow ? DamageType::Down : type;
  if (type == DamageType::Down && !isGuard) now.isDown = true;
  // Switching from blow to jump lets UpdateAir() finish the fall without the bounces of a blow,
  // and isAerialGuard prevents the fall into Down on landing.
  if (IsAerial() && isGuard) {  // lands on its feet
    now.isBlow = false;
    now.isJump = now.isAerialGuard = true;
  }
  SetActiveNavMeshAgent(isKnockBack, isGuard ? Guard : Damage);
}

void CharacterModelBase::NextDamageState() {
  State next = None;
  // Dead is final here; landing or a finished reaction must not bring the fighter back to its
  // feet.
  if (*CurrentState == Dead) return;
  if (*CurrentState == Damage) {
    // IsAerial() makes any hit reaction in the air end lying down, whatever its damage type.
    const bool falls = now.damageType == DamageType::Down || now.damageType == DamageType::Blow || IsAerial();
    if (IsAlive() && !now.isAerialGuard && falls) {
      now.isDown = true;
      SetDownLevel();
      next = Down;
    }
  } else if (*CurrentState == Down) {
    ResetDownLevel();
    next = Wake;
  }
  SetActiveNavMeshAgent(false, next);
}

// One level per started second, from 1 to 4: 0.4 s gives 1, 2.5 s gives 3 and 7 s gives 4. The
// lower limit also covers a time just below 0. Level 0 is left to ResetDownLevel() and means not
// lying.
void CharacterModelBase::SetDownLevel() { CurrentDownLevel.Set(std::clamp(FloorToInt(now.downTime) + 1, 1, 4)); }
void CharacterModelBase::ResetDownLevel() {
  now.isDown = false;
  now.downTime = 0;
  CurrentDownLevel.Set(0);
}
// IsZombie() needs an end time later than now, so this closes the window at once.
void CharacterModelBase::HitComboFinish() { now.zombieTime = BattleTime(); }

// Lets a hit with the same id count once, even if it touches the fighter in several frames.
// Returns false for a repeat.
bool CharacterModelBase::TakeHit(int hitId) {
  if (std::ranges::count(now.hitIds, hitId)) return false;
  if (now.hitIds.size() >= 32) now.hitIds.erase(now.hitIds.begin());  // the oldest has long ended
  now.hitIds.push_back(hitId);
  return true;
}

// ---------------------------------------------------------------- in the air

void CharacterModelBase::TakeOff(Vec3 force) {
  // Start point, force and time belong together: UpdateAir() computes the flight from them, so a
  // change of course in the air has to restart all three.
  now.from = agent.position;
  now.force = force;
  now.airTime = 0;
  agent.SetVelocity({});
  // From here UpdateAir() writes the position, and the agent must not move it as well. Land()
  // gives it back.
  agent.drivesPosition = false;
}

void CharacterModelBase::Jump(Vec3 force) {
  TakeOff(force);
  // Set before the state change: ChangeState() then leaves IsUsingSkill on when a battle skill
  // turns into a jump.
  now.isJump = true;
  CurrentAerial.Set(true);
  SetActiveNavMeshAgent(false, State::Jump);
}

void CharacterModelBase::Blow(Vec3 force) {
  TakeOff(force);
  // The state is not changed here, so a bounce can call this again without restarting the hit
  // reaction.
  now.isBlow = true;
  now.isJump = now.isDown = false;
  CurrentAerial.Set(true);
  ClearLaunchCharacter();
}

void CharacterModelBase::UpdateAir(float seconds) {
  // During an aerial combo the fighter hovers. AerialAttack() restarts the 0.4 s with each attack;
  // when they run out, a take-off without force lets it drop from where it is.
  if (now.isJump && now.isAerialCombo) {
    if ((now.aerialComboTime += seconds) <= aerialStopTime) return;
    TakeOff({});
    now.isAerialComboFinish = true;
    now.isAerialCombo = false;
    return;
  }
  const float t = now.airTime += seconds;
  // Computed from the take-off values instead of adding up steps, so the path doesn't depend on
  // the frame rate.
  agent.position = now.from + now.force * t + Gravity() * (0.5f * t * t);
  if (agent.position.y >= 0) return;

  agent.position.y = 0;
  // Each bounce divides the force by 2.5: a vertical force of 10 bounces with 4, 1.6 and 0.64, and
  // the last one lands. A fighter thrown downwards bounces too, since Blow() gets the absolute
  // value.
  if (now.isBlow && (now.force.y > 1 || now.force.y < 0)) {  // bounces with reduced force
    constexpr float boundDivided = 2.5f;
    PlaySE(SEType::SeBattleDown);
    return Blow(Vec3(now.force.x, std::abs(now.force.y), now.force.z) * (1 / boundDivided));
  }
  if (now.isJump) ClearLaunchCharacter();
  Land();
}

void CharacterModelBase::Land() {
  now.force = {};
  now.isBlow = now.isJump = now.isAerialCombo = false;
  // Sets the destination to the landing point before the agent takes over, or it would head for
  // the one from before the jump.
  SetPosition(agent.position);
  agent.drivesPosition = true;
  NextDamageState();  // before CurrentAerial is cleared, since it checks IsAerial()
  CurrentAerial.Set(false);
  // Cleared last, because NextDamageState() reads isAerialGuard.
  now.isAerialGuard = now.isChaseLaunchStandby = false;
}

void CharacterModelBase::AerialCancel() {
  now.isBlow = now.isJump = false;
  CurrentAerial.Set(false);
}

void CharacterModelBase::ChaseJump() {
  constexpr float jumpForceMin = 12;
  // Needs a launched fighter, which CanChaseJump() checks.
  const Vec3 way = now.launched->CurrentPosition() - CurrentPosition();
  const float height = now.launched->CurrentPosition().y;
  // Take-off speed to reach a height, the root of 2gh, with a small margin and less half the body
  // height. For height 3 and a body of 2 that is about 15.4 - 1 = 14.4; a low target gets the
  // minimum of 12.
  const float up = std::sqrt(2 * std::abs(Gravity().y) * height + 2.25f) - GetBounds().size.y / 2;
  now.nextAerialAttack = 0;
  now.isAerialCombo = now.isAerialComboFinish = now.isChaseLaunchStandby = false;
  now.aerialComboTime = now.chaseJumpTime = 0;
  PlaySE(SEType::SeBattleJump);
  // Aims short of the target by the agent radius on either side: a distance of 2 gives 3 - 0.6 =
  // 2.4, and -2 gives -2.4.
  Jump({way.x * 1.5f - std::copysign(agentRadius, way.x), std::max(up, jumpForceMin)});
}

void CharacterModelBase::AerialDodge(Direction direction) {
  // Starts a new arc from the current point; isJump stays as it is, so UpdateAir() continues the
  // flight. Clearing isAerialCombo ends the hover.
  TakeOff(DirectionExtension::ToVector3(direction) * 10);
  now.aerialComboTime = 0;
  now.isAerialCombo = false;
  SetActiveNavMeshAgent(false, State::AerialDodge);
}

// ---------------------------------------------------------------- on the ground

void CharacterModelBase::Go(State state, float speed, Way way) {
  // Comes first, because ChangeState() resets the way. The caller sets the destination afterwards.
  SetActiveNavMeshAgent(true, state);
  now.way = way;
  agent.speed = speed;
  agent.stopsOnArrival = true;
}

void CharacterModelBase::SetDestination(const Fighter& target, float distance) {
  now.targetDistance = distance;
  const Vec3 place = target->CurrentPosition();
  // Stops on the side it comes from: with the target at x = 5 and distance 1.5, a fighter at 0
  // goes to 3.5 and one at 8 goes to 6.5.
  agent.SetDestination({place.x + (CurrentPosition().x < place.x ? -distance : distance), 0, place.z});
}

void CharacterModelBase::Move(Vec3 position, float speed, bool withSearch) {
  // With Searching, UpdateMove() looks for an enemy on the way and turns to it as soon as one is
  // near.
  Go(MovePosition, speed, withSearch ? Way::Searching : Way::Straight);
  agent.SetDestination(position);
}

void CharacterModelBase::Move(const Fighter& target) {
  constexpr float besideTarget = 1.5f;
  Go(MoveTarget, MaxSpeed());
  SetDestination(target, besideTarget);
}

void CharacterModelBase::MoveBehind(const Fighter& target) {
  // While the way is Behind, UpdateMove() neither follows the target nor starts a reserved attack
  // before arrival.
  Go(MoveTarget, MaxSpeed() * 0.25f, Way::Behind);
  SetDestination(target, CharacterParameter.SearchFront / 2);
}

void CharacterModelBase::MoveFarDistance(const Fighter& target, float distance) {
  // Runs to close a gap larger than the wanted distance, but backs off at a quarter of the speed.
  const bool isFar = distance < (target->CurrentPosition() - CurrentPosition()).Length();
  Go(MovePosition, isFar ? MaxSpeed() : MaxSpeed() * 0.25f, Way::Away);
  SetDestination(target, distance);
}

void CharacterModelBase::MoveRandom() {
  // Can be called every frame: a new point is picked only after the previous walk has ended or
  // been interrupted.
  if (now.way == Way::Random) return;
  const float angle = Random::Range(0, 360) * radians, length = Random::Range(1.5f, 3.5f);
  Go(MovePosition, MaxSpeed() * 0.25f, Way::Random);
  agent.SetDestination(CurrentPosition() + Vec3(std::sin(angle), 0, std::cos(angle)) * length);
}

void CharacterModelBase::ForceMove(Vec3 position, float speed) {
  Go(MovePosition, speed, Way::Forced);
  agent.SetDestination(position);
}

void CharacterModelBase::TribeMove(Vec3 position) {
  Go(MovePosition, MaxSpeed() * 3);
  agent.SetDestination(position);
}

void CharacterModelBase::Dash(Vec2 stick, float rate) {
  constexpr float beyondAnyField = 100;
  if (!IsMovable(*CurrentState) || stick.Length() == 0) return;
  // Normalized, so the stick gives the direction and `rate` alone the speed.
  const Vec3 way = Vec3(stick.x, 0, stick.y) * (1 / stick.Length());
  // Entering the state again on each stick update would reset the way and notify needlessly; only
  // the course is renewed.
  if (*CurrentState != MovePosition) Go(MovePosition, MaxSpeed());
  agent.SetDestination(CurrentPosition() + way * beyondAnyField);
  agent.SetVelocity(way * (MaxSpeed() * rate));
}

// Attacks go left or right, so a target straight up or down on the field is assigned to one of these sides.
void CharacterModelBase::LookAt(Vec3 position) {
  const bool isLeft = position.x < CurrentPosition().x;
  const Direction direction = GetDirection(position);
  // With equal x the right side is chosen.
  CurrentLookDirection.Set(direction == Direction::Up     ? isLeft ? Direction::LeftUp : Direction::RightUp
                           : direction == Direction::Down ? isLeft ? Direction::LeftDown : Direction::RightDown
                                                          : direction);
}

void CharacterModelBase::Wait(float seconds) {
  SetActiveNavMeshAgent(false, State::Wait);
  CurrentMoveMotion.Set(MoveMotionType::Shuffle);
  now.waitTime = seconds;
}

void CharacterModelBase::Dodge(Direction direction) {
  now.dashFrom = CurrentPosition();
  now.dashTo = now.dashFrom + DirectionExtension::ToVector3(direction) * dashDistance;
  now.dashTime = 0;
  SetActiveNavMeshAgent(false, State::Dodge);
}

void CharacterModelBase::KnockBack(float distance, bool isLeft, DamageType type, float seconds) {
  // No state change happens here, so the way is reset by hand.
  now.way = Way::Straight;
  ClearLaunchCharacter();
  // In the air the flight moves the fighter, so just the launched target is dropped.
  if (IsAerial()) return;
  if (seconds <= 0) seconds = DamageTypeExtensions::IsKnockBackType(type) ? DamageTypeExtensions::ToAnimationDuration(type) : 1;
  const Vec3 way(isLeft ? -distance : distance, 0);
  agent.isStopped = false;
  agent.stopsOnArrival = agent.drivesPosition = true;
  agent.SetDestination(CurrentPosition() + way);
  // The speed covers the distance in the given time: 2 units in 0.5 s is 4 per second.
  agent.SetVelocity(way * (1 / seconds));
}

void CharacterModelBase::HitFieldWallAction(Vec3 center, Vec3 wall) {
  if ((*CurrentState == MoveTarget || now.way == Way::Away) && now.target) {
    const float distance = now.targetDistance;
    // Goes back from the wall towards the centre: at a right wall at x = 10 with distance 3, to x
    // = 7. Move() resets the way, so the check for Random below doesn't apply afterwards.
    Move(wall + Vec3(center.x < CurrentPosition().x ? -distance : distance, 0));
  }
  if (now.way == Way::Random) Wait(Random::Range(0.0f, 0.5f));
}

void CharacterModelBase::UpdateMove() {
  const float speed = agent.Velocity().Length();
  // At low speed the velocity says little about the direction, so the remaining path is used.
  const Vec3 left = agent.destination - CurrentPosition(), way = speed < 1 ? left : agent.Velocity();
  if (way.Length() > 0.1f) CurrentMoveDirection.Set(DirectionExtension::ToDirection(way));
  UpdateLookDirectionAndMotion(speed);

  const bool hasTarget = *CurrentState == MoveTarget;  // has to get closer, to attack
  // Attackers have to arrive within 0.1 in x, while others may stop up to 0.7 away. Depth has to
  // match within 0.05 for both.
  if (std::abs(left.x) < (hasTarget ? 0.1f : agentRadius + 0.1f) && std::abs(left.z) < 0.05f) {
    if (hasTarget) {
      // Turns first, since the range checks in NextMoveState() depend on the side faced.
      if (CheckTargetStatus(now.target)) LookAt(now.target);
      return NextMoveState(true);
    }
    if (now.way == Way::Random) return Wait(Random::Range(0.0f, 0.5f));
    SetActiveNavMeshAgent(false, None);
  } else if (!hasTarget) {
    if (now.way != Way::Searching) return;
    if (const Fighter seen = SearchNear()) Move(seen);
  } else if (now.way == Way::Homing && now.target) {
    // A homing run follows the target as it moves, keeping the chosen distance.
    SetDestination(now.target, now.targetDistance);
  } else if (now.way != Way::Behind) {
    // Not there yet, but a reserved attack may start as soon as its target is in range.
    NextMoveState(false);
  }
}

void CharacterModelBase::NextMoveState(bool isStop) {
  if (!IsAttackWaiting()) {
    // The exchange empties the reservation before the attack starts. One whose target is out of
    // reach stays for a later frame.
    if (now.reservedAttack && CanAttack(now.reservedAttack)) return Attack(std::exchange(now.reservedAttack, {}));
    if (now.reservedDown && CanDownAttack(now.reservedDown)) return DownAttack(std::exchange(now.reservedDown, {}));
    if (now.reservedLaunch && CanLaunchAttack(now.reservedLaunch)) return LaunchAttack(std::exchange(now.reservedLaunch, {}));
  }
  if (isStop) SetActiveNavMeshAgent(false, None);
  else MoveContinue();
}

void CharacterModelBase::MoveContinue() {
  if (now.target) SetDestination(now.target, now.targetDistance);
  else SetActiveNavMeshAgent(false, None);
}

void CharacterModelBase::UpdateLookDirectionAndMotion(float speed) {
  const bool isRunning = speed > WalkSpeed();
  // Runners and forced walkers look where they go; others face the nearest enemy, which also
  // becomes the current target.
  const Fighter seen = isRunning || now.way == Way::Forced ? Fighter() : SearchNear();
  if (seen) {
    LookAt(seen);
    now.target = seen;
  } else {
    CurrentLookDirection.Set(*CurrentMoveDirection);
  }
  CurrentMoveMotion.Set(isRunning         ? MoveMotionType::Run
                        : now.way == Way::Forced ? MoveMotionType::Walk
                                          : CheckMoveMotionType(speed, WalkSpeed() / 2));
}

MoveMotionType CharacterModelBase::CheckMoveMotionType(float speed, float shuffle) const {
  // Relies on Direction numbering its eight values around the circle. Adding 8 avoids a negative
  // remainder: moving 1 and looking 6 gives 3, and 3 to 5 steps apart counts as walking backwards.
  const int turn = (static_cast<int>(*CurrentMoveDirection) - static_cast<int>(*CurrentLookDirection) + 8) % 8;
  const bool isBehind = turn >= 3 && turn <= 5;
  if (speed > shuffle) return isBehind ? MoveMotionType::WalkBehind : MoveMotionType::Walk;
  return isBehind ? MoveMotionType::ShuffleBehind : MoveMotionType::Shuffle;
}

// ---------------------------------------------------------------- attacks

void CharacterModelBase::SetAttackData(const AttackAsset& attack, AttackType type, bool isCombination) {
  now.attack = {.Power = CharacterParameter.Attack, .DamageRate = attack.DamageRate, .IsCombination = isCombination,
                .AttackType = type, .Asset = attack.Action, .Range = attack.Range};
}

void CharacterModelBase::Begin(const AttackAsset& attack, AttackType type, bool isCombination, State state) {
  now.isAttackSucceeded = now.canHitVibration = now.canAttackCancel = false;
  // Filled in before the state change, so that whoever is notified finds the data of the new
  // attack.
  SetAttackData(attack, type, isCombination);
  SetActiveNavMeshAgent(false, state);
}

void CharacterModelBase::Attack(const Fighter& target) {
  const bool isCombination = *CurrentState == State::Attack;
  // Too early to cancel: the request waits until EnableAttackCancellable() starts it.
  if (isCombination && !now.canAttackCancel) {
    now.reservedAttack = target;
    return;
  }
  const int count = static_cast<int>(actions->NormalAttacks.size());
  // Three attacks run as 0, 1, 2 and then 0 again. Coming from any other state also starts at 0.
  const int step = isCombination && now.nextNormalAttack < count ? now.nextNormalAttack : 0;
  now.nextNormalAttack = step + 1;
  Begin(actions->NormalAttacks[step], AttackType::Normal, isCombination, State::Attack);
}

void CharacterModelBase::AerialAttack(const Fighter& target) {
  const int count = static_cast<int>(actions->AerialAttacks.size());
  if (count == 0) return;
  const bool isCombination = *CurrentState == State::AerialAttack;
  if (isCombination && !now.canAttackCancel) {
    now.reservedAerial = target;
    return;
  }
  // The combo continues only after a hit; a miss ends it, and HasNextAerialAttack() then returns
  // false.
  if (isCombination && !now.isAttackSucceeded) {
    now.isAerialComboFinish = true;
    return;
  }
  now.isAerialCombo = true;
  now.aerialComboTime = 0;
  // Unlike in Attack(), the step isn't reset when entering from another state; ChaseJump() does
  // that.
  const int step = now.nextAerialAttack < count ? now.nextAerialAttack : 0;
  now.nextAerialAttack = step + 1;
  Begin(actions->AerialAttacks[step], AttackType::Normal, isCombination, State::AerialAttack);
}

void CharacterModelBase::LaunchAttack(const Fighter& target) {
  if (!IsLaunchAttackable(*CurrentState) || !actions->LaunchAttack) return;
  if (IsOneOf(*CurrentState, {State::Attack, State::LaunchAttack}) && !now.canAttackCancel) {
    now.reservedLaunch = target;
    return;
  }
  // Already has a launched fighter: without a target, IsLaunchTarget() accepts anyone for the new
  // launch.
  if (now.launched) now.target = {};
  Begin(actions->LaunchAttack, AttackType::Normal, false, State::LaunchAttack);
}

void CharacterModelBase::DownAttack(const Fighter& target) {
  if (!actions->DownAttack) return;
  if (IsOneOf(*CurrentState, {State::Attack, State::LaunchAttack}) && !now.canAttackCancel) now.reservedDown = target;
  else Begin(actions->DownAttack, AttackType::Normal, false, State::DownAttack);
}

void CharacterModelBase::AppearanceAttack() {
  if (actions->AppearanceAttack) Begin(actions->AppearanceAttack, AttackType::Appearance, false, State::AppearanceAttack);
  else SetActiveNavMeshAgent(false, None);
}

bool CharacterModelBase::EnableAttackCancellable() {
  // Must be set first, or the attack methods called below would reserve the request again. They
  // return false because the new attack has closed the window; true means it is open for input.
  now.canAttackCancel = true;
  const State state = *CurrentState;
  if (state == State::Attack && now.reservedAttack) return Attack(std::exchange(now.reservedAttack, {})), false;
  if (IsOneOf(state, {State::Attack, State::LaunchAttack}) && now.reservedLaunch)
    return LaunchAttack(std::exchange(now.reservedLaunch, {})), false;
  if (state == State::Attack && now.reservedDown) return DownAttack(std::exchange(now.reservedDown, {})), false;
  if (IsAerialAttackable(state) && now.reservedAerial) return AerialAttack(std::exchange(now.reservedAerial, {})), false;
  return IsOneOf(state, {State::Attack, State::LaunchAttack, State::Jump, State::AerialAttack});
}

void CharacterModelBase::ClearAttackSucceeded() {
  now.reservedAttack = now.reservedLaunch = now.reservedAerial = now.reservedDown = {};
  now.isAttackSucceeded = now.canHitVibration = false;
}

bool CharacterModelBase::HasNextNormalAttack() const {
  return now.nextNormalAttack < static_cast<int>(actions->NormalAttacks.size());
}
bool CharacterModelBase::HasNextAerialAttack() const {
  return !now.isAerialComboFinish && now.nextAerialAttack < static_cast<int>(actions->AerialAttacks.size());
}

bool CharacterModelBase::CheckTargetStatus(const Fighter& target) const {
  // A beaten fighter stays a valid target during its zombie time, until its state is Dead.
  return target && (target->IsAlive() || (target->IsZombie() && *target->CurrentState != Dead)) && !target->IsReserve();
}

bool CharacterModelBase::Reaches(const AttackAsset& attack, const CharacterModelBase& target) const {
  // A missing attack reaches nothing, so callers needn't check for it.
  return attack && attack.Range->Intersects(CurrentPosition(), IsLookingLeft(), target.GetBounds());
}

static const AttackAsset& Next(const BattlePlayableAssetList& actions, int step) {
  // Picks the same step as a continued combo in Attack(). The list must not be empty, since index
  // 0 is the fallback.
  return actions.NormalAttacks[step < static_cast<int>(actions.NormalAttacks.size()) ? step : 0];
}

bool CharacterModelBase::CanAttack(const Fighter& target) const {
  // Lying fighters are left to CanDownAttack().
  if (!CheckTargetStatus(target) || target->IsDown() || target->IsDownStandby()) return false;
  const Vec3 way = target->CurrentPosition() - CurrentPosition();
  const bool isInFront = IsLookingLeft() ? way.x < 0 : way.x > 0;
  // Within 1 unit in front is close enough, even if the attack's range misses the target.
  return (isInFront && way.Length() <= 1) || Reaches(Next(*actions, now.nextNormalAttack), *target);
}
bool CharacterModelBase::CanLaunchAttack(const Fighter& target) const {
  return CheckTargetStatus(target) && Reaches(actions->LaunchAttack, *target);
}
bool CharacterModelBase::CanDownAttack(const Fighter& target) const {
  return CheckTargetStatus(target) && target->IsDown() && !target->IsDownStandby() && Reaches(actions->DownAttack, *target);
}
bool CharacterModelBase::CanAerialAttack(const Fighter& target) const {
  return CheckTargetStatus(target) && target->IsAerial() && now.launched && now.isJump && IsAerialAttackable(*CurrentState);
}
bool CharacterModelBase::CanChaseJump(const Fighter& target) const {
  return CheckTargetStatus(target) && target->IsAerial() && now.launched &&
         (IsCanChasejump(*CurrentState) || now.isChaseLaunchStandby);
}

Fighter CharacterModelBase::SearchAttackRangeEnemy() const {
  return search->SearchAttackRangeEnemy(*this, *Next(*actions, now.nextNormalAttack).Range);
}

// ---------------------------------------------------------------- skills

bool CharacterModelBase::CanUseBattleSkill(int skillNo) const {
  const auto& slots = CharacterParameter.BattleSkills;
  // A slot may exist but be empty, so the entry is checked as well as the number.
  return skillNo >= 0 && skillNo < static_cast<int>(slots.size()) && slots[skillNo];
}
bool CharacterModelBase::IsCoolingBattleSkill(int skillNo) const {
  return CharacterModelBase::CanUseBattleSkill(skillNo) && SkillCoolEndTimes->at(skillNo) > BattleTime();
}

int CharacterModelBase::GetSkillNoRandom() const {
  const int count = static_cast<int>(CharacterParameter.BattleSkills.size()), start = Random::Range(0, count);
  for (int i = 1; i <= count; ++i) {
    // Goes once around the slots from a random start: with 4 slots and start 2 it tries 3, 0, 1,
    // 2. If none is ready, or there are no slots, the result is -1.
    const int skillNo = (start + i) % count;
    if (CharacterModelBase::CanUseBattleSkill(skillNo) && !CharacterModelBase::IsCoolingBattleSkill(skillNo)) return skillNo;
  }
  return -1;
}

void CharacterModelBase::SetAttackData(int skillNo) {
  // Needs a filled slot: check with CanUseBattleSkill() before. Slot 0 holds the SP skill. Without
  // an asset, the attack has neither action nor range.
  const auto& skill = *CharacterParameter.BattleSkills[skillNo];
  const AttackAsset* asset = SkillAsset(skillNo);
  now.attack = {.Power = CharacterParameter.Attack, .DamageRate = static_cast<float>(skill.Power / 100),
                .AttackType = skillNo == 0 ? AttackType::SpSkill : AttackType::Skill, .Name = skill.Name,
                .Asset = asset ? asset->Action : nullptr, .Range = asset ? asset->Range : nullptr, .SkillNo = skillNo,
                .Condition = skill.Condition, .Effects = skill.Effects};
}

void CharacterModelBase::UseBattleSkill(int skillNo) {
  SetAttackData(skillNo);
  ClearLaunchCharacter();
  now.isAttackSucceeded = now.canHitVibration = false;
  IsUsingSkill.Set(true);
  // Stores an end time rather than a countdown: used at 40 with a cooldown of 12, the skill is
  // ready at 52 without any updates.
  SkillCoolEndTimes.Replace(skillNo, BattleTime() + GetBattleSkillCoolTime(skillNo));
  NextAiSkillCoolTime();
  SetActiveNavMeshAgent(false, BattleSkill);
}

int CharacterModelBase::GetBattleSkillCoolTime(int skillNo) const {
  return CharacterModelBase::CanUseBattleSkill(skillNo) ? CharacterParameter.BattleSkills[skillNo]->CoolTime : 0;
}
const BattleHitRangeData* CharacterModelBase::GetBattleSkillRange(int skillNo) const {
  const AttackAsset* asset = SkillAsset(skillNo);
  // The asset keeps ownership; null if there is none.
  return asset ? asset->Range.get() : nullptr;
}

// ---------------------------------------------------------------- grabs and launches

void CharacterModelBase::ReleaseHeld(State state) {
  if (!now.held) return;
  auto& held = *now.held;
  // A fighter killed while held gets a fresh zombie time, as the old one may have run out during
  // the grab.
  if (!held.IsAlive()) held.now.zombieTime = BattleTime() + zombieTimeMax;
  if (state == Release) now.held = {};  // a thrown fighter stays assigned until the attack ends
  // Skips a fighter that has already left the grab or is in the requested state, so that its state
  // isn't restarted.
  if (IsOneOf(*held.CurrentState, {Hold, Throw}) && *held.CurrentState != state) held.SetActiveNavMeshAgent(false, state);
}

void CharacterModelBase::LaunchCharacter(const Fighter& target, float seconds) {
  now.launched = now.target = target;
  // Time left to start the chase jump, counted down in ManualUpdate() while on the ground.
  now.chaseJumpTime = seconds;
}
void CharacterModelBase::ClearLaunchCharacter() {
  now.launched = {};
  now.chaseJumpTime = 0;
}
bool CharacterModelBase::IsLaunchTarget(const CharacterModelBase& other) const {
  // As long as the launch attack can reach the chosen target, it is meant for that one alone;
  // otherwise anyone may be launched.
  return !now.target || now.target.Get() == &other || !Reaches(actions->LaunchAttack, *now.target);
}

}  // namespace Velnor::Battle
