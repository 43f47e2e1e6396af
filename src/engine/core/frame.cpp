/*
 * Runs a frame as a fixed sequence: clocks, input, new components, component steps, woken
 * coroutines, motion, late steps, drawing and sound, and finally destruction. The clocks advance
 * first so that everything after them sees the same time. Objects marked during the frame keep
 * their memory until the last step.
 */
#include "engine/core/frame.h"

#include "engine/core/clock.h"
#include "engine/core/object.h"
#include "engine/core/thread_pool.h"
#include "engine/draw/drawing.h"
#include "engine/input/input.h"
#include "engine/motion/tween.h"
#include "engine/scene/scenes.h"
#include "engine/sound/sound.h"

namespace Engine {

static auto& everyFrame = *new Subject<float>(nullptr);
static auto& everyLateFrame = *new Subject<float>(nullptr);
Stream<float> EveryFrame() { return everyFrame; }
Stream<float> EveryLateFrame() { return everyLateFrame; }

static constexpr float fixedTime = 0.02f;  // seconds between two fixed steps

void RunFrame(float seconds) {
  if (isDriven) ThreadPool::AwaitAll();
  const double begun = CpuTime();
  unscaledClock.Advance(seconds);
  // The cap comes before the scale: 0.5 s at timeScale 2 advances game time by 0.2 s.
  scaledClock.Advance(std::min(seconds, 0.1f) * timeScale);

  Input::Deliver();
  Scenes::FinishLoads();
  StartNewComponents();

  static float pending = 0;  // seconds not yet covered by fixed steps
  // The remainder carries over: 0.05 s runs two steps and leaves about 0.01 s. At timeScale 0, no
  // time is added.
  for (pending += DeltaTime(); pending >= fixedTime; pending -= fixedTime) RunSteps(FixedStep);

  RunSteps(FrameStep);
  Step([] { everyFrame.Send(DeltaTime()); });

  ThreadPool::DeliverFinished();
  // Waits were collected by Advance(), but their coroutines resume only here, after the
  // components' frame steps.
  unscaledClock.WakeDue();
  scaledClock.WakeDue();

  RunTweens();
  RunSteps(MotionStep);

  RunSteps(LateStep);
  Step([] { everyLateFrame.Send(DeltaTime()); });

  const double updated = CpuTime();
  DrawFrame();
  Sound::Update(unscaledClock.Frame());
  const double rendered = CpuTime();
  Step(Destroyable::DestroyMarked);
  // Leaves out the span from `updated` to `rendered`, but counts the destruction after it.
  if (frameListener) frameListener(static_cast<float>(updated - begun + CpuTime() - rendered) * 1000);
}

}  // namespace Engine
