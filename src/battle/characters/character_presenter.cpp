/*
 * Turns player input and battle events into calls on a party member's model and view. Attack,
 * launch, skill and stop requests that arrive during a pause, and skills requested during a jump,
 * wait in a single slot that Resume() or OnLanded() replays. A skill has to pass the checks in
 * RequestBattleSkill(); PlaySkill() then announces it, awaits an optional cut-in and plays its
 * timeline. Substitution, death and the team finisher all switch the object's active flag,
 * avoidance and the AI, so a step that turns one of them off relies on a later one to turn it back
 * on.
 */
#include "battle/characters/character_presenter.h"

#include "common/text_manager.h"
#include "framework/events.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

using namespace StateExtension;

Ref<CharacterPresenter> CreateMember(Object& parent, const CharacterParameter& parameter, int index, const SearchManager& search) {
  // Both lists are looked up before the host object is created, so a failed lookup leaves no empty
  // child under the parent.
  const auto actions = BattlePlayableAssetList::Find(parameter.PersonName, parameter.MotionListName);
  const auto skills = BattleSkillAssetList::Find(parameter.PersonName);
  if (!actions || !skills) return {};

  Object& host = Object::Create("Player" + std::to_string(index + 1), &parent);
  auto& model = host.Add<CharacterModel>();
  auto& presenter = host.Add<CharacterPresenter>();
  model.Initialize();
  model.SetCharacterParameter(parameter, 0);  // 0: can't be hit after its defeat
  model.Load(actions, skills);
  model.SetSearchManager(&search);
  model.CharacterIndex = index;
  presenter.Join(model, host.Add<CharacterView>());
  presenter.view->LoadSkelar(parameter.AvatarName, actions, presenter);
  presenter.SetActor(std::make_unique<Actor::Player>(model));
  presenter.StopActor();
  return &presenter;
}

void CharacterPresenter::OnJoined() {
  // Skip(1) drops the first notification. A null range hides the area, which is how the -1 sent by
  // RequestBattleSkill() ends the aiming.
  model->NotifySkillNo.Skip(1).Subscribe([this](int skillNo) {
    if (skillNo >= 0) Aim();
    if (const auto* range = model->GetBattleSkillRange(skillNo)) view->ShowBattleSkillArea(*range, model->SkillAreaColor());
    else view->HideBattleSkillArea();
  }).AddTo(bindings);
  const auto notify = [this](auto change, auto method) {
    // The callback outlives this function, so it holds its own copy of the method pointer. Whether
    // the fighter is in reserve is tested at each change, since that varies during the battle.
    change.Subscribe([=, this](auto& buff) {
      if (!model->IsReserve()) Events::Execute<IBuffLogMessageHandler>([&](auto& log) { (log.*method)(buff.value); });
    }).AddTo(bindings);
  };
  notify(model->BuffRateCalculater->BuffList.OnAdd(), &IBuffLogMessageHandler::Add);
  notify(model->BuffRateCalculater->BuffList.OnRemove(), &IBuffLogMessageHandler::Remove);
}

// ---------------------------------------------------------------- player input

void CharacterPresenter::SetManualControl(bool isManual) {
  // Cleared before RequestMoveStop() below, which may itself queue a stop during a pause; that one
  // has to survive.
  reserved = ReserveActionState::None;
  if (!actor) return;
  Model().SetManualControl(isManual);
  actor->isControllable = isManual;
  actor->isAttackable = !isManual;
  if (isManual) RequestMoveStop();
}

// There is one slot, so the latest request replaces an earlier one.
void CharacterPresenter::Reserve(ReserveActionState action, int skillNo) {
  reserved = action;
  reservedSkillNo = skillNo;
}

void CharacterPresenter::ExecuteReserved() {
  if (model->IsPaused()) return;
  // The slot is emptied before the request runs, so the request can queue itself again: a skill
  // replayed in the middle of a jump goes back into the slot and waits for the landing.
  switch (std::exchange(reserved, ReserveActionState::None)) {
    case ReserveActionState::None: break;
    case ReserveActionState::MoveStop: RequestMoveStop(); break;
    case ReserveActionState::Attack: RequestAttack(); break;
    case ReserveActionState::Launch: RequestLunchAttack(); break;
    case ReserveActionState::Skill: RequestBattleSkill(reservedSkillNo); break;
  }
}

