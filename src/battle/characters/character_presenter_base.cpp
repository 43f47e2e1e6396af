/*
 * Drives one fighter by turning state changes, animation events and hits into changes of its model
 * and view. Join subscribes to the model; after that a new state reaches DoAction, which starts
 * the matching animation, and the end of that animation returns through OnAnimationCompleted or
 * OnTimelineCompleted, which may enter the next state. OnFrame updates model and view before the
 * actor may choose an action, and OnLateFrame places the figure. HitAttack runs on the fighter
 * that is struck: it gathers facts, has them judged, then applies damage and reaction. It needs an
 * actor on that fighter.
 */
#include "battle/characters/character_presenter_base.h"

#include "common/utility.h"
#include "engine/core/clock.h"
#include "framework/events.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

using namespace StateExtension;
using enum State;

// ---------------------------------------------------------------- setup

void CharacterPresenterBase::Join(CharacterModelBase& fighter, CharacterViewBase& body) {
  if (view) return LogError("既に関連付け済みです");
  model = &fighter;
  view = &body;
  // Skip(1) drops the first value of the stream, so that joining doesn't itself start an action or
  // redraw the HP.
  fighter.CurrentState.Skip(1).Subscribe([this](State state) { DoAction(state); }).AddTo(bindings);
  fighter.CurrentHp.Skip(1).Subscribe([this](int) { ShowHp(); }).AddTo(bindings);
  fighter.PopDamageObservable.Subscribe([this](const DamageData& damage) { view->PopDamage(damage); }).AddTo(bindings);
  // Taking off is ignored here. On landing, a living fighter gets OnLanded, while a dead one lies
  // down and fades out, because OnAnimationCompleted leaves out the fade for a fighter that is
  // still in the air.
  fighter.CurrentAerial.Skip(1).Subscribe([this](bool isAerial) {
    if (isAerial) return;
    if (*model->CurrentState != Dead) return OnLanded();
    view->Play(AnimationType::DamageDownPose);
    BlinkOut();
  }).AddTo(bindings);
  fighter.BuffRateCalculater->BuffList.OnAdd()
      .Subscribe([this](auto& change) { view->PlayFixBuffEffect(*change.value); })
      .AddTo(bindings);
  // Several buffs can use the same loop effect, and DeleteBuffEffect removes by effect name. The
  // effect must therefore stay as long as another buff in the list still needs it.
  fighter.BuffRateCalculater->BuffList.OnRemove().Subscribe([this](auto& change) {
    const bool isShared = model->BuffRateCalculater->CheckMatchBuffName(change.value->LoopEffectName);
    if (!isShared) view->DeleteBuffEffect(*change.value);
  }).AddTo(bindings);
  OnJoined();
}

void CharacterPresenterBase::ShowHp() {
  if (!view->avatar || model->IsReserve()) return;
  view->UpdateHP({*model->CurrentHp, model->PreviousHp(), model->MaxHp(), model->CharacterParameter.Attribute, model->HpGaugeColor()},
                 model->IsBoss());
}

// The new actor must not be null: SetAvoidance(true) reads its priority at once. The model must
// already be joined for the same reason.
void CharacterPresenterBase::SetActor(std::unique_ptr<Actor::ActorBase> next) {
  actor = std::move(next);
  SetAvoidance(true);
}

void CharacterPresenterBase::SetAvoidance(bool isAvoid) {
  model->agent.avoids = isAvoid;
  model->agent.priority = isAvoid ? actor->AvoidancePriority() : 0;
}

// ---------------------------------------------------------------- update

void CharacterPresenterBase::OnFrame() {
  PresenterBase::OnFrame();
  if (!model || !view->avatar) return;
  model->ManualUpdate(DeltaTime());
  view->ManualUpdate(DeltaTime());
  if (model->IsPaused()) return;

  // Read after the model's update, so that a state changed by that update already counts in this
  // frame.
  const State state = *model->CurrentState;
  if (IsOneOf(state, {MoveTarget, MovePosition})) MoveAnimation();
  // The counter goes down only in these two states, since && stops before it otherwise. Set to 2,
  // it is tested as 2, 1 and 0, so the fall begins at the third test. A hit that carries the
  // fighter sets it back to 2 and so delays the fall.
  if (IsOneOf(state, {Release, Throw}) && releaseFrames-- <= 0) Fall();
  if (!canNextAction || !actor || !model->IsAlive()) return;
  // The exchange uses the request up, so one event leads to one NextAttack. While the actor is not
  // free to act, this line isn't reached and the request waits, until DoAction clears it with the
  // next state.
  if (std::exchange(wantsAttack, false)) actor->NextAttack();
  else if (state == None) actor->NextAction();
  else MovingAction();
}

