/*
 * Loads figures into a CharacterSkelar and checks what it passes on to them and reports about
 * them. Loading and playback need frames to pass, so the tests run frames and then compare the
 * figure's state or the logged events. The place is shared by all steps of a test, and a new
 * figure takes over from the last.
 */
#include "ui/character_skelar.h"

#include "engine/core/event_log_test.h"
#include "engine/core/thread_pool.h"

using namespace Velnor;

namespace {

struct SkelarTest : EventLogTest {
  // Runs frames; before each one, all worker jobs are finished.
  static void RunFrames(int count, float seconds = 0.05f) {
    for (int i = 0; i < count; ++i) {
      ThreadPool::AwaitAll();
      Run(seconds);
    }
  }
  CharacterSkelar* place = Make<CharacterSkelar>();
};

TEST_F(SkelarTest, AppliesItsSettingsToEachLoadedFigure) {
  // These are set while no figure is loaded, so the place has to remember them and apply them to
  // both figures.
  place->FlipX.Set(true);
  place->OrderInLayer.Set(3);
  place->Fill({1, 0, 0}, 0.5f);
  for (const std::string name : {"asahi", "shadow_fist"}) {
    place->Load(name).Forget();
    RunFrames(30);
    ASSERT_TRUE(place->Renderer) << name;
    EXPECT_EQ(place->Renderer->object->name, "root");
    // FlipX mirrors the figure through a negative horizontal scale.
    EXPECT_LT(place->Renderer->object->transform.scale.x, 0);
    EXPECT_EQ(place->Renderer->sortingOrder, 3);
    EXPECT_EQ(place->Renderer->fillPhase, 0.5f);
  }
  EXPECT_EQ(place->object->AllInChildren<Figure>().size(), 1u) << "each figure replaces the previous one";
  EXPECT_EQ(TakeEvents(), "");
  place->Load("nobody").Forget();
  RunFrames(3);
  EXPECT_FALSE(place->Renderer);
  EXPECT_NE(TakeEvents().find("Character/nobody を読み込めませんでした。"), std::string::npos);
}

TEST_F(SkelarTest, ReportsMovesAndSounds) {
  int sounds = 0;
  place->Setup("Character/nagisa");
  auto& events = place->Renderer->object->Add<CharacterSkelarEvent>();
  events.OnMoveStart.Subscribe([](auto& move) {
    // The duration is logged in hundredths of a second, so 0.8 seconds reads as 80.
    LogEvent(NameOf(move.type) + " for " + std::to_string(ToInt(move.duration * 100)));
  }).AddTo(events);
  events.OnMoveEnd.Subscribe([](auto type) { LogEvent("no more " + NameOf(type)); }).AddTo(events);
  events.OnPlaySound.Subscribe([&](auto&) { ++sounds; }).AddTo(events);
  place->OnFinish.Subscribe([] { LogEvent("end"); }).AddTo(*place);
  place->Play("nagisa_finisher");
  RunFrames(60);
  EXPECT_EQ(TakeEvents(), "Front for 80 no more Front end");
  EXPECT_GT(sounds, 0);
}

}  // namespace
