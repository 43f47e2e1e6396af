/*
 * Checks that stage data survives the way into editable scene objects and back. SetWaveDataList
 * builds objects for waves, limits and spawns below the stage root, and ToWaveDataList reads them
 * again, including what was moved, reordered or deactivated in between. WriteStage and ParseStage
 * give a text form for comparison.
 */
#include "development/stage_components.h"

#include <filesystem>

#include "battle/stage/stage_data.h"
#include "engine/base/files.h"
#include "engine/core/event_log_test.h"

using namespace Velnor::StageEditor;
using Velnor::Battle::ParseStage;

class StageComponentsTest : public EventLogTest {
 protected:
  StageRoot& stage = Object::CreateRoot("stage").Add<StageRoot>();
  StageComponentsTest() { stage.object->SetActive(true); }
};

TEST_F(StageComponentsTest, ConvertEveryStageWithoutLoss) {
  int count = 0;
  for (auto& file : std::filesystem::directory_iterator("content/assets/Stage")) {
    const auto waves = ParseStage(ReadFile(file.path()), file.path());
    // The same root serves all the files, so this call must remove the waves of the file before
    // it.
    stage.SetWaveDataList(waves);
    const std::string before = WriteStage(waves), after = WriteStage(stage.ToWaveDataList());
    EXPECT_EQ(after, before) << file.path();
    // Also proves that the written text can be parsed again without changing.
    EXPECT_EQ(WriteStage(ParseStage(after, "written")), after);
    ++count;
  }
  // Without this check the test would pass on an empty folder.
  EXPECT_GT(count, 5);
}

TEST_F(StageComponentsTest, FollowMovedObjects) {
  stage.SetWaveDataList(ParseStage("Wave 1 field=alley from=-8,0,0 distance=14 speed=7 left=-2 right=22\n"
                                   "  Spawn 1 enemies=1 when=None at=10,0,0\n"
                                   "  Spawn 2 enemies=2 when=Dead target=1 at=12,0,1\n"
                                   "Wave 2 field=neon from=12,0,0 distance=14 speed=7 left=20 right=44\n", "a stage"));
  const auto find = [&](const char* name) { return stage.object->Find(name); };
  // The object marks the far end of the distance: moved to 20 with a distance of 14, it puts
  // StartPosition at 6.
  find("wave1")->Find("start")->SetWorldPosition({20, 0});
  find("wave1")->Find("left")->SetWorldPosition({40, 0});
  // Spawns are numbered by their order among the objects. The former spawn 1 becomes 2, and the
  // target that named it has to follow.
  find("enemy2")->SetIndex(0);
  auto waves = stage.ToWaveDataList();
  EXPECT_EQ(waves[0].StartPosition, Vec3(6, 0));
  EXPECT_EQ(std::pair(waves[0].LeftLimit, waves[0].RightLimit), std::pair(22.0f, 40.0f)) << "swapped limits are put in order";
  EXPECT_EQ(waves[0].Spawns[0].EnemyIds[0], 2);
  EXPECT_EQ(waves[0].Spawns[0].TargetId, 2) << "refers to the new id of the other spawn";

  // An inactive wave is left out, and the next one moves up to id 1.
  find("wave1")->SetActive(false);
  waves = stage.ToWaveDataList();
  ASSERT_EQ(waves.size(), 1u);
  EXPECT_EQ(waves[0].WaveId, 1);
  EXPECT_EQ(waves[0].FieldName, "neon");
  // A wave without its start object can't be converted.
  find("wave2")->Find("start")->DetachAndDestroy();
  EXPECT_THROW(stage.ToWaveDataList(), InvalidOperation);
}
