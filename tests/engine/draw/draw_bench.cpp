/*
 * Measures the time and the heap allocations of a frame in which nothing on the screen changes.
 * The global operator new is replaced by one that counts, and a Recorder stands in for the
 * graphics device and notes the size of the draw list. The benchmark builds the screen, runs one
 * frame for the work that is needed only once, and then measures the frames after it.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/core/frame.h"
#include "engine/draw/drawing.h"
#include "engine/scene/scenes.h"
#include "engine/text/label.h"

using namespace Engine;

static long allocations = 0;
void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Memory comes from malloc() above, so both forms of delete have to use free().
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

struct Recorder : Graphics {
  // Keeps the sizes of the last list it was given, so they remain available after frames that draw
  // nothing.
  void Draw(const DrawList& list) override {
    calls = list.calls.size();
    vertices = list.vertices.size();
  }
  size_t calls = 0, vertices = 0;
};

// One frame of a static screen: 300 images, half of them nine-sliced, and 100 labels. Nothing is sent to a GPU.
static void IdleScreen(benchmark::State& state) {
  // `graphics` takes ownership; the reference is valid as long as the device isn't replaced.
  auto& recorder = *new Recorder;
  graphics.reset(&recorder);
  Object& root = Object::Create("screen", &Scenes::Persistent());
  root.Add<Canvas>().mode = CanvasMode::Overlay;
  const auto plain = Sprite::From(Bitmap(64, 64));
  auto sliced = std::make_shared<Sprite>(*plain);
  sliced->borders = {16, 0, 16, 0};
  for (int group = 0; group < 20; ++group) {
    Object& panel = Object::Create("panel", &root);
    panel.Add<CanvasGroup>();
    for (int i = 0; i < 15; ++i) {
      Object& object = Object::Create("image", &panel);
      object.transform.size = {100, 64};
      object.Add<Image>().sprite = i % 2 ? plain : sliced;
      if (i % 3 == 0) Object::Create("label", &object).Add<Label>().text = "スタミナ 120/150";
    }
  }
  RunFrame(0);
  const long before = allocations;
  for (auto _ : state) RunFrame(1 / 60.0f);
  state.counters["allocations"] = benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
  state.counters["calls"] = double(recorder.calls);
  state.counters["vertices"] = double(recorder.vertices);
  root.Destroy();
  RunFrame(0);
}
BENCHMARK(IdleScreen)->Unit(benchmark::kMicrosecond);