void CharacterPresenterBase::OnLateFrame() {
  if (!model || !view->avatar) return;
  // Clamp before placing; otherwise the figure would be drawn outside the field for a frame.
  ClampToField();
  view->Place(model->CurrentPosition(), model->IsLookingLeft());
}

void CharacterPresenterBase::MovingAction() {
  const State state = *model->CurrentState;
  if (!model->IsAttackWaiting() && IsMovingOrWait(state)) actor->NextMovingAction();
}

void CharacterPresenterBase::ClampToField() {
  // A default Box means that no range has been set, so the fighter isn't limited. Forced moves may
  // also leave the field.
  if (model->IsForceMove() || model->IsReserve() || fieldRange == Box()) return;
  const Vec3 place = model->CurrentPosition();
  Vec3 inside = fieldRange.Closest(place);
  // Height is not limited. Keeping the original y also makes the comparison below depend on x and
  // z alone.
  inside.y = place.y;
  if (inside == place) return;
  model->agent.position = inside;
  HitFieldWall(inside);
}

// ---------------------------------------------------------------- state changes

void CharacterPresenterBase::DoAction(State state) {
  model->ReleaseCharacter();  // every new state ends a grab
  moveFrom = model->CurrentPosition();  // start of the action's moves
  // Clears what the previous action left behind. A FixToMove without a MoveToFix before it in the
  // same action thus starts from offset zero, and a chain request can't carry over into the new
  // state. This happens even when the fighter has no figure to animate.
  fixedWay = {};
  wantsAttack = false;
  if (!view->avatar || model->IsReserve()) return;
  const AttackData& attack = model->GetAttackData();
  switch (state) {
    case None:
      if (!model->IsAlive()) {
        const bool isLanding = model->IsAerial();  // true: CurrentAerial is cleared next, and its handler shows the fighter's death
        Enter(Dead);
        if (!isLanding) view->Dead();
      } else if (!canNextAction) {
        // With the actor on, the idle pose is left out here, because OnFrame asks it for the next
        // action in this state.
        Idle();
      }
      break;
    case Wait:
      Idle();
      if (const auto* range = model->GetBattleSkillRange(*model->NotifySkillNo))
        view->ShowBattleSkillArea(*range, model->SkillAreaColor());
      break;
    case MoveTarget:
    case MovePosition: MoveAnimation(); break;
    case Attack:
    case LaunchAttack:
    case AerialAttack:
    case DownAttack:
    case AppearanceAttack: view->PlayAttack(attack.Asset, attack.IsCombination); break;
    case Jump:
      // Finishes the skill as cancelled, so that OnFinishSkill doesn't enter None and replace the
      // jump that is just starting.
      if (*model->IsUsingSkill) OnFinishSkill(true, true);
      view->Play(AnimationType::Jump);
      break;
    case Hold:
    // No animation is started here: HitAttack plays it, since it knows the motion that belongs to
    // the hit.
    case Damage: view->HideBattleSkillArea(); break;
    case Down:
      PlaySE(SEType::SeBattleDown);
      view->Play(AnimationType::DamageDownPose);
      break;
    case Wake: view->Play(AnimationType::DamageWake); break;
    case Dead:
      view->HideBattleSkillArea();
      DeadAction();
      break;
    case BattleSkill: PlayBattleSkill(attack); break;
    case Dodge:
    case AerialDodge: view->Play(AnimationType::Dodge); break;
    case State::Recover:
      view->Recover();
      isBlinking = false;
      Enter(None);
      break;
    case Release:
    case Throw:
      // While held, only the view follows the holder's bone; the model still has the position it
      // got when grabbed. Copying the view's place into the model keeps the figure from jumping
      // back when Place uses the model's position again.
      model->SetPosition(view->ReleaseBone());
      releaseFrames = 2;
      break;
    default: break;
  }
}