void CharacterPresenter::RequestMove(Vec2 direction, float rate) {
  if (model->IsPaused() || model->IsAerial() || model->IsForceMove()) return;
  // A new move outdates a queued stop, which would otherwise halt the fighter after the pause.
  // Queued attacks and skills are kept.
  if (reserved == ReserveActionState::MoveStop) reserved = ReserveActionState::None;
  model->Dash(direction, rate);
}
void CharacterPresenter::RequestMoveStop() {
  if (model->IsPaused()) Reserve(ReserveActionState::MoveStop);
  else if (*model->CurrentState == State::MovePosition && !model->IsForceMove()) Enter(State::None);
}
void CharacterPresenter::RequestDodge(Direction direction) {
  // Unlike attacks, a dodge is not queued: during a pause it is dropped.
  if (!model->IsPaused() && !model->IsForceMove() && Model().IsFlickAction()) Model().DodgeAction(direction);
}

// In the tutorial, attacks turn towards enemies at any distance, since these stay in place.
static bool IsTutorialBattle() {
  const auto* battle = BattleServiceLocator::GetBattleDataProvider();
  return battle && battle->IsTutorial();
}

void CharacterPresenter::RequestAttack() {
  // Tested before the pause, so nothing is queued during a forced move.
  if (model->IsForceMove()) return;
  if (model->IsPaused()) return Reserve(ReserveActionState::Attack);
  if (IsTutorialBattle()) Aim();
  const Fighter target = Model().HomingAttack(actor->Target());
  // The model may pick another target than the one passed in; handing it back keeps the actor on
  // the same enemy.
  if (!(target == actor->Target())) actor->SetTarget(target);
}
void CharacterPresenter::RequestLunchAttack() {
  if (model->IsForceMove()) return;
  if (model->IsPaused()) return Reserve(ReserveActionState::Launch);
  const Fighter target = Model().HomingLaunchAttack(actor->Target());
  if (!(target == actor->Target())) actor->SetTarget(target);
}
void CharacterPresenter::RequestLaunchRepeat() {
  if (Model().CheckRepeatLaunch()) RequestLunchAttack();
}

bool CharacterPresenter::RequestBattleSkill(int skillNo) {
  if (model->IsPaused() || model->IsJump()) {
    Reserve(ReserveActionState::Skill, skillNo);
    return false;
  }
  Model().RequestSkill();
  // Tested before the stock is touched, so a skill that can't be used costs none. Without a party
  // model, skill 0 needs no stock.
  if (!model->CanUseBattleSkill(skillNo)) return false;
  if (skillNo == 0 && partyModel) {
    if (*partyModel->SpSkillStock < 1) return false;
    partyModel->DecrementStockSpSkill();
  }
  // Has to come before the skill starts, because Aim() does nothing in State::BattleSkill.
  Aim();
  model->UseBattleSkill(skillNo);
  model->NotifyBattleSkill(-1);
  return true;
}

// Keeps the current direction if an enemy is within 7 in front. Otherwise, an enemy 5 behind makes
// the fighter turn, while one 9 behind does so only in the tutorial.
void CharacterPresenter::Aim() {
  constexpr float reach = 7;
  if (*model->CurrentState == State::BattleSkill || model->SearchFront(reach)) return;
  const Fighter other = model->Search();
  if (!other || (!IsTutorialBattle() && (other->CurrentPosition() - model->CurrentPosition()).Length() > reach)) return;
  model->LookAt(other);
  view->avatar->SetFlip(model->IsLookingLeft());
}

void CharacterPresenter::Resume() {
  CharacterPresenterBase::Resume();
  // Also reached at the end of a hit stop. If the fighter still isn't running, the request stays
  // queued for a later call.
  if (IsRunning()) ExecuteReserved();
}

// ---------------------------------------------------------------- skills

