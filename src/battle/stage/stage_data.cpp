/*
 * Turns the text of a stage into a list of waves and looks up the enemies that they use.
 * ParseStage() reads each Wave line with ReadWave(), which hands its nested Spawn lines to
 * ReadSpawn(); both check the values and report problems through the line concerned.
 * WaveDataReader works on the finished waves and gets the enemies' records from the master data by
 * id.
 */
#include "battle/stage/stage_data.h"

#include <charconv>
#include <set>

#include "engine/base/files.h"
#include "engine/scene/layout.h"
#include "engine/scene/scope.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"

namespace Velnor::Battle {

using namespace Engine;

// Names and targets are paired by position, so both lists must change together. Errors of the
// layout are passed to the line, which adds where they occurred.
static void Read(const ConfigNode& line, const char* names, auto&... targets) {
  try {
    Layout layout(line.fields, Scope());
    layout.Set(names, targets...);
    layout.CheckAllTaken();
  } catch (const ContentError& failure) {
    line.Fail(failure.what());
  }
}

static int Number(const ConfigNode& line, const std::string& text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // from_chars stops at the first character that doesn't fit, so the end is compared too: "12a"
  // fails, as do empty text and numbers too large for an int.
  if (error != std::errc() || end != text.data() + text.size()) line.Fail("expected a number, found \"" + text + "\"");
  return number;
}

static SpawnData ReadSpawn(const ConfigNode& line) {
  SpawnData spawn;
  spawn.Id = Number(line, line.name);
  std::string enemies;
  Read(line, "at, enemies, when, alive, count, offset, style, isLeft, scale, pose, target, delay, interval, isBoss", spawn.Position,
       enemies, spawn.SpawnCondition, spawn.EnemyCount, spawn.ConditionCount, spawn.OffsetPosition, spawn.SpawnStyle, spawn.IsLeft,
       spawn.SpawnScale, spawn.SpawnPoseMotionName, spawn.TargetId, spawn.DelaySec, spawn.IntervalSec, spawn.IsBoss);
  // The ids are read as one text and split here. An id may be repeated, and each repetition is
  // kept.
  for (auto& enemy : SplitNames(enemies)) spawn.EnemyIds.push_back(Number(line, enemy));
  if (spawn.EnemyIds.empty()) line.Fail("a spawn needs enemies");
  return spawn;
}

static WaveData ReadWave(const ConfigNode& line) {
  WaveData wave;
  wave.WaveId = Number(line, line.name);
  Read(line, "field, from, distance, speed, left, right", wave.FieldName, wave.StartPosition, wave.Distance, wave.Speed,
       wave.LeftLimit, wave.RightLimit);
  // BattleStageModel divides the way to the wave into speed times seconds, so only positive values
  // let the scrolling take time and arrive.
  if (wave.Distance <= 0 || wave.Speed <= 0) line.Fail("distance and speed must be positive");
  // Also rejects a right limit below the left one, since no position fits between them.
  if (wave.Position().x < wave.LeftLimit || wave.Position().x > wave.RightLimit) line.Fail("from + distance isn't between left and right");
  for (auto& entry : line.lines) {
    if (entry.type == "Spawn") {
      wave.Spawns.push_back(ReadSpawn(entry));
    } else if (entry.type == "Object") {
      auto& object = wave.StageObjects.emplace_back();
      object.ObjectId = Number(entry, entry.name);
      Read(entry, "at, item", object.Position, object.ItemId);
    } else if (entry.type == "Event") {
      Read(entry, "at, movie", wave.Events.emplace_back().Position, wave.Events.back().MovieName);
    } else {
      entry.Fail("unknown entry " + entry.type);
    }
  }
  // Checked after all entries are read, so that a spawn can have a target further down. A target
  // of 0 means none.
  for (auto& spawn : wave.Spawns)
    if (spawn.TargetId && !std::ranges::count(wave.Spawns, spawn.TargetId, &SpawnData::Id))
      line.Fail("spawn " + std::to_string(spawn.Id) + " has a target that isn't in this wave");
  if (std::ranges::count_if(wave.Spawns, &SpawnData::IsBoss) > 1) line.Fail("a wave can have only one boss");
  return wave;
}

std::vector<WaveData> ParseStage(std::string_view text, const std::string& file) {
  const ConfigNode stage = ConfigNode::Parse(text, file);
  std::vector<WaveData> waves;
  for (auto& line : stage.lines) {
    if (line.type != "Wave") line.Fail("expected a Wave, found " + line.type);
    waves.push_back(ReadWave(line));
    // The wave is already in the list, so its number must equal the list's size: the third has to
    // be 3. This catches gaps, duplicates and wrong order.
    if (waves.back().WaveId != static_cast<int>(waves.size())) line.Fail("waves must be numbered 1, 2, 3 and so on");
  }
  if (waves.empty()) stage.Fail("a stage needs a Wave");
  return waves;
}

std::vector<WaveData> ReadStage(const std::string& name) {
  const std::string file = contentFolder + "/assets/Stage/" + name + "_StageDataAsset";
  return ParseStage(ReadFile(file), file);
}

// ---------------------------------------------------------------- enemies of a stage

static const MasterData::EnemyT* FindEnemy(int id) {
  // An unknown id is logged and gives null instead of stopping the battle. GetAllEnemies() leaves
  // such enemies out.
  const auto enemy = Orsik::MasterDataManager::Get<MasterData::Enemies>().ListByKey(id);
  if (!enemy) LogError("EnemyId[ " + std::to_string(id) + " ]は使用できません。");
  return enemy ? &*enemy : nullptr;
}

std::vector<const MasterData::EnemyT*> WaveDataReader::GetAllEnemies() const {
  // The set removes duplicates and sorts: spawns with 7, 3 and 7 give the enemies 3 and 7.
  std::set<int> ids;
  for (auto& wave : waves)
    for (auto& spawn : wave.Spawns) ids.insert(spawn.EnemyIds.begin(), spawn.EnemyIds.end());
  std::vector<const MasterData::EnemyT*> enemies;
  for (const int id : ids)
    if (const auto* enemy = FindEnemy(id)) enemies.push_back(enemy);
  return enemies;
}

// The first boss spawn in wave order decides, and the first of its enemies counts as the boss.
// Null means either that there is no boss spawn or that its id is unknown.
const MasterData::EnemyT* WaveDataReader::GetBossCharacter() const {
  for (auto& wave : waves)
    for (auto& spawn : wave.Spawns)
      if (spawn.IsBoss) return FindEnemy(spawn.EnemyIds.at(0));
  return nullptr;
}

// True only for a boss that comes at the start of the wave or on arrival. One that waits for
// another condition, such as a death, doesn't count.
bool WaveDataReader::IsBossAppear(const WaveData& wave) {
  return std::ranges::any_of(wave.Spawns, [](const SpawnData& spawn) {
    return spawn.IsBoss && (spawn.SpawnCondition == SpawnCondition::None || spawn.SpawnCondition == SpawnCondition::ScrollStop);
  });
}

}  // namespace Velnor::Battle