// Matches the animation's speed to the movement, so that the feet don't slide.
void CharacterPresenterBase::MoveAnimation() {
  static constexpr struct {
    AnimationType motion;
    float drawnSpeed;  // units per second for which the animation was drawn
  } gaits[] = {{AnimationType::Shuffle, 0.7f}, {AnimationType::ShuffleBehind, 0.7f}, {AnimationType::Walk, 2.2f},
               {AnimationType::WalkBehind, 2.2f}, {AnimationType::Run, 6.2f}};
  // The move motion is used directly as an index, so the order of the gaits must match the values
  // of that enum.
  const auto [motion, drawnSpeed] = gaits[static_cast<int>(*model->CurrentMoveMotion)];
  // Must be asked before Play, which starts the motion. OnFrame calls this method again while the
  // fighter moves, and the smoke belongs only to the start of a run.
  const bool startsRunning = motion == AnimationType::Run && !view->IsPlaying(motion);
  // A run at 6.2 units per second plays at rate 1. At 3.1 the ratio 0.5 is raised to 0.7, and a
  // walk at 4.4 gives 2, which is cut to 1.4.
  view->Play(motion, std::clamp(model->agent.Velocity().Length() / drawnSpeed, 0.7f, 1.4f));
  if (startsRunning) view->PlayEffect({.Name = "smoke_single_01", .IsBoneFollow = false});
}

// ---------------------------------------------------------------- animation completed

void CharacterPresenterBase::OnTimelineCompleted() {
  switch (*model->CurrentState) {
    case Attack:
    case LaunchAttack:
    case DownAttack:
      // An attack that hit nothing gives up its target. The success flag must be read before the
      // next line clears it.
      if (!model->IsAttackSucceeded()) actor->SetTarget({});
      model->ClearAttackSucceeded();
      Enter(None);
      break;
    case AppearanceAttack: Enter(None); break;
    case AerialAttack:  // still has to land
      model->ClearAttackSucceeded();
      view->Play(AnimationType::Jump);
      break;
    default:
      // Reached for skills and for states without a timeline of their own; the latter have nothing
      // to finish.
      if (!*model->IsUsingSkill) break;
      view->HideBattleSkillArea();
      OnFinishSkill(false, true);
  }
}

void CharacterPresenterBase::OnAnimationCompleted() {
  switch (*model->CurrentState) {
    case Wake:
    case Appearance: Enter(None); break;
    case Damage:
      if (!model->IsAerial()) model->NextDamageState();
      break;
    case Dead:
      if (!model->IsAerial()) BlinkOut();
      break;
    default: OnTimelineCompleted();  // BattleAvatar reports a missing action as a completed animation
  }
}

// Both the landing handler in Join and the end of the death animation can call this. The flag lets
// the first call win, so the fade isn't restarted and OnDeadAnimationComplete isn't prepared
// twice.
void CharacterPresenterBase::BlinkOut() {
  if (std::exchange(isBlinking, true)) return;
  view->Blink([this] {
    isBlinking = false;
    OnDeadAnimationComplete();
  });
}

// ---------------------------------------------------------------- action events

void CharacterPresenterBase::OnBattleHit(BattleHit& hit) {
  // The hit comes without the fighter's place and direction. Both are filled in on the caller's
  // object before the callback tests it against others.
  hit.Position = model->CurrentPosition();
  hit.Range.SetFlip(model->IsLookingLeft());
  if (OnHit) OnHit(*this, hit);
}
void CharacterPresenterBase::OnBattleRelease(bool isThrow) {
  if (isThrow) model->ThrowCharacter();
  else model->ReleaseCharacter();
}
void CharacterPresenterBase::OnBattleBuff(BattleBuff& buff) {
  buff.Position = model->CurrentPosition();
  buff.Range.SetFlip(model->IsLookingLeft());
  if (OnBuff) OnBuff(*this, buff);
}