void CharacterPresenter::PlayBattleSkill(const AttackData& attack) {
  CharacterPresenterBase::PlayBattleSkill(attack);
  PlaySkill(attack).Forget();
}

// Takes the attack by value, since the coroutine is detached and may outlive the caller's
// reference while the cut-in plays.
Task<> CharacterPresenter::PlaySkill(AttackData attack) {
  const bool isSpecial = attack.AttackType == AttackType::SpSkill;
  const std::string& text = TextManager::GetString(isSpecial ? "BATTLE_ACTION_LOG_SP_SKILL" : "BATTLE_ACTION_LOG_SKILL");
  Events::Execute<IActionLogMessageHandler>([&](auto& log) { log.PopMessage(text); });
  Events::Execute<IBattleSkillUseHandler>([](auto& one) { one.OnSkillStart(); });
  PlaySE(isSpecial ? SEType::SeBattleChainButtonStart : SEType::SeBattleSkillButtonStart);
  if (ShowSkill) {
    Events::Execute<IPauseHandler>([](auto& one) { one.Pause(); });
    // Resumes the battle when this block is left, after the cut-in has completed.
    const Subscription pause([] { Events::Execute<IPauseHandler>([](auto& one) { one.Resume(); }); });
    co_await ShowSkill(*this, attack);
  }
  // The fighter may have left the skill state during the cut-in; its timeline must not start then.
  if (*model->CurrentState != State::BattleSkill) co_return;
  SetAvoidance(false);  // can't be pushed during a skill
  view->PlayAttack(attack.Asset);
}

void CharacterPresenter::OnFinishSkill(bool isCancel, bool withCallEvent) {
  // Counterpart of SetAvoidance(false) in PlaySkill(), for finished and canceled skills alike.
  SetAvoidance(true);
  view->HideBattleSkillArea();
  CharacterPresenterBase::OnFinishSkill(isCancel, withCallEvent);
}

void CharacterPresenter::OnTimelineCompleted() {
  model->SetChaseLaunchStandby(false);
  // Covers a launch attack that runs out without a hit; OnAttackSucceeded() finishes one as soon
  // as it hits.
  if (*model->CurrentState == State::LaunchAttack) Model().FinishLaunch();
  CharacterPresenterBase::OnTimelineCompleted();
}

void CharacterPresenter::OnAttackSucceeded(const BattleHit& hit) {
  CharacterPresenterBase::OnAttackSucceeded(hit);
  if (*model->CurrentState == State::LaunchAttack) Model().FinishLaunch();
  if (!partyModel) return;
  partyModel->IncrementCombo();
  partyModel->AddTribeFinishValuePlayerHit();
}

// ---------------------------------------------------------------- movement, death, revival

void CharacterPresenter::MovingAction() {
  // The flag is set by TribeJumpin() and TribeJumpinWait() and cleared by
  // GoBackyardForTribeFinish().
  if (!Model().IsPlayingTribeFinish()) CharacterPresenterBase::MovingAction();
}

void CharacterPresenter::OnLanded() {
  PlaySE(model->IsDown() ? SEType::SeBattleDown : SEType::SeBattleLanding);
  // Only a skill is replayed here, as it is the one request that a jump puts in the queue. If the
  // fighter is paused, it stays there until Resume().
  if (reserved == ReserveActionState::Skill) ExecuteReserved();
}

void CharacterPresenter::HitFieldWall(Vec3 wall) {
  if (!IsManual()) CharacterPresenterBase::HitFieldWall(wall);
}

void CharacterPresenter::DeadAction() {
  Events::Execute<ICharacterDeadHandler>([this](auto& one) { one.OnDeadStart(*this); });
}
void CharacterPresenter::OnDeadAnimationComplete() {
  object->SetActive(false);
  Events::Execute<ICharacterDeadHandler>([](auto& one) { one.OnDeadAnimationComplete(); });
}

void CharacterPresenter::Recover() {
  // The object was deactivated after the death animation, so it has to be active again before the
  // model and the AI restart.
  Appear();
  model->Recover();
  PlayActor();
}

// ---------------------------------------------------------------- reserve and field

