/*
 * Converts a stage between its tree of objects and the list of waves, and turns such a list into
 * text. Reading starts at the root and asks each visible wave, which collects its visible parts;
 * writing clears the old children and builds new ones from the data. Ids of waves and enemies
 * aren't kept in the tree but counted anew from the order of the visible objects on each reading,
 * and references between enemies follow the same count.
 */
#include "development/stage_components.h"

#include <charconv>

namespace Velnor::StageEditor {

// Returns all visible components below an object, in the order of the tree.
template <class T>
static std::vector<Ref<T>> Shown(const Object& above) {
  // The filter looks at the whole chain of parents, so hiding a wave also hides what is in it.
  auto all = above.AllInChildren<T>();
  std::erase_if(all, [](auto& one) { return !one->object->IsActiveInTree(); });
  return all;
}

// The position is a world position, so it holds wherever the parent is.
template <class T>
static T& CreateEmptyComponent(const std::string& name, Object& parent, Vec3 position) {
  Object& object = Object::Create(name, &parent);
  object.SetWorldPosition(position);
  return object.Add<T>();
}

// ---------------------------------------------------------------- enemy

int EnemyComponent::GetId() const {
  // Counts only visible enemies of the same wave: if the first of three is hidden, the second gets
  // 1 and the third 2. The enemy has to be below a WaveComponent.
  const auto all = Shown<EnemyComponent>(*object->GetInParents<WaveComponent>()->object);
  return ToInt(std::ranges::find(all, this, [](auto& one) { return one.Get(); }) - all.begin()) + 1;
}

// Starts from a copy of the stored data, so that fields without an object of their own, such as
// delays and conditions, are kept. Only the id, the places and the target are then replaced from
// the tree.
SpawnData EnemyComponent::ToWaveData() const {
  SpawnData spawn = data;
  spawn.Id = GetId();
  spawn.Position = object->WorldPosition();
  // The offset is relative to the enemy and therefore stays the same when the enemy is moved. Its
  // height is dropped.
  const Vec3 place = offset ? offset->LocalPosition() : Vec3();
  spawn.OffsetPosition = {place.x, 0, place.z};
  // Asks the target for its present number rather than using the stored one, which may be outdated
  // after enemies were hidden or removed. 0 stands for no target.
  spawn.TargetId = targetEnemy ? targetEnemy->GetId() : 0;
  return spawn;
}

// Only warns: the spawn can still be converted, with a TargetId of 0.
void EnemyComponent::OnEnable() {
  if (data.SpawnCondition == Battle::SpawnCondition::Dead && !targetEnemy) LogWarning(object->name + "に Dead 対象の敵が設定されてません！");
}

// ---------------------------------------------------------------- wave

WaveData WaveComponent::ToWaveData(int waveId) const {
  const auto starts = Shown<StartPositionComponent>(*object);
  const auto limits = Shown<StageLimitComponent>(*object);
  if (starts.size() != 1 || limits.size() != 1)
    throw InvalidOperation(object->name + " needs exactly one start position and one pair of limits");
  // Sorted below, so markers dragged past each other still give a valid range: a left marker at 22
  // and a right one at -2 become -2 to 22.
  const float left = limits[0]->leftLimit->WorldPosition().x, right = limits[0]->rightLimit->WorldPosition().x;
  // The tree holds the end of the entrance, the data its beginning. A start object at x = 6 with a
  // distance of 14 gives a StartPosition of x = -8.
  WaveData wave{.WaveId = waveId,
                .FieldName = fieldSceneName,
                .StartPosition = starts[0]->object->WorldPosition() - Vec3(starts[0]->distance, 0),
                .Distance = starts[0]->distance,
                .Speed = starts[0]->speed,
                .LeftLimit = std::min(left, right),
                .RightLimit = std::max(left, right)};
  for (auto& enemy : Shown<EnemyComponent>(*object)) wave.Spawns.push_back(enemy->ToWaveData());
  for (auto& thing : Shown<StageObjectComponent>(*object))
    wave.StageObjects.push_back({thing->object->WorldPosition(), thing->objectId, thing->itemId});
  for (auto& area : Shown<EventAreaComponent>(*object)) wave.Events.push_back({area->object->WorldPosition(), area->movieName});
  return wave;
}

// Each child has to leave the list as it is destroyed, or the loop would never end. The old parts
// must be gone before new ones are made, since ToWaveData() accepts exactly one start and one pair
// of limits.
void WaveComponent::SetWaveData(const WaveData& wave) {
  while (!object->Children().empty()) object->Children().back()->DetachAndDestroy();
  fieldSceneName = wave.FieldName;
  auto& start = CreateEmptyComponent<StartPositionComponent>("start", *object, wave.Position());
  start.speed = wave.Speed;
  start.distance = wave.Distance;
  auto& limits = CreateEmptyComponent<StageLimitComponent>("limits", *object, {});
  // The markers are children of the limits object but are placed by world position; only their x
  // is read back.
  const auto limit = [&](const char* name, float x) {
    Object& marker = Object::Create(name, limits.object.Get());
    marker.SetWorldPosition({x, 0});
    return &marker;
  };
  limits.leftLimit = limit("left", wave.LeftLimit);
  limits.rightLimit = limit("right", wave.RightLimit);

  // Finds the new components by the ids in the data. It is needed only here, as ids are counted
  // from the tree afterwards.
  std::map<int, Ref<EnemyComponent>> enemies;
  for (auto& spawn : wave.Spawns) {
    auto& enemy = CreateEmptyComponent<EnemyComponent>("enemy" + std::to_string(spawn.Id), *object, spawn.Position);
    enemy.data = spawn;
    enemy.offset = &Object::Create("offset", enemy.object.Get());
    enemy.offset->SetLocalPosition(spawn.OffsetPosition);
    enemies[spawn.Id] = &enemy;
  }
  // A second pass, because a spawn may refer to one that comes later in the list. An unknown
  // TargetId makes at() throw.
  for (auto& spawn : wave.Spawns)
    if (spawn.TargetId) enemies[spawn.Id]->targetEnemy = enemies.at(spawn.TargetId);
  for (auto& [_, enemy] : enemies) enemy->OnEnable();  // repeats its check, now that the targets are set
  for (auto& data : wave.StageObjects) {
    auto& thing = CreateEmptyComponent<StageObjectComponent>("object" + std::to_string(data.ObjectId), *object, data.Position);
    thing.objectId = data.ObjectId;
    thing.itemId = data.ItemId;
  }
  for (auto& data : wave.Events) CreateEmptyComponent<EventAreaComponent>("event", *object, data.Position).movieName = data.MovieName;
}

// ---------------------------------------------------------------- stage

std::vector<WaveData> StageRoot::ToWaveDataList() const {
  std::vector<WaveData> waves;
  // The size before the insertion gives the number, so visible waves are numbered 1, 2, 3 without
  // gaps.
  for (auto& wave : Shown<WaveComponent>(*object)) waves.push_back(wave->ToWaveData(static_cast<int>(waves.size()) + 1));
  return waves;
}

void StageRoot::SetWaveDataList(const std::vector<WaveData>& waves) {
  while (!object->Children().empty()) object->Children().back()->DetachAndDestroy();
  for (auto& wave : waves) CreateEmptyComponent<WaveComponent>("wave" + std::to_string(wave.WaveId), *object, {}).SetWaveData(wave);
}

// ---------------------------------------------------------------- text output

static std::string Text(float value) {
  // std::to_chars writes the shortest digits that read back as the same float, whatever the
  // locale: 14 becomes "14" and 1.6f "1.6". It adds no terminating zero, so the string is built
  // from the returned end.
  char digits[32];
  return {digits, std::to_chars(digits, digits + sizeof digits, value).ptr};
}
static std::string Text(Vec3 place) { return Text(place.x) + "," + Text(place.y) + "," + Text(place.z); }

static std::string Write(const SpawnData& spawn) {
  std::string enemies;
  for (int id : spawn.EnemyIds) enemies += (enemies.empty() ? "" : ",") + std::to_string(id);
  std::string line = "  Spawn " + std::to_string(spawn.Id) + " enemies=" + enemies + " when=" + NameOf(spawn.SpawnCondition) +
                     " style=" + NameOf(spawn.SpawnStyle) + " at=" + Text(spawn.Position);
  // Leaves out what has its default value, to keep lines short. An empty value writes the bare
  // name as a flag: isLeft gives " isLeft", a delay of 1.5 gives " delay=1.5", and a delay of 0
  // gives nothing.
  const auto add = [&](const char* name, bool isNeeded, const std::string& value) {
    if (isNeeded) line += std::string(" ") + name + (value.empty() ? "" : "=" + value);
  };
  add("pose", !spawn.SpawnPoseMotionName.empty(), spawn.SpawnPoseMotionName);
  add("offset", spawn.OffsetPosition != Vec3(), Text(spawn.OffsetPosition));
  add("isLeft", spawn.IsLeft, "");
  add("alive", spawn.EnemyCount, std::to_string(spawn.EnemyCount));
  add("count", spawn.ConditionCount, std::to_string(spawn.ConditionCount));
  add("target", spawn.TargetId, std::to_string(spawn.TargetId));
  add("delay", spawn.DelaySec, Text(spawn.DelaySec));
  add("interval", spawn.IntervalSec, Text(spawn.IntervalSec));
  add("scale", spawn.SpawnScale != Battle::SpawnScale(), NameOf(spawn.SpawnScale));
  add("isBoss", spawn.IsBoss, "");
  return line + "\n";
}

std::string WriteStage(const std::vector<WaveData>& waves) {
  std::string text;
  for (auto& wave : waves) {
    // Each wave ends with a line break, so the extra one before the second and later waves makes
    // an empty line between them.
    text += (text.empty() ? "" : "\n") + std::string("Wave ") + std::to_string(wave.WaveId) + " field=" + wave.FieldName +
            " from=" + Text(wave.StartPosition) + " distance=" + Text(wave.Distance) + " speed=" + Text(wave.Speed) +
            " left=" + Text(wave.LeftLimit) + " right=" + Text(wave.RightLimit) + "\n";
    for (auto& spawn : wave.Spawns) text += Write(spawn);
    for (auto& thing : wave.StageObjects)
      text += "  Object " + std::to_string(thing.ObjectId) + " at=" + Text(thing.Position) +
              (thing.ItemId ? " item=" + std::to_string(thing.ItemId) : "") + "\n";
    for (auto& area : wave.Events) text += "  Event at=" + Text(area.Position) + " movie=" + area.MovieName + "\n";
  }
  return text;
}

}  // namespace Velnor::StageEditor