void CharacterPresenterBase::OnBattleHitVibration(const BattleHitVibration& vibration) {
  if (vibration.IsHit && !model->HitVibration()) return;
  Events::Execute<ICameraVibrationHandler>([&](auto& camera) { camera.Vibrate(vibration.AmplitudeGain, vibration.FrequencyGain); });
}

void CharacterPresenterBase::OnAttackCancellable() { wantsAttack = model->EnableAttackCancellable(); }
void CharacterPresenterBase::OnChaseLaunchStandby() {
  model->SetChaseLaunchStandby(true);
  wantsAttack = true;
}

// The pause goes to all handlers, which can include this fighter, so its own Resume has to come
// after the broadcast. The qualified name bypasses overrides in derived classes.
void CharacterPresenterBase::OnPauseEvent(bool isPause) {
  Events::Execute<IPauseHandler>([=](auto& one) {
    if (isPause) one.Pause();
    else one.Resume();
  });
  if (isPause) CharacterPresenterBase::Resume();  // the fighter itself continues
}

void CharacterPresenterBase::OnShowSkillArea(bool isShow) {
  const auto* range = isShow ? model->GetBattleSkillRange(skillAreaNo) : nullptr;
  if (range) view->ShowBattleSkillArea(*range, model->SkillAreaColor());
  else view->HideBattleSkillArea();
}

// Share is the progress of the move from 0 to 1. The position is always computed from moveFrom,
// not added to the last one, so frame length causes no drift. A distance of 3 to the front, facing
// left, gives -1.5 at share 0.5.
void CharacterPresenterBase::OnMove(const BattleMoveBehaviour& move, float share) {
  // Share 0 marks the start of a move. FixToMove keeps the old start, because fixedWay is an
  // offset from it.
  if (share == 0 && move.MoveType != MoveType::FixToMove) {
    moveFrom = model->CurrentPosition();
    homingTarget = {};
  }
  const float side = model->IsLookingLeft() ? -1 : 1;
  Vec3 way;
  switch (move.MoveType) {
    case MoveType::Front: way.x = side * move.Distance; break;
    case MoveType::Back: way.x = -side * move.Distance; break;
    case MoveType::Up: way.y = move.Distance; break;
    case MoveType::Down: way.y = -move.Distance; break;
    case MoveType::Homing: {
      constexpr float gap = 1.2f;
      // Searches again if the target dies on the way, but only as far as the rest of the move can
      // reach: distance 4 at share 0.25 gives 3 + 1.2 = 4.2.
      if (!homingTarget || !homingTarget->IsAlive()) homingTarget = model->SearchFront(move.Distance * (1 - share) + gap);
      way = homingTarget ? homingTarget->CurrentPosition() - moveFrom : Vec3(side * move.Distance, 0);
      // Stops 1.2 short of the target and never runs backwards. Facing left with the target at -5
      // gives 5 - 1.2 = 3.8, cut to 3 for a distance of 3, so way.x is -3. A target behind gives
      // 0.
      if (homingTarget) way.x = side * std::clamp(side * way.x - gap, 0.0f, move.Distance);
      way.y = 0;
      break;
    }
    default: way = {side * move.Way.x, move.Way.y}; break;
  }
  // FixToMove blends from the stored offset to its own: from 2 to 5 at share 0.5 gives 3.5.
  way = move.MoveType == MoveType::FixToMove ? Lerp(fixedWay, way, share) : way * share;
  if (move.MoveType == MoveType::MoveToFix) fixedWay = way;
  // On the ground the height is only shown by the view, and the exchange removes it from the
  // model's move. In the air it stays in the model's position.
  if (!model->IsAerial()) view->SetFakeHeight(std::exchange(way.y, 0));
  model->SetPosition(moveFrom + way);
  if (OnMovedPosition) OnMovedPosition(*this, moveFrom + way);
}

// ---------------------------------------------------------------- skills

void CharacterPresenterBase::PlayBattleSkill(const AttackData& attack) {
  // The conditional yields the counter itself, not a copy, so the increment changes the member.
  ++(attack.AttackType == AttackType::SpSkill ? UniqueSkillUsedCount : SkillUsedCount);
}

