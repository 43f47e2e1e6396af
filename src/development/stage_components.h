#pragma once
#include "battle/stage/wave_data.h"
#include "common/velnor.h"

// A stage as a tree of objects that can be moved about: a root, a wave below it for each, and in each wave where its way ends, its limits,
// and whoever and whatever waits there. The tree turns into what a battle loads, and back. What is hidden stays out.
namespace Velnor::StageEditor {

using namespace Engine;
using Battle::EventData;
using Battle::SpawnData;
using Battle::StageObjectData;
using Battle::WaveData;

// It stands where the way into the wave ends, and the fight begins.
class StartPositionComponent : public VorbexBase {
 public:
  float speed = 7, distance = 14;
  LAYOUT_OF(VorbexBase, StartPositionComponent, speed, distance);
};

// Whichever of the two stands further left is the left one.
class StageLimitComponent : public VorbexBase {
 public:
  Ref<Object> leftLimit, rightLimit;
  LAYOUT_OF(VorbexBase, StageLimitComponent, leftLimit, rightLimit);
};

class EnemyComponent : public VorbexBase {
 public:
  SpawnData data;              // but for what follows from where it stands, and from whom it waits for
  Ref<Object> offset;          // where they appear, seen from here; none: here
  Ref<EnemyComponent> targetEnemy;
  int GetId() const;           // its place among the wave's enemies, from 1 on
  SpawnData ToWaveData() const;
  void OnEnable() override;
  LAYOUT_OF(VorbexBase, EnemyComponent);
};

class StageObjectComponent : public VorbexBase {
 public:
  int objectId = 1, itemId = 0;
  LAYOUT_OF(VorbexBase, StageObjectComponent, objectId, itemId);
};

class EventAreaComponent : public VorbexBase {
 public:
  std::string movieName;
  LAYOUT_OF(VorbexBase, EventAreaComponent, movieName);
};

class WaveComponent : public VorbexBase {
 public:
  std::string fieldSceneName;
  WaveData ToWaveData(int waveId) const;
  void SetWaveData(const WaveData& wave);  // in place of what is there
  LAYOUT_OF(VorbexBase, WaveComponent, fieldSceneName);
};

class StageRoot : public VorbexBase {
 public:
  std::vector<int> characterIds{101, 201, 301, 401};  // who tries the stage
  int level = 1, skillLevel = 1, enemyLevel = 1, limitTime = 180;
  std::vector<WaveData> ToWaveDataList() const;
  void SetWaveDataList(const std::vector<WaveData>& waves);
  LAYOUT_OF(VorbexBase, StageRoot, characterIds, level, skillLevel, enemyLevel, limitTime);
};

// As an author would write it into content/assets/Stage/.
std::string WriteStage(const std::vector<WaveData>& waves);

}  // namespace Velnor::StageEditor
