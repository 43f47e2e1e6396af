#pragma once
#include <string>
#include <vector>

#include "battle/kinds.h"
#include "engine/base/math.h"

// A stage as its file describes it: the waves one after the other, and what waits in each.
namespace Velnor::Battle {

// What makes an enemy come.
NAMED_ENUM(SpawnCondition, None, ScrollStop, OrUnder, Dead, Delay, Offset, Infinity, TutorialInfinity = 101,
           TutorialTribeInfinity = 102, TutorialTribe = 103)

struct SpawnData {
  int Id = 0;  // within its wave
  Engine::Vec3 Position;
  std::vector<int> EnemyIds;  // they come together
  Battle::SpawnScale SpawnScale{};
  Battle::SpawnCondition SpawnCondition{};
  int EnemyCount = 0;      // OrUnder: as soon as no more than these live
  int ConditionCount = 0;  // how often the condition has to be met; 0 as 1
  Engine::Vec3 OffsetPosition;
  Battle::SpawnStyle SpawnStyle{};
  bool IsLeft = false;  // they look to the left
  std::string SpawnPoseMotionName;
  int TargetId = 0;  // the spawn that this one waits for; 0: none
  float DelaySec = 0, IntervalSec = 0;
  bool IsBoss = false;
};

struct StageObjectData {
  Engine::Vec3 Position;
  int ObjectId = 0, ItemId = 0;  // what it drops; 0: nothing
};

struct EventData {
  Engine::Vec3 Position;
  std::string MovieName;
};

struct WaveData {
  int WaveId = 0;
  std::string FieldName;
  Engine::Vec3 StartPosition;       // where the party walks in
  float Distance = 0, Speed = 0;    // from there to the fight
  float LeftLimit = 0, RightLimit = 0;
  std::vector<SpawnData> Spawns;
  std::vector<StageObjectData> StageObjects;
  std::vector<EventData> Events;

  Engine::Vec3 Position() const { return StartPosition + Engine::Vec3(Distance, 0); }  // where the fight takes place
  float GetNextWavePositionX() const { return (LeftLimit + RightLimit) / 2; }
};

}  // namespace Velnor::Battle
