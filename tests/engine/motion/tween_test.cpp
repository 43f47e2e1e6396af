#include "engine/motion/tween.h"

#include "engine/core/clock.h"
#include "engine/core/story.h"

using namespace Engine;

class Tweens : public StoryTest {
 protected:
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) Run(0.1f);
  }
  static Tween Telling(Living* owner, float duration, const std::string& name = "") {
    return Tween(owner, duration, [=](float t) { Tell(name + std::to_string(ToInt(t * 100 + 0.5))); }, Ease::Linear);
  }
};

TEST_F(Tweens, WriteTheirEndOnceAndNeverInsideTheCallThatStartsThem) {
  Telling(nullptr, 0.2f).OnComplete([] { Tell("done"); });
  Telling(nullptr, 0, "none");
  EXPECT_EQ(Told(), "");
  Frames(4);
  EXPECT_EQ(Told(), "50 none100 100 done");
  Object& object = Object::Create("object", &root);
  object.transform.position = {5, 0};
  Move(&object, {5, 0}, 0.1f);
  auto tween = Move(&object, {8, 0}, 0.15f).SetDelay(0.1f);
  Frames(1);
  EXPECT_EQ(object.transform.position.x, 5);
  Frames(2);
  EXPECT_EQ(object.transform.position.x, 8);
}

TEST_F(Tweens, AreKilledCompletedOrEndWithTheirOwner) {
  const auto await = [](Tween tween, std::string name) -> Task<> {
    Held held{name};
    co_await tween.End();
    Tell(name);
  };
  Object& owner = Object::Create("owner", &root);
  Tween killed = Telling(nullptr, 1), completed = Telling(nullptr, 1), orphan = Telling(&owner, 1);
  for (auto* tween : {&killed, &completed, &orphan}) tween->OnComplete([] { Tell("callback"); });
  await(killed, "killed").Forget();
  await(completed, "completed").Forget();
  await(orphan, "orphan").Forget();
  killed.Kill();
  completed.Complete();
  completed.Complete();
  owner.Destroy();
  Wait::ResumeReady();
  EXPECT_EQ(Told(), "100 callback -killed completed -completed");
  Frames(2);
  EXPECT_EQ(Told(), "10 -orphan");
  EXPECT_FALSE(killed.IsPlaying() || completed.IsPlaying() || orphan.IsPlaying());
}

TEST_F(Tweens, StandInSequencesAndRepeat) {
  auto sequence = Sequence(nullptr);
  sequence.Append(Telling(nullptr, 0.1f, "a")).Join(Telling(nullptr, 0.2f, "b")).AppendCallback([] { Tell("step"); });
  sequence.AppendInterval(0.1f).Append(Telling(nullptr, 0.1f, "c")).OnComplete([] { Tell("end"); });
  Frames(5);
  EXPECT_EQ(Told(), "a100 b50 b100 step c0 c100 end");
  sequence.Play();
  sequence.Complete();
  EXPECT_EQ(Told(), "a100 b100 step c100 end");

  Tween swing = Telling(nullptr, 0.2f).SetLoops(0, true);
  Frames(5);
  EXPECT_EQ(Told(), "50 100 50 0 50");
  swing.Pause();
  Frames(1);
  swing.Play();
  Frames(1);
  EXPECT_EQ(Told(), "100");
  swing.Kill();
}
