/*
 * Runs enemies from spawning to reuse. EnemyGenerator takes a pooled object or creates one, fills
 * its view and model and hooks up two callbacks; when the death animation ends, one of them hands
 * the enemy back to the pool. In between, EnemyPresenter turns model changes into effects, sounds
 * and movement, and tracks whether the enemy has entered the field. EnemyAiDirector regularly
 * picks which of them may attack. Objects are reused, so UniqueId, not the object, identifies one
 * enemy's life.
 */
#include "battle/characters/enemy_presenter.h"

#include "common/color_type.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "framework/events.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

void EnemyPresenter::OnCreate() {
  CharacterPresenterBase::OnCreate();
  // A view that is already there is kept. Otherwise the model is initialized before Join receives
  // it.
  if (view) return;
  auto& fighter = object->Add<EnemyModel>();
  fighter.Initialize();
  Join(fighter, object->Add<EnemyView>());
}

void EnemyPresenter::OnJoined() {
  auto& fighter = Model();
  // Skip(1) drops the first value delivered, so that subscribing alone triggers neither the sound
  // nor the stars.
  fighter.NotifySkillNo.Skip(1).Subscribe([this](int skillNo) {
    if (skillNo < 0) return;
    skillAreaNo = skillNo;
    PlaySE(SEType::SeBattleSkillCharge);
  }).AddTo(bindings);
  fighter.CurrentDownLevel.Skip(1).Subscribe([this](int level) { View().SetActiveDownEffect(level > 0, level); }).AddTo(bindings);
}

void EnemyPresenter::OnLateFrame() {
  CharacterPresenterBase::OnLateFrame();
  // Set every frame, so the outline returns to black without an extra event once the model stops
  // rising.
  if (view->avatar) view->avatar->SetOutlineColor(Model().IsRising() ? GetColor(ColorType::TribeColorRed) : Color{0, 0, 0});
}

void EnemyPresenter::SetFieldRange(const Box& range) {
  CharacterPresenterBase::SetFieldRange(range);
  // This is the one place that clears the flag. Without it, a reused enemy would count as already
  // entered, and ClampToField would pull it inside instead of letting it walk in.
  firstAppearance = false;
  model->SetFieldInside(false);
}

void EnemyPresenter::Appearance(SpawnStyle style, const std::string& poseMotionName, Direction direction) {
  constexpr float intoField = 3, jump = 5;
  // The goal lies 3 units inside the edge: a field 20 wide around x = 0 gives half = 7, so enemies
  // from the left stop at -7 and those from the right at 7.
  const float half = fieldRange.size.x / 2 - intoField;
  const auto moveIn = [&](float side, float speed) {
    model->Move({fieldRange.center.x + side * half, 0, model->CurrentPosition().z}, speed, true);
  };
  switch (style) {
    case SpawnStyle::None: return Enter(State::None);
    case SpawnStyle::WalkInL: return moveIn(-1, model->WalkSpeed() * 0.5f);
    case SpawnStyle::WalkInR: return moveIn(1, model->WalkSpeed() * 0.5f);
    case SpawnStyle::RunInL: return moveIn(-1, model->MaxSpeed());
    case SpawnStyle::RunInR: return moveIn(1, model->MaxSpeed());
    case SpawnStyle::JumpIn:
      Enter(State::Appearance);
      // The jump starts 5 units behind the enemy's back and 5 up: one that looks left comes from
      // the right.
      return view->JumpIn({DirectionExtension::IsLeft(direction) ? jump : -jump, jump}, 0.3f).Forget();
    case SpawnStyle::Pose:
      Enter(State::AppearancePose);
      return view->avatar->PlayAnimation(poseMotionName);
  }
  throw OutOfRange("unknown spawn style " + NameOf(style));
}

// PlaySkill takes the attack by value, because the coroutine goes on after this call has returned
// and the reference may be gone.
void EnemyPresenter::PlayBattleSkill(const AttackData& attack) { PlaySkill(attack).Forget(); }

// Shows the skill's area and a windup animation first, so that the player can dodge.
Task<> EnemyPresenter::PlaySkill(AttackData attack) {
  const bool isSpecial = attack.AttackType == AttackType::SpSkill;
  PlaySE(isSpecial ? SEType::SeBattleChainButtonStart : SEType::SeBattleSkillButtonStart);
  Events::Execute<IBattleSkillUseHandler>([](auto& one) { one.OnSkillStart(); });
  OnShowSkillArea(true);
  view->Play(AnimationType::Idle);
  view->avatar->PlayAnimation("windup");
  // The object can be defeated and spawned again while this waits. The new life has another id, so
  // the old windup can't launch an attack in it, even if the state matches again.
  const int id = Model().UniqueId;
  float left = 0.5f;
  while (left > 0) {
    co_await NextFrame();
    if (*model->CurrentState != State::BattleSkill || Model().UniqueId != id) co_return;  // interrupted
    // Paused frames don't use up the windup, so the player keeps the full half second to react.
    if (!model->IsPaused()) left -= DeltaTime();
  }
  OnShowSkillArea(false);
  view->PlayAttack(attack.Asset);
}

