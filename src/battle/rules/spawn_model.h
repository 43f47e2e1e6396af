#pragma once
#include "battle/battle.h"
#include "battle/stage/wave_data.h"

namespace Velnor::Battle {

// Spawn point of a wave. Events of the wave trigger it at any time, but enemies appear only in Update(), which isn't called during pauses.
class SpawnModel {
 public:
  using OnSpawn = std::function<void(const EnemySpawn& enemy)>;
  SpawnModel(const SpawnData& data, OnSpawn onSpawn)
      : data(data), onSpawn(std::move(onSpawn)), isTargetSpawned(data.TargetId == 0) {}
  const SpawnData& Data() const { return data; }

  void OnActived() { Trigger(SpawnCondition::None); }  // the wave starts
  void OnScrollStop();                                 // the party has arrived at the wave's position
  void OnMoved(float x);                               // x: position of the player's character
  void OnTargetSpawn(int spawnId);
  void OnDead(int spawnId, AttackType attackType);
  void OnDecrease(int aliveCount);  // an enemy has died; aliveCount: enemies left
  void OnTribeFinish();
  void Update(float seconds);

  // True if enemies will still spawn here without another enemy being defeated. The wave can't end while this is true.
  bool IsWaiting() const;
  bool IsAhead() const { return Is({SpawnCondition::Offset}) && !isSpawned && !isDue; }  // spawns when the player's character gets there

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
  bool isDelay = false, isInfinity = false;  // running timer: for the first spawn, or for a respawn
  float time = 0;  // seconds of the running timer
};

}  // namespace Velnor::Battle
