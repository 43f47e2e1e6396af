/*
 * Handles what fighters do to each other and what follows from it. OnSpawned() sets up an enemy
 * and routes its hits and buffs to OnBattleHit() and OnBattleBuff(), which pick the targets by the
 * caster's side. OnDeadStart() passes a death on to the spawns, which may react to it, and decides
 * when its reward is shown.
 */
#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"
#include "common/game_constants.h"
#include "common/utility.h"
#include "engine/base/random.h"

namespace Velnor::Battle {

// ---------------------------------------------------------------- spawn and death of enemies

static float GetEnemyScale(SpawnScale scale) {
  if (scale == SpawnScale::Default) return 1;
  // The constant is a percentage, so 150 gives a scale of 1.5.
  if (scale == SpawnScale::Boss) return Constants::GetFloat("BOSS_SCALE") / 100;
  // Varies the size in steps of 3 percent: a draw of -2 gives 0.94 and a draw of 1 gives 1.03.
  return 1 + 3 * Random::Range(-2, 2) / 100.0f;
}

void BattleManager::OnSpawned(const EnemySpawn& spawn) {
  if (isCleared) return;
  const auto parameter = enemyParameters.find(spawn.EnemyId);
  Ref<EnemyPresenter> enemy;
  if (parameter != enemyParameters.end())
    enemy = enemies->Generate(parameter->second, spawn.IsBoss, spawn.SpawnId, spawn.Position, GetEnemyScale(spawn.Scale),
                              Constants::GetFloat("BATTLE_ZOMBIE_TIME") / 1000);
  if (!enemy) return LogError("Enemy " + std::to_string(spawn.EnemyId) + " can't spawn: its parameters, actions or skills are missing.");

  const InstanceId fighter = enemy->object.Get();
  const Direction direction = spawn.IsLeft ? Direction::Left : Direction::Right;
  enemy->OnHit = [this](auto& attacker, auto& hit) { OnBattleHit(attacker, hit); };
  enemy->OnBuff = [this](auto& caster, auto& buff) { OnBattleBuff(caster, buff); };
  enemy->view->CreateShadow();
  enemy->SetFieldRange(Stage->FieldRange);
  enemy->model->CurrentLookDirection.Set(direction);
  for (auto& other : spawns) other.OnTargetSpawn(spawn.SpawnId);
  buffs.Remove(fighter);  // objects are reused: it may still have the buffs of a defeated enemy
  buffs.AddEnemy(fighter, parameter->second, CurrentTime());
  // A boss is created hidden and without a running AI. Its spawn data is kept for the later
  // entrance.
  if (spawn.IsBoss) {
    hiddenBoss = enemy;
    bossEntrance = spawn;
    enemy->view->SetVisible(false);
    buffs.FireWaveEffect(CurrentTime());
  }
  if (!spawn.IsBoss || spawn.Style == SpawnStyle::Pose) enemy->Appearance(spawn.Style, spawn.PoseMotionName, direction);
  if (!spawn.IsBoss && !aiStop) enemy->PlayActor();
}

void BattleManager::OnDeadStart(int spawnId, bool isBoss, AttackType attackType, Vec3 position) {
  // Once set, the flag survives the later deaths of ordinary enemies.
  isBossKilled |= isBoss;
  if (isBoss) {
    Presentation::HideBossMark();
    for (auto& enemy : enemies->AllPresenters())
      if (enemy->model->IsBoss()) enemy->view->SetCircleActive(false);
  }
  onDeadEnemy.Send(attackType);
  const int alive = enemies->AliveCount();
  // A special skill used before its tutorial step counts as a normal one, so that enemies keep spawning for that step.
  const bool isEarly = isTutorial && attackType == AttackType::SpSkill && *tutorialState < TutorialState::State4;
  for (auto& spawn : spawns) spawn.OnDead(spawnId, isEarly ? AttackType::Skill : attackType);
  // A separate loop, so that every spawn has heard of the death before any reacts to the lower
  // count.
  for (auto& spawn : spawns) spawn.OnDecrease(alive);

  const bool isLastBlow = Stage->IsLastWave() && IsWaveWon();  // its effect and its reward are shown later
  if (auto field = Field()) field->CameraDeadEffect(isBoss && !isLastBlow);
  // The reward of the last blow is stored with its position, since it is handed out after the
  // final effect.
  if (isLastBlow) lastRewards.emplace_back(spawnId, position);
  else Presentation::DropReward(spawnId, Stage->Wave().WaveId, position);
}

// ---------------------------------------------------------------- hits and buffs

void BattleManager::OnBattleHit(CharacterPresenterBase& attacker, const BattleHit& hit) {
  const BattleHitRange* next = attacker.GetNextHitRange(hit.CurrentTime);
  bool hasHit = false;
  const auto apply = [&](CharacterPresenterBase& target) {
    // The compound assignment doesn't short-circuit, so each target is tested even after one was
    // hit.
    hasHit |= target.HitAttack(attacker, hit, next);
    // After the first target that was hit, also for those that weren't.
    if (hasHit) buffs.FireHitpointEffect(target.object.Get(), target.model->CurrentHpRate(), CurrentTime());
  };

  if (dynamic_cast<EnemyPresenter*>(&attacker)) {
    if (isCleared || isLost) return;  // the battle is already decided
    for (auto& member : members) apply(*member);
    if (hasHit) {
      Party->ResetCombo();
      if (!finisher.IsRunning()) Party->AddTribeFinishValueEnemyHit();
    }
  } else {
    // Goes through all presenters, not only the living, and skips those whose object is inactive.
    for (auto& enemy : enemies->AllPresenters())
      if (enemy->object->IsActive()) apply(*enemy);
    const auto living = LivingEnemies();
    // all_of is true for an empty list, hence the separate check below that somebody is still
    // alive. Otherwise killing the last enemy would count as knocking all down.
    const bool areAllDown = std::ranges::all_of(living, [](auto& enemy) { return enemy->model->IsDown(); });
    if (hasHit && areAllDown && !living.empty() && !finisher.IsRunning())
      Party->AddTribeFinishValue(tribe.GetAllDownValue(static_cast<int>(living.size())));
    Events::Execute<IStageObjects>([&](auto& objects) { objects.HitAttack(attacker, hit); });
  }
  // One stop per hit, however many targets it struck, and none during the final slow motion.
  if (hasHit && !stagePresenter->IsPlayLastSlow()) stagePresenter->HitStopStart(Utility::ToSeconds(hit.StopFrame));
}

void BattleManager::OnBattleBuff(CharacterPresenterBase& caster, const BattleBuff& buff) {
  // Read once, so that all targets receive the same condition and effects.
  const AttackData attack = caster.model->GetAttackData();
  const auto give = [&](CharacterPresenterBase& target) {
    if (target.HitBuff(buff)) BuffManager::AddBuff(target.object.Get(), buff, attack.Condition, attack.Effects, CurrentTime());
  };

  const bool isEnemy = dynamic_cast<EnemyPresenter*>(&caster);
  if (buff.TargetSelf) give(caster);
  // The target flags are relative to the caster: for an enemy, TargetEnemy means the party and
  // TargetPlayer means its own side.
  if (isEnemy ? buff.TargetEnemy : buff.TargetPlayer)
    for (auto& member : members)
      if (member.Get() != &caster) give(*member);
  // An enemy that was already served through TargetSelf is left out, so it doesn't get the buff
  // twice.
  if (isEnemy ? buff.TargetPlayer : buff.TargetEnemy)
    for (auto& enemy : LivingEnemies())
      if (enemy.Get() != &caster || !buff.TargetSelf) give(*enemy);
}

void BattleManager::SetAvoidance(bool avoids) {
  // There may be no controlled character yet, before the first one has been chosen.
  if (controlled) controlled->SetAvoidance(avoids);
  for (auto& enemy : LivingEnemies()) enemy->SetAvoidance(avoids);
}

}  // namespace Velnor::Battle
