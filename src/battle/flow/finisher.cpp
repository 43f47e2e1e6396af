/*
 * Plays the finisher of the whole party as one coroutine. TribeFinish() locks pause, control and
 * countdown, brings in the living members, has TribeMoveCenter() gather everyone, deals the damage
 * and sends the members off again. The locks are held by a local object, so they are released
 * however the coroutine ends.
 */
#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"
#include "engine/draw/camera.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

// Makes all fighters run to the center of the screen.
void BattleManager::TribeMoveCenter() {
  const auto camera = FieldCamera();
  const Vec3 center(camera ? camera->object->WorldPosition().x : controlled->model->CurrentPosition().x, 0);
  // Clamps only x to the field and keeps z. On a field from -5 to 5, a place at x = 7 becomes 5.
  const auto inside = [this](Vec3 place) { return Vec3(Stage->FieldRange.Closest(place).x, 0, place.z); };
  controlled->model->TribeMove(center);
  for (auto& member : members)
    if (member != controlled && member->model->IsAlive()) member->model->TribeMove(inside(tribe.PlayerLastPosition(center)));
  for (auto& enemy : LivingEnemies()) enemy->model->TribeMove(inside(tribe.EnemyDamagePosition(center)));
}

Task<> BattleManager::TribeFinish() {
  Subscriptions locks;
  locks.Keep(Control->PauseWait.Hold());
  locks.Keep(BlockControl());
  locks.Keep(Stage->CountStop.Hold());
  for (auto& spawn : spawns) spawn.OnTribeFinish();
  for (auto& enemy : LivingEnemies()) {
    enemy->SetTribeFinish(true);
    // Clears the mark on enemies that survive. The reference is tested first, as the enemy may be
    // gone by then.
    locks.Keep(Subscription([enemy] { if (enemy && enemy->model->IsAlive()) enemy->SetTribeFinish(false); }));
  }
  std::vector<Ref<CharacterPresenter>> party;
  for (auto& member : members)
    if (member->model->IsAlive()) party.push_back(member);

  PlaySE(SEType::SeTribefinishActivate);
  std::vector<Task<>> entrances;
  tribe.Begin();
  const auto& leader = *controlled->model;
  for (auto& member : party) {
    if (member == controlled) entrances.push_back(member->TribeJumpinWait());
    else entrances.push_back(member->TribeJumpin(
        tribe.JumpPosition(leader.CurrentPosition(), *leader.CurrentLookDirection, Stage->FieldRange)));
  }
  entrances.push_back(Presentation::FinisherStart());
  co_await AllOf(std::move(entrances));
  for (auto& member : party) member->Victory(true);
  // Read once, so that both delays use the same speed. At speed 2 the first one lasts 0.125
  // seconds.
  const float speed = *Control->Speed;
  co_await Delay(0.25f / speed);
  PlaySE(SEType::SeTribefinishCutin);
  co_await Presentation::FinisherCutIn();

  TribeMoveCenter();
  co_await Delay(0.1f);
  PlaySE(SEType::SeTribefinish);
  co_await Presentation::FinisherHit();
  std::vector<const CharacterParameter*> attackers;
  // Defeated members count as attackers too, although only living ones are in the party on screen.
  for (auto& member : members) attackers.push_back(&member->model->CharacterParameter);
  const auto targets = LivingEnemies();
  const auto& attacker = *controlled->model;
  const DamageData damage = BattleDamageCalculation::CalculateTribeDamage(
      {attacker.CharacterParameter, *attacker.BuffRateCalculater}, attackers, arguments->TribePower, static_cast<int>(targets.size()));
  for (auto& enemy : targets) enemy->ForceDamage(*controlled, damage);

  {
    // If the slow motion of the last blow is already playing, no second one is started. The block
    // ends this one before the exits.
    const auto slow = stagePresenter->IsPlayLastSlow() ? Subscription() : stagePresenter->SlowDown(0.5f);
    for (auto& member : party) member->Victory(true);
    co_await Delay(0.7f / speed);
  }
  std::vector<Task<>> exits;
  for (auto& member : party) exits.push_back(member->GoBackyardForTribeFinish(&controlled->Model()));
  co_await AllOf(std::move(exits));
  Presentation::FinisherEnd();
}

}  // namespace Velnor::Battle
