/*
 * Measures the cost of a frame step for 20,000 components and of a frame that wakes 10,000 tasks.
 */
#include <benchmark/benchmark.h>

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/draw/drawing.h"
#include "engine/scene/scenes.h"

using namespace Engine;

struct Stepping : Component {
  int steps = 0;
  void OnFrame() override { ++steps; }
};

static void ComponentSteps(benchmark::State& state) {
  Object& root = Object::Create("steppers", &Scenes::Persistent());
  for (int i = 0; i < 20'000; ++i) root.Add<Stepping>();
  // Keeps the start of the components out of the measured loop.
  StartNewComponents();
  for (auto _ : state) RunSteps(FrameStep);
  root.Destroy();
  // Destroy only marks the objects; this removes them before another benchmark runs.
  Destroyable::DestroyMarked();
}
BENCHMARK(ComponentSteps)->Unit(benchmark::kMicrosecond);

static Task<> WaitForever() {
  while (true) co_await NextFrame();
}

static void TasksWoken(benchmark::State& state) {
  std::vector<Task<>> tasks;
  for (int i = 0; i < 10'000; ++i) tasks.push_back(WaitForever());
  // Each task waits for the next frame again, so the load stays constant.
  for (auto _ : state) RunFrame(1 / 60.0f);
}
BENCHMARK(TasksWoken)->Unit(benchmark::kMicrosecond);