// On a cancel the caller sets the following state, so None must not be entered here. The event is
// left out when the interrupting attacker is using a skill too, as handlers would otherwise be
// told of an end while that skill still runs.
void CharacterPresenterBase::OnFinishSkill(bool isCancel, bool withCallEvent) {
  if (withCallEvent) Events::Execute<IBattleSkillUseHandler>([](auto& one) { one.OnSkillEnd(); });
  model->SetChaseLaunchStandby(false);
  model->CancelBattleSkill();
  if (!isCancel) Enter(None);
}

// Tests the range and shows the buff; the model isn't changed here.
bool CharacterPresenterBase::HitBuff(const BattleBuff& buff) {
  if (!buff.Intersects(model->GetBounds())) return false;
  if (!buff.BuffLoopEffectName.empty()) view->PlayEffect({.Name = buff.BuffLoopEffectName, .Type = EffectType::Loop});
  if (!buff.BuffSoundName.empty()) PlaySE(buff.BuffSoundName);
  return true;
}

// ---------------------------------------------------------------- hit handling

const BattleHitRange* CharacterPresenterBase::GetNextHitRange(float time) const {
  const auto& range = model->GetAttackData().Range;
  return range ? range->GetNextHitRange(time) : nullptr;
}

// Copies everything the judgement needs into plain values, without changing either fighter. An
// attacker at x 5 and a fighter at x 2 give apart = 3, which is behind if the fighter looks left.
// Equal positions don't count as behind.
HitFacts CharacterPresenterBase::GetHitFacts(const CharacterPresenterBase& attacker, const BattleHit& hit) const {
  const CharacterModelBase &self = *model, &other = *attacker.model;
  const float apart = other.CurrentPosition().x - self.CurrentPosition().x;
  HitFacts facts{
      .Damage = hit.DamageType, .Attack = other.GetAttackData().AttackType, .ForceX = hit.ForceVector.x,
      .IsHold = hit.IsHold, .IsDownAttack = hit.IsDownAttack, .IsChaseLaunch = hit.IsChaseLaunch,
      .IsInRange = hit.Intersects(self.GetBounds()),
      .IsAttackerAerial = other.IsAerial(), .IsAttackerJump = other.IsJump(), .IsAttackerUsingSkill = *other.IsUsingSkill,
      .HoldsTarget = other.IsHold(self), .HoldsAnother = !other.IsHold(self) && other.HasHoldCharacter(),
      .JugglesAnother = other.HasLaunchCharacter() && !other.IsLaunch(self) && !other.IsLaunchTarget(self),
      .IsBehind = self.IsLookingLeft() ? apart > 0 : apart < 0,
      .State = *self.CurrentState, .IsIgnoring = self.IsIgnoreHitAttack() || self.IsStrongSkill(other),
      .IsAlive = self.IsAlive(), .IsZombie = self.IsZombie(), .IsDown = self.IsDown(), .IsAerial = self.IsAerial(),
      .IsBoss = self.IsBoss(), .HasHyperArmor = self.IsHyperArmor(), .GuardEx = actor->GuardExType()};
  for (auto& [type, value] : self.CharacterParameter.IsGuards) facts.Guards[static_cast<int>(type)] = value;
  return facts;
}

