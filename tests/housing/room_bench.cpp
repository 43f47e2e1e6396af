/*
 * Measures the time of a frame in a crowded room, once at rest and once while a piece of furniture
 * changes its cell. FullRoom builds the room and its residents and runs frames until the view is
 * initialized; each benchmark creates one before its loop, so the building isn't part of the
 * measured time. It is reported as a counter instead, by its longest frame.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/core/frame.h"
#include "engine/draw/figure.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "housing/room/housing_view.h"
#include "housing/room/iso.h"
#include "housing/room/move_detector.h"
#include "ui/camera_setter.h"

using namespace Velnor;
using namespace Velnor::Vuvo2;

// The largest room, full of furniture, with six residents. Nothing is sent to a GPU.
struct FullRoom {
  FullRoom() {
    graphics = std::make_unique<Graphics>();
    layerNames = LayerNames();
    root = Instantiate("Prefabs/Vuvo/VuvoHousingView", &Scenes::Persistent());
    view = root->Get<VuvoView>();
    view->Camera().ChangeSize(3);
    VuvoHousingView::Room room{"1101", 20, 3, {}};
    // All pieces share interior id 1, so this number alone tells them apart.
    int64_t setting = 0;
    const auto add = [&](InteriorCategory category, const char* name, CellAddress at, Size size,
                         Direction direction = Direction::RightDown) {
      room.interiors.push_back({.ID = {.interiorId = UserInteriorId(1), .SettingId = ++setting}, .Category = category, .PrefabName = name,
                                .Coordinate = {at, direction}, .Size = size});
    };
    // Five columns and eight rows: x is 1, 5, 9, 13 or 17, and z goes from 1 to 15. The last
    // piece, i = 39, stands at {17, 0, 15} and ends at x 20, the edge of the room.
    for (int i = 0; i < 40; ++i)
      add(InteriorCategory::FloorA, i % 2 ? "203" : "204", {1 + i % 5 * 4, 0, 1 + i / 5 * 2}, {i % 2 ? 4 : 3, 2});
    for (int i = 0; i < 12; ++i) add(InteriorCategory::Ceiling, "702", {1 + i % 4 * 5, 5, 1 + i / 4 * 5}, {1, 1});
    for (int i = 0; i < 10; ++i) add(InteriorCategory::WallA, "501", {1 + i * 2, 3, 0}, {2, 1});
    for (int i = 0; i < 10; ++i) add(InteriorCategory::WallA, "501", {0, 3, 1 + i * 2}, {2, 1}, Direction::LeftDown);
    for (int i = 0; i < 12; ++i) add(InteriorCategory::Outdoors, "801", {1 + i, 0, 22}, {1, 1});
    view->Housing().Show(std::move(room));
    while (!view->IsInitialized()) {
      // Takes real time, since the 1/60 s given to RunFrame is only the step of the game's clock.
      const auto before = std::chrono::steady_clock::now();
      RunFrame(1 / 60.0f);
      longestFrame = std::max(longestFrame, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - before).count());
    }
    for (const char* name : {"asahi", "hotaru", "iwao", "nagisa", "shiori", "kaoru"}) {
      Object& feet = Object::Create(name, &view->Housing().Root(DetectorCategory::Floor));
      feet.layer = root->layer;
      feet.transform.scale = Vec3(1, 1, 1) * 0.00155f;
      // The increment comes first, so the residents stand at z 11 to 16, and the Add below uses
      // the same number for the id and the cell.
      feet.transform.position = FloorCell(10, 10 + ++people);
      if (const auto person = Instantiate(std::string("Character/") + name, &feet)) person->Get<Figure>()->Play("stand");
      view->Housing().DisplaySort.Add({.characterId = UserCharacterId(people), .SettingId = people}, feet, {{10, 0, 10 + people}});
    }
  }
  ~FullRoom() {
    // The frame after Destroy lets the removal finish before the next benchmark builds its room.
    // The library may call a benchmark function several times, each time with a new room.
    root->Destroy();
    RunFrame(0);
  }
  Ref<Object> root;
  Ref<VuvoView> view;
  int people = 0;
  double longestFrame = 0;  // milliseconds, while the room is built
};

static void AtRest(benchmark::State& state) {
  const FullRoom room;
  state.counters["longest frame of entering, ms"] = room.longestFrame;
  for (auto _ : state) RunFrame(1 / 60.0f);
}
BENCHMARK(AtRest)->Unit(benchmark::kMicrosecond);

static void WhileSomethingIsMoved(benchmark::State& state) {
  const FullRoom room;
  // Setting 1 is the first piece added above, a "204" that is 3 cells wide.
  const auto thing = room.view->Housing().Find({.interiorId = UserInteriorId(1), .SettingId = 1});
  const auto grid = room.view->Housing().CreateDetector(SubCategory::Floor);
  for (int frame = 0; auto _ : state) {
    // x runs from 1 to 17 and starts again, so the cell differs in every frame and the piece ends
    // at x 19 at most, within the 20 cells.
    grid->SetDefaultPosition({thing->ID(), {1 + frame++ % 17, 0, 5}}, thing);
    RunFrame(1 / 60.0f);
  }
}
BENCHMARK(WhileSomethingIsMoved)->Unit(benchmark::kMicrosecond);
