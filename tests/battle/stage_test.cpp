/*
 * Covers the stage from its text form to its running state. ParseStage() turns text into waves,
 * the stage model scrolls the camera and counts time through them, and the presenter merges
 * several influences into the one global timeScale. Frames are advanced by hand with Run(), so the
 * expected positions and times follow from simple sums.
 */
#include "battle/stage/stage.h"

#include "battle/stage/stage_data.h"
#include "engine/core/clock.h"
#include "engine/core/event_log_test.h"
#include "framework/events.h"

namespace Velnor::Battle {
namespace {

class StageTest : public EventLogTest {};

TEST_F(StageTest, IsReadWaveByWave) {
  const auto waves = ParseStage(R"(Wave 1 field=alley from=-8,0,0 distance=14 speed=7 left=-2 right=22
  Spawn 3 enemies=1,4 when=OrUnder alive=1 style=RunInR at=24,0,0.9 isLeft scale=Random
  Object 2 at=13,0,1.6 item=101
Wave 2 field=neon from=12,0,0 distance=14 speed=7 left=20 right=44)", "stage");
  ASSERT_EQ(waves.size(), 2u);
  // The camera position is the end of the scroll: -8 + 14 = 6.
  EXPECT_EQ(waves[0].Position(), Vec3(6, 0));
  EXPECT_EQ(waves[0].GetNextWavePositionX(), 10);
  const SpawnData& spawn = waves[0].Spawns[0];
  EXPECT_EQ(spawn.EnemyIds, (std::vector{1, 4}));
  EXPECT_EQ(spawn.SpawnCondition, SpawnCondition::OrUnder);
  EXPECT_TRUE(spawn.IsLeft && spawn.EnemyCount == 1);
  EXPECT_EQ(waves[0].StageObjects[0].ItemId, 101);

  const std::string way = " field=alley from=0,0,0 distance=5 speed=1 left=0 right=9";
  // In order: no wave at all, numbering that starts at 2, a distance of 0 without a left limit, a
  // spawn without enemies, a target of 2 with one enemy, and a misspelled keyword.
  for (const std::string& broken :
       {std::string(), "Wave 2" + way, std::string("Wave 1 field=alley from=0,0,0 distance=0 speed=1 right=9"),
        "Wave 1" + way + "\n  Spawn 1 at=0,0,0", "Wave 1" + way + "\n  Spawn 1 enemies=1 target=2", "Wave 1" + way + "\n  Spwan 1"})
    EXPECT_THROW(ParseStage(broken, "stage"), ContentError) << broken;
}

TEST_F(StageTest, ScrollsAndCountsTimeExceptInPauses) {
  auto& stage = *Make<BattleStageModel>();
  stage.SetWaveDataList({{.WaveId = 1, .FieldName = "alley", .Distance = 10, .Speed = 2, .LeftLimit = 0, .RightLimit = 20,
                          .Spawns = {}, .StageObjects = {}, .Events = {}}});
  stage.StartTimeCount();
  stage.Play(5);
  EXPECT_EQ(stage.FieldRange, (Box{{10, 25, 0}, {20, 50, 5}}));
  auto Play = [](int frames) {
    for (int i = 0; i < frames; ++i) Run(0.1f);
  };
  Play(20);
  {
    const auto stop = stage.CountStop.Hold();
    Play(10);
    const auto pause = PauseBattle();
    Play(10);
  }
  // Twenty frames at speed 2 give 2 s * 2 = 4; the twenty frames in the block above add nothing.
  // The remaining 6 units need 30 frames, and the 31st still counts as time: 2 + 3.1 = 5.1 s.
  EXPECT_NEAR(stage.CameraPosition->x, 4, 0.01f);
  EXPECT_TRUE(*stage.IsScrolling);
  Play(31);
  EXPECT_FALSE(*stage.IsScrolling);
  EXPECT_EQ(stage.CameraPosition->x, 10);
  EXPECT_NEAR(stage.CurrentTime(), 5.1f, 0.01f);
}

struct Pausing : Component, IPauseHandler {
  void OnCreate() override { Orsik::Events::AddHandler(*this); }
  void OnDestroy() override { Orsik::Events::RemoveHandler(*this); }
  void Pause() override {}
  void Resume() override {}
  void OnHitStopStart(float) override { LogEvent("stop"); }
  void OnHitStopEnd() override { LogEvent("on"); }
};

TEST_F(StageTest, CombinesHitStopSlowMotionAndSpeed) {
  auto& presenter = *Make<BattleStagePresenter>();
  Make<Pausing>();
  presenter.HitStopStart(0.2f);
  // A hit stop that is already running is neither extended nor announced again, so 0.3 s are
  // enough to see its end.
  presenter.HitStopStart(9);
  for (int i = 0; i < 3; ++i) Run(0.1f);
  EXPECT_EQ(TakeEvents(), "stop on");

  presenter.SetSpeed(2);
  presenter.PlayLastAttack();
  // The factors multiply: speed 2 times 0.1 for the last attack is 0.2, the slow motion halves it
  // to 0.1, and speed 1 halves it again to 0.05.
  EXPECT_FLOAT_EQ(timeScale, 0.2f);
  {
    const auto slow = presenter.SlowDown(0.5f);
    EXPECT_FLOAT_EQ(timeScale, 0.1f);
    presenter.SetSpeed(1);
    EXPECT_FLOAT_EQ(timeScale, 0.05f);
  }
  for (int i = 0; i < 11; ++i) Run(0.1f);
  EXPECT_FALSE(presenter.IsPlayLastSlow());
  EXPECT_FLOAT_EQ(timeScale, 1);
  presenter.SetSpeed(2);
  presenter.object->Destroy();
  Run(0);
  // timeScale is global, so destroying the presenter must undo its speed of 2.
  EXPECT_EQ(timeScale, 1);
}

}  // namespace
}  // namespace Velnor::Battle
