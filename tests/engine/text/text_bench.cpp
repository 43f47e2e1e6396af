#include <benchmark/benchmark.h>

#include "engine/text/text_layout.h"

using namespace Engine;

// Layout of 100 labels whose texts have changed.
static void LayOutLabels(benchmark::State& state) {
  TextStyle style;
  for (auto _ : state) {
    for (int i = 0; i < 100; ++i) {
      TextLayout layout("経験値が<color=#FFC145>100%</color>上昇するアイテム", style);
      layout.Place({0, 0, 300, 60});
      benchmark::DoNotOptimize(layout.Glyphs().data());
    }
  }
}
BENCHMARK(LayOutLabels)->Unit(benchmark::kMicrosecond);

// Rasterizes 100 glyphs, as when they are shown for the first time.
static void DrawGlyphs(benchmark::State& state) {
  std::vector<Shape> shapes;
  std::u32string characters;
  for (char32_t i = 0; i < 100; ++i) characters += U'一' + i;
  ShapeText(characters, 0, characters.size(), Weight::Bold, shapes);
  for (auto _ : state) {
    for (auto& shape : shapes) benchmark::DoNotOptimize(DrawGlyph(shape.glyph, Weight::Bold, 24));
  }
}
BENCHMARK(DrawGlyphs)->Unit(benchmark::kMicrosecond);
