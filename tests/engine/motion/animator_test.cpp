/*
 * Plays clips and animator files that the tests write themselves, and checks poses and the order
 * of events. WriteText() and Build() create the files and the objects, Run() then lets a frame
 * pass, and callbacks and waiting tasks leave words in one event log. TakeEvents() returns that
 * log and empties it, so a comparison covers what happened since the one before. A file has to be
 * written before something plays it.
 */
#include "engine/motion/animator.h"

#include "engine/core/clock.h"
#include "engine/draw/canvas.h"
#include "engine/motion/timeline.h"
#include "engine/scene/layout_files.h"

using namespace Engine;

struct ClipEventLogger : Component, IClipEvents {
  // The number follows the name directly: stamp with 3 is logged as stamp3, and an event without a
  // number ends in 0.
  void OnClipEvent(const std::string& name, int number) override { LogEvent(name + std::to_string(number)); }
  LAYOUT(ClipEventLogger);
};

class Motion : public LayoutFilesTest {
 protected:
  void WriteText(const std::string& name, const std::string& text) {
    Write(name, text);
    // Write() adds .layout to the name, which has to go, as clips and animators have their own
    // endings.
    std::filesystem::rename(folder + "/" + name + ".layout", folder + "/" + name);
  }
  Object& Build(const std::string& lines) {
    // Named after the running test, so that no test gets the layout of another.
    const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
    Write("resources/" + name, lines);
    return *Instantiate(name, &root);
  }
};

// Takes its parameters by value, since the task goes on after the caller's temporaries are gone.
static Task<> Play(Ref<Timeline> timeline, std::string clip) {
  co_await timeline->Play(clip);
  LogEvent("stopped");
}

TEST_F(Motion, ClipAnimatesTheObjectsThatItNames) {
  // Halfway, at 0.1 s, alpha is 0.5 and the tape is 20 left of its place in the layout, 50 - 20 =
  // 30. At 0.2 s it is back at 50.
  WriteText("clips/open.clip",
            "alpha . 0:0 0.2:1=Linear\noffset tape 0.1:-20,0 0.2:0,0=Linear\nevent stamp 0.1:3\nactive light 0:false 0.2:true\n");
  WriteText("clips/close.clip", "offset tape 0:0,0 0.1:40,0\nevent closed 0.1\n");
  Object& window = Build("CanvasGroup window\n  + Timeline\n  + ClipEventLogger\n  Object tape at=50,5\n  Object light\n");
  const auto timeline = window.Get<Timeline>();
  const auto tape = window.Find("tape");
  Play(timeline, "open").Forget();
  EXPECT_EQ(window.Get<CanvasGroup>()->alpha, 0) << "the first pose applies immediately";
  Run(0.1f);
  EXPECT_EQ(window.Get<CanvasGroup>()->alpha, 0.5f);
  EXPECT_EQ(tape->transform.position, Vec3(30, 5));
  Run(0.1f);
  EXPECT_EQ(tape->transform.position, Vec3(50, 5));
  EXPECT_TRUE(window.Find("light")->IsActive());
  EXPECT_EQ(TakeEvents(), "stamp3 stopped");

  Play(timeline, "open").Forget();
  Run(0.1f);
  // Interrupts the first clip, whose task then logs its stop, while the tape is at 30. The result
  // is 50 + 40 = 90 and not 30 + 40 = 70.
  Play(timeline, "close").Forget();
  Run(0.1f);
  EXPECT_EQ(tape->transform.position, Vec3(90, 5)) << "offsets are relative to the layout, not to the pose of an interrupted clip";
  EXPECT_EQ(TakeEvents(), "stamp3 stopped closed0 stopped");
}

TEST_F(Motion, EveryPlayReportsItsStopOnceAndAsynchronously) {
  WriteText("clips/open.clip", "alpha . 0:0 0.2:1\n");
  WriteText("clips/empty.clip", "");
  Object& window = Build("CanvasGroup window\n  + Timeline\n");
  const auto timeline = window.Get<Timeline>();
  for (const std::string clip : {"empty", "missing"}) {
    Play(timeline, clip).Forget();
    // Tasks that are ready run now, yet no stop is logged: even a clip with nothing to play
    // reports it in a later frame.
    TaskState::ResumeReady();
    EXPECT_EQ(TakeEvents(), clip == "empty" ? "" : "[" + folder + "/clips/missing.clip: there is no such file]");
    Run(0);
    Run(0);
    EXPECT_EQ(TakeEvents(), "stopped") << clip;
  }
  // Hiding comes last, because nothing shows the window again and the play after the loop needs it
  // hidden.
  const std::function<void()> ends[] = {[&] { timeline->Stop(); }, [&] { window.SetActive(false); }};
  for (auto& end : ends) {
    Play(timeline, "open").Forget();
    Run(0.1f, {end});
    Run(0.1f);
    EXPECT_EQ(TakeEvents(), "stopped");
  }
  Play(timeline, "open").Forget();
  Run(0);
  EXPECT_EQ(TakeEvents(), "stopped") << "ends immediately on a hidden object";
  EXPECT_EQ(window.Get<CanvasGroup>()->alpha, 1);
}