// Enemy attacks go straight ahead instead of homing, so that the player can dodge them.
void EnemyPresenter::OnMove(const BattleMoveBehaviour& move, float share) {
  BattleMoveBehaviour straight = move;
  if (move.MoveType == MoveType::Homing) straight.MoveType = MoveType::Front;
  CharacterPresenterBase::OnMove(straight, share);
}

void EnemyPresenter::MovingAction() {
  if (Model().CheckMoveActionAI()) CharacterPresenterBase::MovingAction();
}

void EnemyPresenter::ClampToField() {
  // A forced move may leave the field, a dead enemy may fly out of it, and a default Box means
  // that no range has been set yet.
  if (model->IsForceMove() || (!model->IsAlive() && !model->IsZombie()) || fieldRange == Box()) return;
  const Vec3 place = model->CurrentPosition();
  // Takes the field's own center height, so that an enemy in the air still counts as inside.
  if (fieldRange.Contains({place.x, fieldRange.center.y, place.z})) {
    // The exchange comes first in the condition, so a boss is marked as entered too, although its
    // gauge isn't shown here. Later frames find true and skip ShowHp.
    if (!std::exchange(firstAppearance, true) && !model->IsBoss()) ShowHp();  // the gauge also shows the attribute
    model->SetFieldInside(true);
  } else if (firstAppearance) {
    CharacterPresenterBase::ClampToField();
  } else {
    // Still on its way in: SearchManager doesn't find it, and EnemyAiDirector doesn't let it
    // attack.
    model->SetFieldInside(false);
  }
}

void EnemyPresenter::DeadAction() {
  View().SetActiveDownEffect(false);
  // The handler is emptied before it is called; Generate() sets a new one for the next life.
  if (model->CauseOfDeadType() == DeadType::Skill && OnAddSkillFinishBlowCountEvent)
    std::exchange(OnAddSkillFinishBlowCountEvent, {})(Model().UniqueId);  // only once, although further hits can restart the Dead state
}
void EnemyPresenter::OnDeadAnimationComplete() {
  if (OnDeadAnimationCompleteEvent) OnDeadAnimationCompleteEvent(*this);
}

// Also hides the stars above a fallen enemy, and ends its time on the ground.
Task<> EnemyPresenter::WaitForFailure() {
  View().SetActiveDownEffect(false);
  co_await CharacterPresenterBase::WaitForFailure();
  model->ResetDownLevel();
}

// ---------------------------------------------------------------- team finisher

void EnemyPresenter::SetTribeFinish(bool isTribe) {
  // Each call with true needs a later one with false, which restarts the actor and turns avoidance
  // back on.
  if (isTribe) {
    StopActor();
    if (model->IsDown() || model->IsAerial()) model->ResetDownLevel();
    else Enter(State::None);
  } else {
    PlayActor();
  }
  SetAvoidance(!isTribe);
}

void EnemyPresenter::ForceDamage(CharacterPresenterBase& attacker, const DamageData& damage) {
  // Comes first, because IsAlive() below decides between a knock-back and death by the HP that is
  // left.
  model->AddDamage(damage);
  PlaySE(SEType::SeBattleAttackStrong);
  view->TribeHitEffect();
  // Pushes away from the attacker: one standing to the right sends the enemy left. At equal x it
  // goes right.
  Vec3 force(attacker.model->CurrentPosition().x > model->CurrentPosition().x ? -4 : 4, 8);
  view->Damage(DamageType::Blow, "");
  if (model->IsAlive()) {
    model->Blow(force);
    model->SetDamageState(DamageType::Blow, true, false, false);
    return;
  }
  model->SetDeadState(false);
  view->DeadStandby();
  Enter(State::Dead);
  view->DeadEffect();
  // The final hit throws much farther: 4 * 4.5 = 18 sideways and 8 * 1.3 = 10.4 up.
  model->Blow({force.x * 4.5f, force.y * 1.3f});
}

// ---------------------------------------------------------------- spawning

Ref<EnemyPresenter> EnemyGenerator::Get() {
  if (!pooled.empty()) {
    // Drop() appends at the back, so the front is the object that has rested longest.
    const Ref<EnemyPresenter> oldest = pooled.front();
    pooled.pop_front();
    oldest->object->SetActive(true);
    return oldest;
  }
  auto& enemy = Object::Create("Enemy " + std::to_string(presenters.size()), &*parent).Add<EnemyPresenter>();
  // Both lists grow only here and keep pooled enemies as well, so their readers must skip inactive
  // objects, as AliveCount() does.
  presenters.push_back(&enemy);
  models.push_back(enemy.model);
  return &enemy;
}