bool CharacterPresenterBase::HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit, const BattleHitRange* nextRange) {
  // Taken once, before anything changes. The code below relies on facts.State and
  // facts.HoldsTarget describing the moment before the hit.
  const HitFacts facts = GetHitFacts(attacker, hit);
  const Verdict verdict = Judge(facts);
  // A carried fighter takes no damage from this hit; it moves along with it and its fall is put
  // off.
  if (verdict.Result == HitResult::Carried) {
    model->SetPosition(hit.WorldPosition());
    releaseFrames = 2;
  }
  // TakeHit is asked only for a real hit, so misses and carries don't reach the model's check of
  // the hit's id.
  if (verdict.Result != HitResult::Hit || !model->TakeHit(hit.HitId)) return false;

  CharacterModelBase &self = *model, &other = *attacker.model;
  if (*self.IsUsingSkill && !verdict.IsArmored) OnFinishSkill(true, !*other.IsUsingSkill);
  if (!self.IsFieldInside()) {  // an enemy that is hit while entering the field fights back
    actor->SetTarget(&other);
    actor->isAttackable = true;
  }
  attacker.OnAttackSucceeded(hit);
  if (!verdict.IsArmored && !facts.HoldsTarget) self.LookAt(&other);

  const Combatant attacking{other.CharacterParameter, *other.BuffRateCalculater, other.IsAerial(), other.IsBoss(), other.IsDown()};
  const Combatant defending{self.CharacterParameter, *self.BuffRateCalculater, self.IsAerial(), self.IsBoss(), self.IsDown()};
  const DamageData damage = BattleDamageCalculation::CalculateDamage(attacking, defending, other.GetAttackData(), hit.PartType,
                                                                     verdict.Guard, hit.DamageRate);
  // Must be read before AddDamage. It separates the blow that defeats the fighter from later hits
  // on a defeated one.
  const bool wasAlive = self.IsAlive();
  self.AddDamage(damage);
  self.AddDownTime(damage, hit.IsDownAttack, hit.AddDownFrame);
  if (wasAlive && !self.IsAlive()) self.SetDeadState(*other.IsUsingSkill);
  if (!wasAlive) isBlinking = false;  // the hit stops the fade-out, which starts again later
  AddHitEffectAndSound(damage, hit, verdict.IsGuarded);

  if (facts.HoldsTarget) {  // the attacker has already grabbed this fighter: the hit doesn't move it
    view->Damage(verdict.Damage, hit.DamageMotionName.empty() ? "held" : hit.DamageMotionName);
    return true;
  }
  // The hit's x force points away from the attacker: a fighter on the left gets 3 as -3. At equal
  // x it is pushed to the right.
  const bool isLeft = self.CurrentPosition().x < other.CurrentPosition().x;  // direction of the knockback
  const Vec3 force(isLeft ? -hit.ForceVector.x : hit.ForceVector.x, hit.ForceVector.y, hit.ForceVector.z);
  switch (verdict.Move) {
    // Returns before the death check below, so a grab that takes the last HP doesn't start the
    // death here.
    case HitMove::Grabbed:
      other.HoldCharacter(&self);
      other.ClearLaunchCharacter();
      self.AerialCancel();
      self.SetPosition(other.CurrentPosition());
      Enter(Hold);
      view->AttachBone(*attacker.view, hit.HoldBoneName, hit.HoldOffsetPosition, hit.HoldOffsetAngles);
      view->Damage(verdict.Damage, hit.DamageMotionName);
      return true;
    case HitMove::Blown:
      self.Blow(force);
      if (hit.IsChaseLaunch) other.LaunchCharacter(&self, Utility::ToSeconds(hit.ChaseFrame));
      break;
    case HitMove::KnockedBack: self.KnockBack(hit.ForceVector.x, isLeft, hit.DamageType, hit.KnockBackDuration); break;
    case HitMove::Stays: break;
  }

  if (!self.IsAlive()) {
    if (other.IsLaunch(self)) other.ClearLaunchCharacter();
    // A copy, because the range has to be turned to the attacker's side and the caller's is const.
    // If the attacker's next hit would still reach the fighter, its death waits and it reacts as
    // to a normal hit.
    BattleHitRange next = nextRange ? *nextRange : BattleHitRange();
    next.SetFlip(other.IsLookingLeft());
    const bool isCaught = nextRange && next.Intersects(other.CurrentPosition(), self.GetBounds());
    const Death death = JudgeDeath(facts, verdict, isCaught);
    if (death != Death::Caught) {
      Die(hit, death, isLeft, verdict.Move == HitMove::KnockedBack);
      if (wasAlive || death != Death::Falls) view->DeadEffect();
      return true;
    }
  }
  // Comes after the death check: armor suppresses the reaction, not the damage or the defeat.
  if (verdict.IsArmored) return true;

  const bool isBlown = verdict.Move == HitMove::Blown;
  const bool fliesFreely = isBlown && verdict.Damage == hit.DamageType;
  if (verdict.IsGuarded) {
    constexpr int guardStopFrame = 3;
    view->Guard();
    self.SetGuardTime(Utility::ToSeconds(hit.StopFrame + guardStopFrame));
  } else if (facts.State == Down && !isBlown) {
    view->Play(AnimationType::DamageDownAttack);
  } else {
    view->Damage(verdict.Damage, hit.DamageMotionName);
  }
  if (!self.IsAlive()) view->DeadStandby();
  self.SetDamageState(verdict.Damage, fliesFreely, verdict.Move == HitMove::KnockedBack, verdict.IsGuarded);
  return true;
}