Vec3 CharacterPresenter::GoBackyard(bool runsOff) {
  const Vec3 place = model->CurrentPosition();
  SetAvoidance(false);
  Model().GoBackyard(runsOff);
  // The object stays active while it runs off; LeaveField() deactivates it after 1 second.
  if (runsOff) leaving = LeaveField(1);
  else object->SetActive(false);
  return place;
}

void CharacterPresenter::Appear() {
  // Cancels a pending LeaveField(), which would otherwise hide a fighter that returns within that
  // second.
  leaving = {};
  object->SetActive(true);
}

Task<> CharacterPresenter::LeaveField(float seconds) {
  view->Play(AnimationType::Run, 1.4f);
  co_await Delay(seconds);
  object->SetActive(false);
}

void CharacterPresenter::GoPlayground(Vec3 position, bool changeCharacter) {
  Appear();
  PlaySE(SEType::SeBattleCharacterChange);
  view->ClearBattleEffect();
  SetAvoidance(true);
  model->SetPosition(position);
  if (changeCharacter) Enter(State::CharacterChange);
  // Stays set until the end of JumpinPlayGround(), which clears it with or without a jump.
  Model().SetCharacterChanging(true);
  JumpinPlayGround(position, changeCharacter).Forget();
}

Task<> CharacterPresenter::JumpinPlayGround(Vec3 position, bool changeCharacter) {
  if (changeCharacter) {
    model->CurrentLookDirection.Set(Direction::Right);
    co_await View().GoPlayGroundJumpIn();
    Model().GoPlayground();
    view->PlayEffect({.Name = "swap_in", .IsBoneFollow = false});
    model->AppearanceAttack();
  }
  model->SetPosition(position);
  Model().SetCharacterChanging(false);
}

Task<> CharacterPresenter::TribeJumpin(Vec3 position) {
  Appear();
  StopActor();
  view->ClearBattleEffect();
  View().PlayTribeOutlineColor();
  // Set before the jump is awaited, so that MovingAction() already does nothing during it.
  Model().SetPlayingTribeFinish(true);
  model->SetPosition(position);
  model->CurrentLookDirection.Set(Direction::Right);
  co_await View().TribeJumpin();
  Model().TribeStandby(position);
  SetAvoidance(false);
}

Task<> CharacterPresenter::TribeJumpinWait() {
  StopActor();
  Enter(State::None);
  Model().SetPlayingTribeFinish(true);
  View().PlayTribeOutlineColor();
  co_await Delay(CharacterView::TribeJumpinTime);
  SetAvoidance(false);
}

Task<> CharacterPresenter::GoBackyardForTribeFinish(Ref<CharacterModel> current) {
  // Compares identity, so a null `current` sends every member off the field.
  if (current.Get() == &Model()) {
    const auto* battle = BattleServiceLocator::GetBattleDataProvider();
    SetManualControl(battle && battle->CurrentControlType() == ControlType::Manual);
    Enter(State::None);
  } else {
    GoBackyard(true);
    // Shorter than the 1 second of LeaveField(), so the steps below run about 0.4 seconds before
    // the object is hidden.
    co_await Delay(0.6f);
  }
  PlayActor();
  Model().SetPlayingTribeFinish(false);
  View().StopTribeOutlineColor();
  SetAvoidance(true);
}

Task<> CharacterPresenter::WaitForFinishWave() {
  // The AI is stopped first, or it could start another action before the state returns to None.
  // Members in reserve complete without waiting for that.
  StopActor();
  co_await WaitUntil([this] { return model->IsReserve() || *model->CurrentState == State::None; });
}
Task<> CharacterPresenter::WaitForVictory() {
  co_await WaitUntil([this] { return !model->IsAerial() && !*model->IsUsingSkill; });
  // Tested after the wait, since the fighter may be defeated in the meantime.
  if (model->IsAlive()) Victory(true);
}
void CharacterPresenter::Victory(bool changeState) {
  if (changeState) Enter(State::Victory);
  view->Play(AnimationType::Victory);
}

}  // namespace Velnor::Battle