Ref<EnemyPresenter> EnemyGenerator::Generate(const CharacterParameter& parameter, bool isBoss, int spawnId, Vec3 position,
                                             float scale, float zombieTime) {
  const auto actions = BattlePlayableAssetList::Find(parameter.PersonName, parameter.MotionListName);
  const auto skills = BattleSkillAssetList::Find(parameter.PersonName);
  // Checked before Get(), so that a failed spawn neither takes an object from the pool nor leaves
  // an empty one active.
  if (!actions || !skills) return {};

  const Ref<EnemyPresenter> enemy = Get();
  EnemyModel& model = enemy->Model();
  // Stops the actor of the previous life before the data it works on is replaced.
  enemy->StopActor();
  enemy->view->LoadSkelar(parameter.AvatarName, actions, *enemy);
  enemy->view->SetScale(scale);
  model.SetSearchManager(search);
  model.isBoss = isBoss;  // set before the HP, which a boss shows in its own gauge
  model.SetCharacterParameter(parameter, zombieTime);
  model.Load(actions, skills);
  model.isTimeOver = false;
  model.SpawnId = spawnId;
  // Ids start at 1 and aren't reused with the object, which PlaySkill() and the list of finishing
  // blows rely on.
  model.UniqueId = ++generatedCount;
  model.SetPosition(position);
  model.ChangeState(State::None);
  // Both callbacks keep a pointer to this generator, so it must stay alive and in place for as
  // long as its enemies can call them.
  enemy->OnAddSkillFinishBlowCountEvent = [this](int id) { defeatedBySkill.push_back(id); };
  enemy->OnDeadAnimationCompleteEvent = [this](EnemyPresenter& one) { Drop(one); };
  enemy->SetActor(Actor::CreateEnemyActor(parameter.AIType, model, spawnId));
  return enemy;
}

void EnemyGenerator::Drop(EnemyPresenter& enemy) {
  enemy.object->SetActive(false);
  // An enemy dropped twice must not be queued twice, or Get() would hand out one object as two
  // fighters.
  if (std::ranges::find(pooled, Ref(&enemy)) == pooled.end()) pooled.push_back(&enemy);
}

int EnemyGenerator::AliveCount() const {
  return std::ranges::count_if(models, [](auto& one) { return one && one->object->IsActive() && one->IsAlive(); });
}

// ---------------------------------------------------------------- attack coordination

bool EnemyAiDirector::UpdateCheck(float seconds) {
  if ((aiUpdateTime += seconds) < aiUpdateSec) return false;
  // The surplus is discarded: 4.9 + 0.2 = 5.1 triggers a selection, and counting restarts at 0
  // rather than 0.1.
  aiUpdateTime = 0;
  return true;
}

void EnemyAiDirector::UpdateChaseEnemy(const CharacterModelBase& player, const std::vector<Ref<EnemyPresenter>>& enemies) const {
  std::vector<Actor::ActorBase*> chasing;
  for (auto& enemy : enemies) {
    if (!enemy || !enemy->object->IsActiveInTree() || !enemy->actor) continue;
    auto& actor = *enemy->actor;
    const auto type = enemy->model->CharacterParameter.AIType;
    const bool isFar = type == MasterConst::EnemyAiType::Spear || type == MasterConst::EnemyAiType::Throw;
    actor.isAttackable = enemy->model->IsFieldInside() && isFar;
    // Spear and throwing enemies inside the field may attack at any distance and take none of the
    // limited places. Enemies outside may not attack at all.
    if (!enemy->model->IsFieldInside() || isFar) continue;
    actor.targetDistance = (enemy->model->CurrentPosition() - player.CurrentPosition()).Length();
    chasing.push_back(&actor);
  }
  std::ranges::sort(chasing, {}, &Actor::ActorBase::targetDistance);
  for (std::size_t i = 0; i < chasing.size(); ++i) {
    // The list is sorted by distance, so the nearest get the places: with distances 2, 4, 6 and 8
    // and a limit of 3, the one at 8 has to wait.
    chasing[i]->isAttackable = static_cast<int>(i) < chaseCountMax;
    // Those waiting get a random distance from 3.0 to 5.5 with the default settings, so that they
    // don't all line up at the same one.
    chasing[i]->moveFarDistance = chasing[i]->isAttackable ? moveFarDistance : moveFarDistance - Random::Range(0.0f, 25.0f) / 10;
  }
}

}  // namespace Velnor::Battle
