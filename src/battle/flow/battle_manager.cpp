/*
 * Builds the battle's models, connects them to each other and to the controls, and updates the
 * running fight every frame. OnCreate() has to run before Initialize(), which fills the models it
 * added, subscribes to them and then adds the party. From then on most reactions arrive through
 * subscriptions, while OnFrame() handles what depends on time or on the position of the player's
 * character. The getters at the end compute their results from the same members and models on each
 * call.
 */
#include "battle/flow/battle_manager.h"

#include "battle/effects/effect_pool.h"
#include "battle/flow/presentation.h"
#include "battle/stage/battle_skill_camera.h"
#include "battle/stage/stage_objects.h"
#include "common/game_constants.h"
#include "engine/input/input.h"

namespace Velnor::Battle {

// ---------------------------------------------------------------- setup

void BattleManager::OnCreate() {
  VorbexBase::OnCreate();
  Events::AddHandler(*this);
  Stage = &object->Add<BattleStageModel>();
  Party = &object->Add<PartyModel>();
  Control = &object->Add<ControlModel>();
  stagePresenter = &object->Add<BattleStagePresenter>();
  object->Add<EffectPool>();
  fighters = &Object::Create("Fighters", object.Get());
  fighters->SetWorldPosition({});
  Object& things = Object::Create("Things", object.Get());
  things.SetWorldPosition({});
  // Takes Party and Stage, so both models must have been added by now.
  things.Add<StageObjectManager>().Begin(search, Party, Stage);
  enemies = std::make_unique<EnemyGenerator>(*fighters, search);
}

void BattleManager::OnDestroy() {
  Events::RemoveHandler(*this);
  VorbexBase::OnDestroy();
}

void BattleManager::Initialize(BattleSetup setup) {
  if (setup.Members.empty()) throw InvalidOperation("the party is empty");
  arguments = setup.Arguments;
  if (const auto* tutorial = dynamic_cast<const TutorialBattleArguments*>(arguments.get())) {
    isTutorial = true;
    // Gets the waves by reference and must therefore run before they are moved into Stage below.
    ResumeTutorial(tutorial->TutorialId, setup.Waves);
  }
  enemyParameters = std::move(setup.Enemies);
  // A negative LimitTime becomes 0, which OnFrame() treats as no limit.
  limit = std::max(arguments->LimitTime, 0.0f);
  Stage->SetWaveDataList(std::move(setup.Waves));
  Stage->IsScrolling.Skip(1).Subscribe([this](bool isScrolling) { if (!isScrolling) OnScrollStop(); }).AddTo(*this);
  Stage->CameraPosition.Subscribe([](Vec3 place) {
    if (auto field = Field()) field->SetScrollCameraPosition(place);
  }).AddTo(*this);

  Party->Initialize();
  tribe.SetDownAddParams(Party->TribeAddDown);
  Party->SetSpSkillStock(Constants::GetInt("BATTLE_SPSKILL_STOCK_START"), Constants::GetInt("BATTLE_SPSKILL_STOCK_MAX"));
  Party->OnFireTribeFinish.Subscribe([this] { finisher = TribeFinish(); }).AddTo(*this);
  // No member exists yet, which is why the handler for the control type tests `controlled`.
  ConnectControls();

  int index = 0;
  for (auto& member : setup.Members) AddMember(member, index++);
  search.SetPlayerModels(memberModels);
  search.SetEnemyModels(enemies->AllModels());
  // The subscription made in AddMember() turns this into OnControlRequested(). The lines below
  // depend on its result: they send everyone except `controlled` to the back and then dereference
  // it.
  members.front()->Model().SetUserControl(true);
  for (auto& one : members)
    if (one != controlled) one->GoBackyard(false);
  Presentation::Connect(*this, *arguments);
  Events::Execute<ICharacterChangedHandler>([this](auto& one) { one.OnChangedCharacter(*controlled); });
  Presentation::PlayMusic(MasterBgmCueId(arguments->BgmQueId));
}

void BattleManager::ConnectControls() {
  Control->SetQuestData(*arguments);
  Control->SetControlType(arguments->ControlType);
  Control->Speed.Set(arguments->Speed);
  Control->Speed.Subscribe([this](float speed) { stagePresenter->SetSpeed(speed); }).AddTo(*this);
  Control->IsRetire.Skip(1).Subscribe([this] { OnGameRetire.Send(); }).AddTo(*this);
  Control->IsSkip.Skip(1).Subscribe([this] { OnTutorialSkip.Send(TutorialState()); }).AddTo(*this);
  Control->IsPaused.Skip(1).Subscribe([this](bool isPaused) {
    // Gives up the previous pause first, so resuming needs no branch of its own. While the
    // player's character uses a skill, or after a victory, no new one is taken.
    pause = {};
    if (isPaused && !IsBattleSkilledInPlayers()) pause = PauseBattle();
  }).AddTo(*this);
  Input::hasWindowFocus.Skip(1).Subscribe([this] {
    Presentation::DropPadTouch();
    // Assigning the task replaces an earlier request that may still be waiting.
    if (!isTutorial) autoPause = PauseWhenPossible();
  }).AddTo(*this);
  Control->ControlType.Skip(1).Subscribe([this](ControlType type) {
    if (controlled && !finisher.IsRunning()) controlled->SetManualControl(type == ControlType::Manual);
  }).AddTo(*this);
}

// Called when the window gains or loses focus, so that the player finds the battle paused. Waits while pausing is locked, as in a skill.
Task<> BattleManager::PauseWhenPossible() {
  const auto hasEnded = [this] { return isCleared || isLost; };
  // After a victory or defeat endLocks holds PauseWait, so waiting for the lock alone could last
  // until a replay. That is also why the outcome is tested again after the wait.
  co_await WaitUntil([=, this] { return !Control->PauseWait || hasEnded(); });
  if (!hasEnded() && !*Control->IsPaused) Control->Pause();
}

void BattleManager::OnControllable() { Presentation::SetInputBlocker(false); }
void BattleManager::OnUncontrollable() { Presentation::SetInputBlocker(true); }

void BattleManager::AddMember(const CharacterParameter& parameter, int index) {
  const Ref<CharacterPresenter> member = CreateMember(*fighters, parameter, index, search);
  // A member that can't be created is left out, but the caller's index still advances: if the
  // second of three fails, the others keep 0 and 2.
  if (!member) return;
  member->partyModel = Party;
  member->view->CreateShadow();
  member->OnHit = [this](auto& attacker, auto& hit) { OnBattleHit(attacker, hit); };
  member->OnBuff = [this](auto& caster, auto& buff) { OnBattleBuff(caster, buff); };
  member->OnCamera = [this](auto&, auto& camera) {
    if (const auto skillCamera = BattleSkillCamera()) skillCamera->Play(camera.Name, 0, camera.IsFollow);
  };
  member->OnMovedPosition = [this](auto& fighter, Vec3 place) {
    if (const auto skillCamera = BattleSkillCamera()) skillCamera->SetFollowPosition(fighter.object, place, Stage->FieldRange);
  };
  member->model->SetPosition(Stage->Wave().StartPosition);
  members.push_back(member);
  memberModels.push_back(member->model);
  buffs.AddPlayer(member->object.Get(), parameter);
  member->Model().IsUserControllable.Skip(1).Subscribe([this, member](bool isControlled) {
    if (isControlled) OnControlRequested(*member);
  }).AddTo(*member);
  // Captures are const inside the handler, so the subscription sits behind a shared_ptr, where it
  // can be replaced. Each member has its own: if two skills overlap, pausing stays locked until
  // both have ended.
  member->model->IsUsingSkill.Skip(1).Subscribe([this, member, wait = std::make_shared<Subscription>()](bool isUsingSkill) {
    *wait = isUsingSkill ? Control->PauseWait.Hold() : Subscription();
    if (!isUsingSkill) FollowControlled();
    else if (auto field = Field()) field->ChangeBattleSkill(member->object, member->model->IsLookingLeft());
  }).AddTo(*member);
}

// ---------------------------------------------------------------- update

void BattleManager::OnFrame() {
  VorbexBase::OnFrame();
  if (!controlled || !fight.IsRunning()) return;
  const float seconds = DeltaTime(), x = controlled->model->CurrentPosition().x;
  // A paused stage stops only separation and spawning; the checks below the block still run.
  if (!Stage->IsPaused()) {
    std::vector<NavAgent*> agents;
    // as_const gives both pointers the same type, which the braced list requires.
    for (const auto* models : {&std::as_const(memberModels), &enemies->AllModels()})
      for (auto& one : *models)
        if (one->object->IsActiveInTree() && one->IsAlive() && !one->IsReserve()) agents.push_back(&one->agent);
    NavAgent::Separate(agents, seconds);

    for (auto& spawn : spawns) {
      // Runs even during the team finisher or the start of a wave, so that no movement is missed;
      // only the spawning itself is held back.
      spawn.OnMoved(x);
      if (!finisher.IsRunning() && (!isBeginning || spawn.Data().IsBoss)) spawn.Update(seconds);
    }
  }
  // An event counts as reached once the character is past it: at x = 10 one at 9.5 is removed, one
  // at exactly 10 stays.
  std::erase_if(events, [=](auto& event) { return event.Position.x < x; });
  if (director.UpdateCheck(seconds)) director.UpdateChaseEnemy(*controlled->model, enemies->AllPresenters());
  if (Stage->IsTimeCount()) buffs.FireTimeEffect(CurrentTime());
  // TimeOver() waits before it sets isLost, so the test of `defeat` keeps later frames from
  // starting it again.
  if (limit > 0 && CurrentTime() > limit && !isCleared && !isLost && !defeat.IsRunning()) defeat = TimeOver();
}

// Called by aiStop when it is first held and finally released. Covers all members, even those in
// reserve, but only living enemies.
void BattleManager::SetActors(bool play) {
  for (auto& member : members) play ? member->PlayActor() : member->StopActor();
  for (auto& enemy : LivingEnemies()) play ? enemy->PlayActor() : enemy->StopActor();
}

void BattleManager::SetFieldRange() {
  for (auto& member : members) member->SetFieldRange(Stage->FieldRange);
  if (auto field = Field()) field->EnableConfiner(Stage->FieldRange);
}

void BattleManager::FollowControlled() {
  if (auto field = Field(); field && controlled) field->ChangeNormal(controlled->object);
}

// ---------------------------------------------------------------- battle state

Ref<Camera> BattleManager::FieldCamera() const {
  const auto field = Field();
  return field ? field->FieldCamera() : nullptr;
}
Ref<Battle::BattleSkillCamera> BattleManager::BattleSkillCamera() const {
  const auto field = Field();
  return field ? field->BattleSkillCamera() : nullptr;
}

std::vector<Ref<EnemyPresenter>> BattleManager::LivingEnemies() const {
  std::vector<Ref<EnemyPresenter>> living;
  for (auto& enemy : enemies->AllPresenters())
    if (enemy->object->IsActive() && enemy->model->IsAlive()) living.push_back(enemy);
  return living;
}

bool BattleManager::IsUseTribeFinishInCurrentPlayer() const {
  return controlled && controlled->Model().IsFireTribeFinish() && !isCleared && !isLost && !finisher.IsRunning() &&
         enemies->AliveCount() > 0;
}

// Picks the target with the smallest x, 1 beyond the place itself, so that walking there also
// passes the event and OnFrame() removes it. For events at 20 and 12 the result goes from 21 to
// 13. The exit to the next wave counts only when no event or spawn is left ahead.
std::optional<Vec3> BattleManager::NextArea() const {
  constexpr float beyond = 1;
  std::optional<Vec3> next;
  const auto consider = [&](Vec3 place) {
    if (!next || place.x + beyond < next->x) next = place + Vec3(beyond, 0);
  };
  for (auto& event : events) consider(event.Position);
  for (auto& spawn : spawns)
    if (spawn.IsAhead()) consider(spawn.Data().Position);
  if (!next && canGoNextWave) consider({Stage->Wave().GetNextWavePositionX(), 0});
  return next;
}

// ---------------------------------------------------------------- outcome

static int Sum(const auto& members, auto value) {
  int sum = 0;
  for (auto& member : members) sum += value(*member);
  return sum;
}
int BattleManager::RemainingBattleTime() const {
  // With a LimitTime of 90 at 30.5 seconds, 59.5 is rounded up to 60. Without a limit the
  // difference isn't positive and the result is 0.
  return std::max(ToInt(std::ceil(arguments->LimitTime - CurrentTime())), 0);
}
int BattleManager::SkillUsedCount() const {
  return Sum(members, [](auto& member) { return member.SkillUsedCount; });
}
int BattleManager::UniqueSkillUsedCount() const {
  return Sum(members, [](auto& member) { return member.UniqueSkillUsedCount; });
}
std::vector<int> BattleManager::CharacterRestHps() const {
  std::vector<int> hps;
  for (auto& member : members) hps.push_back(std::max(*member->model->CurrentHp, 0));
  return hps;
}
int BattleManager::CharactersTotalHp() const {
  // Each value is raised to 0 before adding, so that a member at -30 doesn't reduce the others'
  // total: with 100 for a second member the sum is 100, not 70.
  return Sum(members, [](auto& member) { return std::max(*member.model->CurrentHp, 0); });
}
int BattleManager::CharactersTotalMaxHp() const {
  return Sum(members, [](auto& member) { return member.model->MaxHp(); });
}

}  // namespace Velnor::Battle
