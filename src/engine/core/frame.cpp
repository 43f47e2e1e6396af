#include "engine/core/frame.h"

#include "engine/core/clock.h"
#include "engine/core/object.h"
#include "engine/core/workers.h"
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

static constexpr float fixedTime = 0.02f;

void RunFrame(float seconds) {
  if (isDriven) Workers::AwaitAll();
  const double begun = WorkTime();
  unscaledClock.Advance(seconds);
  scaledClock.Advance(std::min(seconds, 0.1f) * timeScale);

  Input::Deliver();
  Scenes::FinishLoads();
  StartNewComponents();

  static float untilFixed = 0;
  for (untilFixed += FrameTime(); untilFixed >= fixedTime; untilFixed -= fixedTime) RunSteps(FixedStep);

  RunSteps(FrameStep);
  Step([] { everyFrame.Send(FrameTime()); });

  Workers::DeliverFinished();
  unscaledClock.WakeDue();
  scaledClock.WakeDue();

  RunTweens();
  RunSteps(MotionStep);

  RunSteps(LateStep);
  Step([] { everyLateFrame.Send(FrameTime()); });

  const double drawn = WorkTime();
  DrawFrame();
  Sound::Update(unscaledClock.Frame());
  const double heard = WorkTime();
  Step(Living::DestroyMarked);
  if (frameListener) frameListener(static_cast<float>(WorkTime() - heard + drawn - begun) * 1000);
}

}  // namespace Engine
