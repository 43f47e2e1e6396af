/*
 * Times RunFrame on a scene that is built once before the loop, so loading and setup stay outside
 * the measurement. The restarts of animations and effects every 30 frames are inside it and count
 * towards the reported time.
 */
#include <benchmark/benchmark.h>

#include "engine/core/frame.h"
#include "engine/draw/figure.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

using namespace Engine;

// Draws one battle frame: 20 attacking characters, each with an effect. Nothing is sent to a GPU.
static void TwentyFighters(benchmark::State& state) {
  static constexpr const char *people[] = {"asahi", "hotaru", "iwao", "nagisa", "shiori", "kaoru", "shadow_fist", "shadow_spear"},
                              *effects[] = {"hit_large_single_01", "hit_blow_single_01", "asahi_finisher", "shiori_finisher"};
  graphics = std::make_unique<Graphics>();
  Object& root = Object::Create("fight", &Scenes::Persistent());
  Object& eye = Object::Create("eye", &root);
  eye.transform.position = {0, 2, -30};
  eye.Add<Camera>().isOrthographic = false;
  std::vector<Ref<Figure>> figures;
  std::vector<Ref<Object>> shown;
  // The places stand one unit apart, from x = -10 to 9. As 8 is a multiple of 4, a character gets
  // the same effect whenever it recurs: i = 1, 9 and 17 all pair hotaru with hit_blow_single_01.
  for (int i = 0; i < 20; ++i) {
    Object& place = Object::Create("place", &root);
    place.transform.position.x = static_cast<float>(i) - 10;
    shown.push_back(Instantiate(std::string("Effect/") + effects[i % 4], &place));
    Object& feet = Object::Create("feet", &place);
    feet.transform.scale = Vec3(1, 1, 1) * (1 / 450.0f);
    figures.push_back(Instantiate(std::string("Character/") + people[i % 8], &feet)->Get<Figure>());
  }
  for (int frame = 0; auto _ : state) {
    if (frame++ % 30 == 0) {
      // frame is already incremented here: 1 and 61 leave 1 and choose fist_3, while 31 and 91
      // leave 31 and choose damage_upper.
      for (auto& figure : figures) figure->Play(frame % 60 == 1 ? "fist_3" : "damage_upper");
      for (auto& effect : shown) effect->SetActive(false), effect->SetActive(true);
    }
    RunFrame(1 / 60.0f);
  }
  root.Destroy();
  RunFrame(0);
}
BENCHMARK(TwentyFighters)->Unit(benchmark::kMicrosecond);