// Shows the defeat. A fall in the air plays nothing yet, since landing does that. A boss flies
// with at least 4 and 7: a force of 1 and 2 becomes 18 sideways and 9.1 upwards. The raw force is
// used, as the sign for the side is applied here.
void CharacterPresenterBase::Die(const BattleHit& hit, Death death, bool isLeft, bool slides) {
  model->SetActiveNavMeshAgent(slides && death == Death::Falls, Dead);
  if (death == Death::Falls) {
    if (!model->IsAerial()) view->Dead();
  } else {
    const bool isBoss = death == Death::FliesAsBoss;
    const Vec3 force = isBoss ? Vec3(std::max(hit.ForceVector.x, 4.0f), std::max(hit.ForceVector.y, 7.0f)) : hit.ForceVector;
    view->Damage(isBoss ? DamageType::Blow : hit.DamageType, isBoss ? "" : hit.DamageMotionName);
    model->Blow({force.x * (isLeft ? -4.5f : 4.5f), force.y * 1.3f, force.z});
  }
  view->DeadStandby();
  // A defeated fighter can still be hit for a short time, unless this hit throws it away or knocks it down.
  if (death != Death::Falls || hit.DamageType == DamageType::Down) model->HitComboFinish();
}

void CharacterPresenterBase::OnAttackSucceeded(const BattleHit&) {
  model->SuccessAttack();
  view->EnableSwitchTrack();
}

// A guarded hit replaces the hit's own effect and sound; otherwise critical or weak goes before
// resisted. Additional effects play in each case. In the air the effect sits at the body's center.
void CharacterPresenterBase::AddHitEffectAndSound(const DamageData& damage, const BattleHit& hit, bool isGuarded) {
  const BattleHitEffectData& shown = hit.HitEffectData;
  const Box bounds = model->GetBounds();
  const Vec3 place = model->IsAerial() ? bounds.center : hit.GetCrossPoint(bounds);
  const bool isStrong = damage.IsCritical || damage.IsWeak;
  if (isGuarded) {
    view->HitEffect("guard_spark", place);
    PlaySE(SEType::SeGimicMetal);
  } else {
    view->HitEffect(isStrong          ? shown.CriticalHitEffectName
                    : damage.IsRegist ? shown.RegistHitEffectName
                                      : shown.HitEffectName,
                    place);
    PlaySE(isStrong ? shown.CriticalHitSound : damage.IsRegist ? shown.RegistHitSound : shown.HitSound);
  }
  for (const ActionEffect& effect : shown.AdditionalEffects) {
    view->PlayEffect(effect);
    if (effect.Sound != SEType::None) PlaySE(effect.Sound);
  }
}

// Lets a fighter fall that was released from a grab or thrown, once the attacker's hits no longer carry it along.
void CharacterPresenterBase::Fall() {
  // Zero force starts the fall without a push.
  model->Blow({});
  view->Damage(DamageType::Blow, "thrown");
  model->SetDamageState(DamageType::Blow, true, false, false);
}

// ---------------------------------------------------------------- pause and defeat

void CharacterPresenterBase::Pause() {
  if (!model) return;
  model->PauseAgent();
  view->SetPaused(true, *model->CurrentState == Damage);
}
void CharacterPresenterBase::Resume() {
  if (!model) return;
  model->ResumeAgent();
  // The model decides: if it still reports a pause after this call, the figure stays stopped.
  view->SetPaused(model->IsPaused(), false);
}

Task<> CharacterPresenterBase::WaitForFailure() {
  // The actor goes off first, or it could start another jump or skill and prolong the wait. It
  // isn't switched on again here.
  StopActor();
  co_await WaitUntil([this] { return !model->IsAerial() && !*model->IsUsingSkill; });
  Enter(None);
  co_await NextFrame();
  Enter(Failure);
  view->Play(AnimationType::Failure);
  view->ClearBattleEffect();
}

}  // namespace Velnor::Battle
