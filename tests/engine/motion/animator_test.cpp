#include "engine/motion/animator.h"

#include "engine/core/clock.h"
#include "engine/draw/canvas.h"
#include "engine/scene/layout_files.h"

using namespace Engine;

struct Hearing : Component, IClipEvents {
  void OnClipEvent(const std::string& name, int number) override { Tell(name + std::to_string(number)); }
  LAYOUT(Hearing);
};

class Motion : public LayoutFilesTest {
 protected:
  void WriteText(const std::string& name, const std::string& text) {
    Write(name, text);
    std::filesystem::rename(folder + "/" + name + ".layout", folder + "/" + name);
  }
  Object& Build(const std::string& lines) {
    const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
    Write("resources/" + name, lines);
    return *Instantiate(name, &root);
  }
};

TEST_F(Motion, AClipMovesWhatItNamesAndItsEndIsAwaited) {
  WriteText("clips/open.clip", "alpha . 0:0 0.2:1=Linear\noffset tape 0.1:-20,0 0.2:0,0=Linear\nevent stamp 0.1:3\nactive light 0:false 0.2:true\n");
  Object& window = Build("CanvasGroup window\n  + Timeline\n  + Hearing\n  Object tape at=50,5\n  Object light\n");
  [](Ref<Timeline> timeline) -> Task<> {
    co_await timeline->Play("open");
    Tell("open");
    co_await timeline->Play("nothing");
    Tell("none");
  }(window.Get<Timeline>()).Forget();
  const auto group = window.Get<CanvasGroup>();
  EXPECT_EQ(group->alpha, 0);
  Run(0.1f);
  EXPECT_EQ(group->alpha, 0.5f);
  EXPECT_EQ(window.Find("tape")->transform.position, Vec3(30, 5));
  EXPECT_EQ(Told(), "stamp3");
  Run(0.1f);
  EXPECT_EQ(window.Find("tape")->transform.position, Vec3(50, 5));
  EXPECT_TRUE(window.Find("light")->IsActive());
  EXPECT_EQ(Told(), "open [" + folder + "/clips/nothing.clip: there is no such file] none");

  [](Ref<Timeline> timeline) -> Task<> {
    co_await timeline->Play("open");
    Tell("stopped");
  }(window.Get<Timeline>()).Forget();
  window.SetActive(false);
  Run(0);
  EXPECT_EQ(Told(), "stopped") << "no wait hangs on a window that is hidden";
}

TEST_F(Motion, AnAnimatorGoesFromStateToState) {
  WriteText("clips/cover.clip", "alpha . 0:0 0.2:1\n");
  WriteText("clips/spin.clip", "rotation . 0:0 0.2:90=Linear\nevent turn 0.2:1\n");
  WriteText("animators/fade.animator", "Layer\n  State Idle\n  State Cover clip=cover\n    Go Covered\n  State Covered clip=spin loop\n    Go Idle Fade=false\n"
                                       "Any\n  Go Cover trigger=Again\nLayer\n  State Still\n    Go Moving Fade=true Type=1\n  State Moving\n");
  Object& cover = Build("CanvasGroup cover\n  + Animator file=fade\n  + Hearing\n");
  const auto animator = cover.Get<Animator>();
  animator->OnExit().Subscribe([](auto& name) { Tell("-" + name); }).AddTo(*animator);
  EXPECT_EQ(animator->State(), "Idle");
  animator->SetTrigger("Again");
  animator->Set("Fade", true);
  Run(0.1f);
  EXPECT_EQ(animator->State() + animator->State(1), "CoverStill") << "a parameter has switched the state by the next frame";
  [](Ref<Animator> animator) -> Task<> {
    co_await animator->WaitForState();
    Tell("covered");
  }(animator).Forget();
  Run(0.1f);
  Run(0.1f);
  EXPECT_EQ(animator->State(), "Covered");
  for (int i = 0; i < 5; ++i) Run(0.1f);
  EXPECT_GT(animator->NormalizedTime(), 2) << "it grows on in loops";
  EXPECT_EQ(Told(), "-Idle -Cover covered turn1 turn1");
  animator->speed = 0;
  animator->Play("Cover", 0, 0.5f);
  EXPECT_EQ(animator->NormalizedTime(), 0.5f) << "at once";
  cover.SetActive(false);
  cover.SetActive(true);
  EXPECT_EQ(animator->State(), "Idle") << "a shown object starts again";
}
