#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"
#include "engine/base/random.h"
#include "engine/draw/camera.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

// Where the others land, seen from the steered one who looks to the right, and how far from there at most.
Vec3 BattleManager::JumpPosition(int order) const {
  static const Vec3 places[] = {{2, 0, -1.8f}, {4, 0, -0.8f}, {-3, 0, -0.8f}}, spreads[] = {{1, 0, 3.6f}, {1, 0, 1.6f}, {1, 0, 1.6f}};
  const Vec3 self = steered->model->CurrentPosition();
  const float side = steered->model->IsLookingLeft() ? -1 : 1;
  const Vec3 way = places[order] + Vec3(Random::Range(0.0f, spreads[order].x), 0, Random::Range(0.0f, spreads[order].z));
  Vec3 place = Stage->FieldRange.Closest(self + Vec3(side * way.x, 0, way.z));
  place.y = 0;
  return place;
}

// Everybody runs to the middle of the picture.
void BattleManager::TribeMoveCenter() {
  const auto camera = FieldCamera();
  const Vec3 center(camera ? camera->object->WorldPosition().x : steered->model->CurrentPosition().x, 0);
  const auto around = [&](bool spreads) {
    const float side = Random::Range(0, 2) ? 1 : -1, depth = Random::Range(0, 2) ? 1 : -1;
    const Vec3 place = center + Vec3(side * 2, 0, depth * 1.4f) + (spreads ? Vec3(Random::Range(-1, 2), 0, 0) : Vec3());
    return Vec3(Stage->FieldRange.Closest(place).x, 0, place.z);
  };
  steered->model->TribeMove(center);
  for (auto& member : members)
    if (member != steered && member->model->IsAlive()) member->model->TribeMove(around(true));
  for (auto& enemy : LivingEnemies()) enemy->model->TribeMove(around(false));
}

Task<> BattleManager::TribeFinish() {
  Subscriptions calm;
  calm.Keep(Control->PauseWait.Hold());
  calm.Keep(BlockControl());
  calm.Keep(Stage->CountStop.Hold());
  for (auto& spawn : spawns) spawn.OnTribeFinish();
  for (auto& enemy : LivingEnemies()) {
    enemy->SetTribeFinish(true);
    calm.Keep(Subscription([enemy] { if (enemy && enemy->model->IsAlive()) enemy->SetTribeFinish(false); }));
  }
  std::vector<Ref<CharacterPresenter>> party;
  for (auto& member : members)
    if (member->model->IsAlive()) party.push_back(member);

  PlaySE(SEType::SeTribefinishActivate);
  std::vector<Task<>> entrances;
  int order = 0;
  for (auto& member : party) entrances.push_back(member == steered ? member->TribeJumpinWait() : member->TribeJumpin(JumpPosition(order++)));
  entrances.push_back(Presentation::FinisherStart());
  co_await AllOf(std::move(entrances));
  for (auto& member : party) member->Victory(true);
  const float speed = *Control->Speed;
  co_await Delay(0.25f / speed);
  PlaySE(SEType::SeTribefinishCutin);
  co_await Presentation::FinisherCutIn();

  TribeMoveCenter();
  co_await Delay(0.1f);
  PlaySE(SEType::SeTribefinish);
  co_await Presentation::FinisherHit();
  std::vector<const CharacterParameter*> attackers;
  for (auto& member : members) attackers.push_back(&member->model->CharacterParameter);
  const auto targets = LivingEnemies();
  const auto& striking = *steered->model;
  const DamageData damage = BattleDamageCalculation::CalculateTribeDamage(
      {striking.CharacterParameter, *striking.BuffRateCalculater}, attackers, arguments->TribePower, static_cast<int>(targets.size()));
  for (auto& enemy : targets) enemy->ForceDamage(*steered, damage);

  {
    const auto slow = pace->IsPlayLastSlow() ? Subscription() : pace->SlowDown(0.5f);
    for (auto& member : party) member->Victory(true);
    co_await Delay(0.7f / speed);
  }
  std::vector<Task<>> exits;
  for (auto& member : party) exits.push_back(member->GoBackyardForTribeFinish(&steered->Model()));
  co_await AllOf(std::move(exits));
  Presentation::FinisherEnd();
}

}  // namespace Velnor::Battle
