#pragma once
#include <string>
#include <vector>

#include "battle/kinds.h"
#include "engine/base/math.h"

// Data of a stage: its waves, with their enemies, objects and events.
namespace Velnor::Battle {

// Event at which the enemies of a spawn appear:
//   None        the wave starts
//   ScrollStop  the party has reached the wave's Position()
//   OrUnder     an enemy has died, and at most EnemyCount are left
//   Dead        an enemy of the spawn TargetId has died; TargetId 0: any enemy
//   Delay       DelaySec have passed since ScrollStop or, with a TargetId, since that spawn
//   Offset      the player's character has reached the x of the spawn's Position
//   Infinity    like Delay, then again IntervalSec after each death, until an enemy of the spawn TargetId dies; TargetId 0: any other
//   Tutorial... variants for the steps of the tutorial battle
NAMED_ENUM(SpawnCondition, None, ScrollStop, OrUnder, Dead, Delay, Offset, Infinity, TutorialInfinity = 101,
           TutorialTribeInfinity = 102, TutorialTribe = 103)

struct SpawnData {
  int Id = 0;  // within its wave
  Engine::Vec3 Position;
  std::vector<int> EnemyIds;  // spawned together
  Battle::SpawnScale SpawnScale{};
  Battle::SpawnCondition SpawnCondition{};
  int EnemyCount = 0;      // for OrUnder
  int ConditionCount = 0;  // how often the condition must be met; 0: once
  Engine::Vec3 OffsetPosition;  // for Offset: added to Position
  Battle::SpawnStyle SpawnStyle{};
  bool IsLeft = false;  // facing left
  std::string SpawnPoseMotionName;
  int TargetId = 0;  // id of another spawn that the condition refers to; 0: none
  float DelaySec = 0;     // before the first spawn; 0 with Infinity: IntervalSec
  float IntervalSec = 0;  // for Infinity: before each respawn
  bool IsBoss = false;
};

struct StageObjectData {
  Engine::Vec3 Position;
  int ObjectId = 0, ItemId = 0;  // ItemId: dropped item; 0: none
};

struct EventData {
  Engine::Vec3 Position;
  std::string MovieName;
};

struct WaveData {
  int WaveId = 0;
  std::string FieldName;
  Engine::Vec3 StartPosition;           // where the party enters
  float Distance = 0, Speed = 0;        // distance to Position(), and units per second on the way
  float LeftLimit = 0, RightLimit = 0;  // x range of the fight
  std::vector<SpawnData> Spawns;
  std::vector<StageObjectData> StageObjects;
  std::vector<EventData> Events;

  Engine::Vec3 Position() const { return StartPosition + Engine::Vec3(Distance, 0); }  // where the fight takes place
  float GetNextWavePositionX() const { return (LeftLimit + RightLimit) / 2; }  // after the fight, passing this x starts the next wave
};

}  // namespace Velnor::Battle