TEST_F(Motion, ATimelineWithAClipPlaysItWheneverItIsShown) {
  WriteText("clips/shine.clip", "alpha . 0:0 0.2:1=Linear\n");
  WriteText("clips/breathe.clip", "loop\nalpha . 0:1 0.2:0=Linear\nevent breath 0\n");
  Object& effect = Build("CanvasGroup window\n  + Timeline clip=shine\n"
                         "  CanvasGroup lamp\n    + ClipEventLogger\n    + Timeline clip=breathe\n");
  const auto timeline = effect.Get<Timeline>();
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(timeline->IsPlaying()) << "starts in the frame in which its object is shown";
    Run(0.1f);
    Run(0.1f);
    EXPECT_FALSE(timeline->IsPlaying());
    Run(0.1f);
    // The lamp has run for 0.3 s, which is 0.1 s into its second round, so two starts of a round
    // are in the log.
    EXPECT_EQ(effect.Find("lamp")->Get<CanvasGroup>()->alpha, 0.5f);
    EXPECT_EQ(TakeEvents(), "breath0 breath0");
    effect.SetActive(false);
    effect.SetActive(true);
    // Drops what hiding and showing logged and puts in a single breath0, so that the second pass
    // can expect the same text. The other one comes at 0.2 s.
    TakeEvents();
    LogEvent("breath0");
  }
}

TEST_F(Motion, ReportsErrorsInClips) {
  const std::pair<const char*, const char*> cases[] = {
      {"alpha . 0:x", "the key \"0:x\" does not fit"},
      {"alpha . 0:1=Quick", "the key \"0:1=Quick\" does not fit"},
      {"active . 0:ture", "the key \"0:ture\" does not fit"},
      {"alpha . 0.2:1 0.1:0", "the keys are not in order"},
      {"alpha .", "expected keys, such as 0.2:1"},
      {"glow . 0:1", "nothing is called glow"},
  };
  for (auto& [line, message] : cases) {
    WriteText("clips/broken.clip", line);
    try {
      Clip::Read(folder + "/clips/broken.clip");
      ADD_FAILURE() << line;
    } catch (const ContentError& failure) {
      EXPECT_EQ(failure.what(), folder + "/clips/broken.clip:1: " + message);
    }
  }
  // Also reads the clips in the content folder. The path is relative, so the test depends on the
  // working directory.
  for (auto& entry : std::filesystem::directory_iterator("content/clips")) EXPECT_NO_THROW(Clip::Read(entry.path().string()));
}

TEST_F(Motion, AnimatorChangesStatesByTheirConditions) {
  WriteText("clips/cover.clip", "alpha . 0:0 0.2:1\n");
  WriteText("clips/spin.clip", "rotation . 0:0 0.2:90=Linear\nevent turn 0.2:1\n");
  // A Go without a condition leaves when the clip has ended, and those under Any apply in whatever
  // state the layer is. The second layer needs both Fade and Type; Type is never set, so it stays
  // in Still.
  WriteText("animators/fade.animator", "Layer\n  State Idle\n  State Cover clip=cover\n    Go Covered\n"
                                       "  State Covered clip=spin loop\n    Go Idle Fade=false\n"
                                       "Any\n  Go Cover trigger=Again\n"
                                       "Layer\n  State Still\n    Go Moving Fade=true Type=1\n  State Moving\n");
  Object& cover = Build("CanvasGroup cover\n  + Animator file=fade\n  + ClipEventLogger\n");
  const auto animator = cover.Get<Animator>();
  animator->OnExit().Subscribe([](auto& name) { LogEvent("-" + name); }).AddTo(*animator);
  EXPECT_EQ(animator->State(), "Idle");
  animator->SetTrigger("Again");
  // Set before Covered is reached, since that state goes back to Idle when Fade is false.
  animator->Set("Fade", true);
  Run(0.1f);
  EXPECT_EQ(animator->State() + animator->State(1), "CoverStill") << "changes state in the next frame";
  // The animator is a parameter rather than a capture, because the lambda object is gone after
  // this statement while the task still waits.
  [](Ref<Animator> animator) -> Task<> {
    co_await animator->WaitForState();
    LogEvent("covered");
  }(animator).Forget();
  Run(0.1f);
  Run(0.1f);
  EXPECT_EQ(animator->State(), "Covered");
  // 0.5 s are two and a half rounds of the 0.2 s clip, so the time passes 2 and turn is logged
  // twice.
  for (int i = 0; i < 5; ++i) Run(0.1f);
  EXPECT_GT(animator->NormalizedTime(), 2) << "keeps growing in a loop";
  EXPECT_EQ(TakeEvents(), "-Idle -Cover covered turn1 turn1");
  animator->speed = 0;
  animator->Play("Cover", 0, 0.5f);
  Run(0.1f);
  EXPECT_EQ(animator->NormalizedTime(), 0.5f) << "applies immediately; speed 0 holds it";
  EXPECT_EQ(TakeEvents(), "-Covered");
  cover.SetActive(false);
  cover.SetActive(true);
  EXPECT_EQ(animator->State(), "Idle") << "restarts when its object is shown again";

  auto* none = Make<Animator>();
  none->Play("Cover");
  Run(0.1f);
  EXPECT_EQ(none->State() + TakeEvents(), "") << "has no effect without a file";

  // The first layer is valid, but the error in the fourth line rejects the whole file, so the
  // state is empty and not Idle. The object is still created, and the error goes to the log.
  WriteText("animators/broken.animator", "Layer\n  State Idle\nLayer\n  Idle\n");
  Write("resources/Light", "Object light\n  + Animator file=broken\n");
  EXPECT_EQ(Instantiate("Light", &root)->Get<Animator>()->State(), "") << "has no effect with an invalid file";
  EXPECT_EQ(TakeEvents(), "[" + folder + "/animators/broken.animator:4: expected State NAME]");
}
