/*
 * Decides when a group of enemies appears. Battle events reach the On... methods, which pass
 * fitting ones to Trigger(); this only marks the spawn as due, and Update() carries it out after
 * advancing the delay or respawn timer.
 */
#include "battle/rules/spawn_model.h"

namespace Velnor::Battle {

using Engine::Vec3;
using enum SpawnCondition;

bool SpawnModel::IsInfinity() const { return Is({Infinity, TutorialInfinity, TutorialTribeInfinity}); }
bool SpawnModel::IsDelay() const { return Is({Delay}) || (Is({Infinity}) && data.DelaySec > 0); }

bool SpawnModel::IsWaiting() const {
  if (isDue) return true;
  return !isSpawned && (Is({None, ScrollStop, Offset, TutorialTribe}) || (isDelay && isTargetSpawned));
}

bool SpawnModel::Fits(SpawnCondition condition) const {
  if (condition == data.SpawnCondition) return true;
  // Besides its own condition, a spawn accepts related ones, such as the end of its delay or
  // respawn interval.
  switch (condition) {
    case OrUnder: return Is({TutorialTribeInfinity}) && !isTribeFinish;
    case Dead: return IsDead();
    case Delay: return IsDelay();
    case Infinity: return IsInfinity();
    default: return false;
  }
}

void SpawnModel::Trigger(SpawnCondition condition) {
  if (isSpawned || isDue || !Fits(condition)) return;
  // With ConditionCount 3, the third fitting event makes it due. Spawn() keeps the count, so a
  // respawn then needs just one more event.
  isDue = ++conditionCount >= data.ConditionCount;
}

void SpawnModel::OnScrollStop() {
  time = 0;
  isTargetDead = false;
  isDelay = IsDelay();
  // An endless spawn with a delay waits for that first; its interval starts only after a death.
  isInfinity = Is({Infinity}) && !isDelay;
  Trigger(ScrollStop);
}

void SpawnModel::OnMoved(float x) {
  if (x >= data.Position.x) Trigger(Offset);
}

void SpawnModel::OnTargetSpawn(int spawnId) {
  if (data.TargetId == 0 || spawnId != data.TargetId) return;
  isTargetSpawned = true;
  time = 0;
}

void SpawnModel::OnDead(int spawnId, AttackType attackType) {
  // Comes before the target check, so the death of its own enemy does not count as that of the
  // target. Respawning goes on until the target has died, a special skill made the kill or the
  // team finisher was used, depending on the condition.
  if (spawnId == data.Id && IsInfinity()) {  // restarts the respawn timer
    time = 0;
    isInfinity = Is({Infinity}) ? !isTargetDead : Is({TutorialInfinity}) ? attackType != AttackType::SpSkill : !isTribeFinish;
    return;
  }
  // Only the first matching death counts; without a target, that of any other spawn matches.
  if (isTargetDead || (data.TargetId && spawnId != data.TargetId)) return;
  isTargetDead = true;
  if (Is({Infinity})) isInfinity = false;
  Trigger(Dead);
}

void SpawnModel::OnDecrease(int aliveCount) {
  if (data.EnemyCount >= aliveCount) Trigger(OrUnder);
}

void SpawnModel::OnTribeFinish() {
  isTribeFinish = true;
  Trigger(TutorialTribe);
}

void SpawnModel::Update(float seconds) {
  if (isDelay && isTargetSpawned) {
    time += seconds;
    if (time >= data.DelaySec) {
      time = 0;
      isDelay = false;
      Trigger(Delay);
    }
  } else if (isInfinity) {
    time += seconds;
    if (time >= data.IntervalSec) {
      // isSpawned must be cleared first, because Trigger() ignores a spawn that has already
      // happened.
      isInfinity = isSpawned = false;
      Trigger(Infinity);
    }
  }
  if (isDue) Spawn();
}

// Several enemies form a circle of radius 1. The spawn position is the point of the circle farthest from the camera.
void SpawnModel::Spawn() {
  isDue = false;
  isSpawned = true;
  const Vec3 place = data.Position + (Is({Offset}) ? data.OffsetPosition : Vec3());
  const int count = static_cast<int>(data.EnemyIds.size());
  for (int i = 0; i < count; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * i / count;
    // Four enemies stand at (1, -1), (0, 0), (-1, -1) and (0, -2) in x and z; a single one stands
    // exactly on the spawn position.
    const Vec3 offset = count > 1 ? Vec3(std::cos(angle), 0, std::sin(angle) - 1) : Vec3();
    onSpawn({.EnemyId = data.EnemyIds[i], .SpawnId = data.Id, .Style = data.SpawnStyle, .IsLeft = data.IsLeft,
             .PoseMotionName = data.SpawnPoseMotionName, .Position = place + offset, .Scale = data.SpawnScale,
             .IsBoss = data.IsBoss});
  }
}

}  // namespace Velnor::Battle
