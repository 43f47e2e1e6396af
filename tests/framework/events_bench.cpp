#include <benchmark/benchmark.h>

#include "engine/scene/scenes.h"
#include "framework/events.h"

using namespace Engine;

struct IBenchNotice {
  virtual ~IBenchNotice() = default;
  virtual void OnNotice(int value) = 0;
};
struct Receiver : Component, IBenchNotice {
  int sum = 0;
  void OnNotice(int value) override { sum += value; }
};

static void Broadcast(benchmark::State& state) {
  Object& root = Object::Create("receivers", &Scenes::Persistent());
  for (int i = 0; i < 300; ++i) Orsik::Events::AddHandler(root.Add<Receiver>());
  for (auto _ : state) Orsik::Events::Execute<IBenchNotice>([](auto& receiver) { receiver.OnNotice(1); });
  root.Destroy();
  Destroyable::DestroyMarked();
  Orsik::Events::RemoveDisableHandlers();
}
BENCHMARK(Broadcast)->Unit(benchmark::kMicrosecond);
