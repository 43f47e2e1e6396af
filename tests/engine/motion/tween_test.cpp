/*
 * Runs tweens frame by frame and compares the values they write and the callbacks they make,
 * mostly as words in the event log. Frames() lets time pass; creating a tween writes nothing by
 * itself. LogPercent() counts from 0 to 100, so a frame of 0.1 s appears as 50 in a tween of 0.2
 * s. Endless tweens have to be killed before the next check, or they would run on into it.
 */
#include "engine/motion/tween.h"

#include "engine/core/clock.h"
#include "engine/core/event_log_test.h"
#include "engine/draw/canvas.h"

using namespace Engine;

class Tweens : public EventLogTest {
 protected:
  static void Frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) Run(seconds);
  }
  static Tween LogPercent(Destroyable* owner, float duration, const std::string& name = "") {
    // The callback keeps its own copy of the name, as it is called after this function has
    // returned.
    return Count(owner, 0, 100, duration, [=](int percent) { LogEvent(name + std::to_string(percent)); }, Ease::Linear);
  }
};

TEST_F(Tweens, WriteTheirFinalValueOnceAndAsynchronously) {
  LogPercent(nullptr, 0.2f).OnComplete([] { LogEvent("done"); });
  LogPercent(nullptr, 0, "none");
  EXPECT_EQ(TakeEvents(), "");
  // In the first frame the tween of 0.2 s writes 50 and the one without a duration its final
  // value. The two spare frames would show a value written twice.
  Frames(4);
  EXPECT_EQ(TakeEvents(), "50 none100 100 done");

  Count(nullptr, 5, 5, 0.2f, [](int now) { LogEvent(std::to_string(now)); });
  Frames(3);
  EXPECT_EQ(TakeEvents(), "5") << "sets the value even if it doesn't change";

  // The Back curves go past 1 and return, so counting the exact value shows that it is hit once.
  // 200 frames are 3.3 s, a little more than the 3 s needed.
  for (const Ease ease : {Ease::OutQuad, Ease::OutQuint, Ease::OutBack, Ease::InOutBack}) {
    int ends = 0;
    Tween(nullptr, 3, [&](float share) { ends += share == 1; }, ease);
    Count(nullptr, 5.0f, 8.0f, 3, [&](float now) { ends += now == 8; }, ease);
    Frames(200, 1 / 60.0f);
    EXPECT_EQ(ends, 2) << NameOf(ease) << ": the exact final value is set once";
  }
}

TEST_F(Tweens, RunForTheExactNumberOfFrames) {
  for (const auto& [seconds, frames] : {std::pair(0.1f, 6), {0.2f, 12}, {0.5f, 30}, {3.0f, 180}}) {
    int steps = 0;
    Tween tween(nullptr, seconds, [&](float) { ++steps; });
    // 1 / 60 is not exact as a float, so a plain sum could end a frame early or late. Five more
    // frames reveal a late end.
    Frames(frames + 5, 1 / 60.0f);
    EXPECT_EQ(steps, frames);
  }
}

