#pragma once
#include "battle/battle.h"
#include "battle/stage/wave_data.h"

namespace Velnor::Battle {

// A place where enemies come from. It hears what happens in its wave, and sends them at its next step: so nobody comes during a pause,
// and nothing that happens in one is lost.
class SpawnModel {
 public:
  using OnSpawn = std::function<void(const EnemySpawn& enemy)>;
  SpawnModel(const SpawnData& data, OnSpawn onSpawn)
      : data(data), onSpawn(std::move(onSpawn)), isTargetSpawned(data.TargetId == 0) {}
  const SpawnData& Data() const { return data; }

  void OnActived() { Trigger(SpawnCondition::None); }  // its wave begins
  void OnScrollStop();                                 // the party is there
  void OnMoved(float x);                               // the steered one has come this far
  void OnTargetSpawn(int spawnId);
  void OnDead(int spawnId, AttackType attackType);
  void OnDecrease(int aliveCount);
  void OnTribeFinish();
  void Update(float seconds);

  // Whether somebody will come though nobody else dies: the wave isn't over yet.
  bool IsWaiting() const;
  bool IsAhead() const { return Is({SpawnCondition::Offset}) && !isSpawned && !isDue; }  // they wait for somebody to walk there

 private:
  bool IsInfinity() const;
  bool IsDelay() const;
  bool IsDead() const { return Is({SpawnCondition::Dead, SpawnCondition::TutorialInfinity}); }
  bool Is(std::initializer_list<SpawnCondition> conditions) const { return std::ranges::count(conditions, data.SpawnCondition); }
  bool Fits(SpawnCondition condition) const;
  void Trigger(SpawnCondition condition);
  void Spawn();

  SpawnData data;
  OnSpawn onSpawn;
  bool isSpawned = false, isDue = false;
  int conditionCount = 0;
  bool isTargetSpawned, isTargetDead = false, isTribeFinish = false;
  bool isDelay = false, isInfinity = false;  // the timer that runs: before the first one, or before the next
  float time = 0;
};

}  // namespace Velnor::Battle
