#pragma once
#include "battle/stage/wave_data.h"
#include "common/velnor.h"

// Stage as a tree of objects that can be moved: a root with a child for each wave, which contains the start position, limits, enemies,
// objects and event areas. It is converted from and to the data that a battle loads. Hidden objects are ignored.
namespace Velnor::StageEditor {

using namespace Engine;
using Battle::EventData;
using Battle::SpawnData;
using Battle::StageObjectData;
using Battle::WaveData;

// Position at which the party's entrance into the wave ends and the fight begins.
class StartPositionComponent : public VorbexBase {
 public:
  float speed = 7, distance = 14;  // of the entrance
  LAYOUT_OF(VorbexBase, StartPositionComponent, speed, distance);
};

// Limits of a wave. They may be swapped: the one further left is the left limit.
class StageLimitComponent : public VorbexBase {
 public:
  Ref<Object> leftLimit, rightLimit;
  LAYOUT_OF(VorbexBase, StageLimitComponent, leftLimit, rightLimit);
};

class EnemyComponent : public VorbexBase {
 public:
  SpawnData data;                   // Id, positions and TargetId are set by ToWaveData()
  Ref<Object> offset;               // for the condition Offset: place where the enemies appear, as a child of this object; null: here
  Ref<EnemyComponent> targetEnemy;  // spawn that the condition refers to; may be null
  int GetId() const;  // position among the wave's enemies, starting at 1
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
  void SetWaveData(const WaveData& wave);  // replaces the current contents
  LAYOUT_OF(VorbexBase, WaveComponent, fieldSceneName);
};

class StageRoot : public VorbexBase {
 public:
  std::vector<int> characterIds{101, 201, 301, 401};  // party of the test battle
  int level = 1, skillLevel = 1, enemyLevel = 1, limitTime = 180;
  std::vector<WaveData> ToWaveDataList() const;
  void SetWaveDataList(const std::vector<WaveData>& waves);
  LAYOUT_OF(VorbexBase, StageRoot, characterIds, level, skillLevel, enemyLevel, limitTime);
};

// Returns the stage in the format of content/assets/Stage/.
std::string WriteStage(const std::vector<WaveData>& waves);

}  // namespace Velnor::StageEditor