TEST_F(Tweens, DoNotUseADestroyedOwner) {
  Object& owner = Object::Create("owner", &root);
  Tween tween = Move(&owner, {100, 0}, 1).OnComplete([] { LogEvent("never"); });
  owner.Destroy();
  Frames(1);
  // The owner is gone, so even an explicit Complete() must not call OnComplete().
  tween.Complete();
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(Tweens, AreKilledCompletedOrEndWithTheirOwner) {
  // Held logs the name with a minus when the task is destroyed, even if it never goes on after
  // co_await.
  const auto await = [](Tween tween, std::string name) -> Task<> {
    Held held{name};
    co_await tween;
    LogEvent(name);
  };
  Object& owner = Object::Create("owner", &root);
  Tween killed = LogPercent(nullptr, 1), completed = LogPercent(nullptr, 1), orphan = LogPercent(&owner, 1);
  for (auto* tween : {&killed, &completed, &orphan}) tween->OnComplete([] { LogEvent("callback"); }).OnKill([] { LogEvent("kill"); });
  await(killed, "killed").Forget();
  await(completed, "completed").Forget();
  await(orphan, "orphan").Forget();
  killed.Kill();
  killed.Kill();
  completed.Complete();
  completed.Complete();
  owner.Destroy();
  // Kill() and Complete() make their callbacks at once, and a second call does nothing; the
  // waiting tasks follow here. The task of the killed tween ends without logging its plain name.
  TaskState::ResumeReady();
  EXPECT_EQ(TakeEvents(), "kill 100 callback -killed completed -completed");
  // The tween of the destroyed owner still writes one step, 10 after 0.1 of 1 s, and then drops
  // its task without a callback.
  Frames(2);
  EXPECT_EQ(TakeEvents(), "10 -orphan");
  EXPECT_FALSE(killed.IsPlaying() || completed.IsPlaying() || orphan.IsPlaying());

  Tween last;
  last = Tween(nullptr, 0.1f, [&](float) { last.Kill(); }).OnComplete([] { LogEvent("callback"); });
  Frames(1);
  EXPECT_EQ(TakeEvents(), "") << "no OnComplete() after Kill() in the last step";
  EXPECT_THROW(Fade(Ref<CanvasGroup>(), 0, 1), InvalidOperation);
  Tween(nullptr, 1, [](float) { throw InvalidOperation("broken"); });
  Frames(3);
  EXPECT_EQ(TakeEvents(), "[broken]") << "an exception ends the tween";
}

TEST_F(Tweens, RepeatPauseAndPlayAgain) {
  // 0 loops means without end, and true makes the tween run back and forth.
  Tween swing = LogPercent(nullptr, 0.2f).SetLoops(0, true);
  Frames(5);
  EXPECT_EQ(TakeEvents(), "50 100 50 0 50");
  swing.Pause();
  Frames(1);
  EXPECT_EQ(TakeEvents(), "");
  swing.Kill();

  Object& object = Object::Create("object", &root);
  // The delay of 0.1 s and two runs of 0.2 s take 0.5 s; twelve frames last 0.6 s.
  Tween there = Move(&object, {10, 0}, 0.2f).SetLoops(2, true).SetDelay(0.1f);
  Frames(12, 0.05f);
  EXPECT_EQ(object.transform.position, Vec3()) << "returns exactly to the start";

  Tween again = LogPercent(nullptr, 0.2f);
  // TakeEvents() empties the log, so a run is compared without the one before it. Four frames hold
  // two runs of 50 and 100.
  again.OnComplete([&] { if (TakeEvents() == "50 100") again.Play(); });
  Frames(4);
  EXPECT_EQ(TakeEvents(), "") << "restarted by its own OnComplete(), it runs for the full duration";
  again.Restart();
  Frames(1);
  again.Restart();
  Frames(1);
  EXPECT_EQ(TakeEvents(), "50 50");
}

TEST_F(Tweens, RunInSequences) {
  // The first two run together, and the longer one decides when step follows: at 0.2 s. After the
  // interval the last one writes 0 at 0.3 s and 100 at 0.4 s.
  Tween sequence = Sequence(nullptr).Append(LogPercent(nullptr, 0.1f, "a")).Join(LogPercent(nullptr, 0.2f, "b"))
      .AppendCallback([] { LogEvent("step"); }).AppendInterval(0.1f).Append(LogPercent(nullptr, 0.1f, "c"))
      .OnComplete([] { LogEvent("end"); });
  sequence.Pause();
  Frames(2);
  EXPECT_EQ(TakeEvents(), "") << "doesn't start while paused";
  sequence.Play();
  Frames(5);
  EXPECT_EQ(TakeEvents(), "a100 b50 b100 step c0 c100 end");
  // Jumps to the end of a new run: the parts write just their final values, and the callbacks
  // still come in order.
  sequence.Play().Complete();
  EXPECT_EQ(TakeEvents(), "a100 b100 step c100 end");

  Object& gone = Object::Create("gone", &root);
  Tween blink = Sequence(nullptr).Append(Move(&gone, {1, 0}, 0.1f)).Append(LogPercent(nullptr, 0.1f)).SetLoops(0);
  Frames(1);
  gone.Destroy();
  // The skipped move still takes its 0.1 s, so 0 and 100 keep alternating from frame to frame.
  Frames(4);
  EXPECT_EQ(TakeEvents(), "0 100 0 100 0") << "the step of the destroyed object is skipped, the others run";
  blink.Kill();
}

TEST_F(Tweens, ShakePunchAndMoveAlongAPath) {
  Object& object = Object::Create("object", &root);
  object.transform.position = {5, 5};
  Shake(&object, 20, 0.5f);
  Frames(2);
  EXPECT_NE(object.transform.position, Vec3(5, 5));
  Frames(3);
  EXPECT_EQ(object.transform.position, Vec3(5, 5));

  // The peak is 5 + 15 = 20, and after two rounds of 1 s the object is back at 5.
  Tween bob = Punch(&object, {0, 15}, 1, 1).SetLoops(0);
  float top = 0;
  for (int i = 0; i < 20; ++i) {
    Frames(1);
    top = std::max(top, object.transform.position.y);
  }
  EXPECT_FLOAT_EQ(top, 20);
  EXPECT_FLOAT_EQ(object.transform.position.y, 5);
  // It would otherwise go on writing the position that is set next.
  bob.Kill();

  object.transform.position = {};
  // The path starts at the current position. Both legs are equally long, so after half of the time
  // the object is at the point between them.
  MoveAlong(&object, {{100, 100}, {200, 0}}, 1, Ease::Linear);
  Frames(5);
  EXPECT_NEAR(object.transform.position.x, 100, 0.1f);
  EXPECT_NEAR(object.transform.position.y, 100, 0.1f);
  Frames(5);
  EXPECT_EQ(object.transform.position, Vec3(200, 0));
}
