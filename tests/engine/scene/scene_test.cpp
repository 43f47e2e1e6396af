/*
 * Writes small layout files to a temporary folder, instantiates or loads them, and checks the
 * objects that result. The components log their creation and start, so a test can compare the
 * order of events as one line of text. Loading needs frames and worker jobs, which RunFrames()
 * supplies, while Instantiate() returns its object directly. Positions are measured from the
 * centre of the parent, with y pointing up, whereas `box` counts from its upper left corner.
 */
#include "engine/core/clock.h"
#include "engine/scene/layout.h"
#include "engine/scene/layout_files.h"

using namespace Engine;

NAMED_ENUM(Mood, Calm, Angry)

struct Sign : Component {
  std::string caption;
  float height = 0;
  Mood mood = Mood::Calm;
  Color color;
  LAYOUT(Sign, caption, height, mood, color);
};
struct Street : Component {
  Ref<Sign> first;
  std::vector<Ref<Sign>> signs;
  LAYOUT(Street, first, signs);
  void OnCreate() override { LogEvent("create:" + object->name); }
  // Uses `first` without a check, so a layout whose Street gets started must set it. With a first
  // sign captioned "a" and two signs, the event is "start:a2".
  void OnStart() override { LogEvent("start:" + first->caption + std::to_string(signs.size())); }
};
struct LongStreet : Street {
  int lamps = 0;
  LAYOUT_OF(Street, LongStreet, lamps);
};

class Scene : public LayoutFilesTest {
 protected:
  // The piece has two parameters, used as $text and $tone. Objects nested under a NeonSign in a
  // layout end up in its `content` object.
  Scene() {
    Write("pieces/signs",
          "Piece NeonSign text=\"\" tone=#FF4B3E\n  Object size=80,200\n    Sign lamp caption=$text color=$tone\n    Object content\n");
  }
  // Returns the error of a layout, beginning with its line number. The name is new for each call,
  // so no text replaces the file of an earlier one. From ".../broken1.layout:1: at: ..." it cuts
  // everything through the name and the 8 characters of ".layout:". If the name isn't found, the
  // events are returned whole, and min() keeps substr() within the text.
  std::string ErrorOf(const std::string& text) {
    static int number = 0;
    const std::string name = "broken" + std::to_string(++number);
    Write("resources/" + name, text);
    TakeEvents();
    try {
      Instantiate(name, nullptr);
    } catch (const ContentError& failure) {
      LogEvent(failure.what());
    }
    const std::string told = TakeEvents();
    return told.substr(std::min(told.size(), told.find(name) == std::string::npos ? 0 : told.find(name) + name.size() + 8));
  }
};

TEST_F(Scene, LoadedSceneIsCreatedAndStartedBeforeTheLoadCompletes) {
  // `road` refers to signs that come later in the file, one of them inside a piece by its path, so
  // references can't depend on the order of lines.
  Write("scenes/Town", "Street road first=lamp signs=lamp,tea/lamp\n  Sign lamp caption=a height=2.5 mood=Angry color=#FF000080\n"
                       "  NeonSign tea text=茶\n    Object below\n"
                       "LongStreet lane first=\"tea/lamp\" lamps=3 active=false\n");
  const auto load = Scenes::Load("Town");
  load->allowsActivation = false;
  [](std::shared_ptr<SceneLoad> load) -> Task<> { LogEvent(co_await load->done.First() ? "loaded" : "failed"); }(load).Forget();
  RunFrames(3);
  // The load stops at 0.9 while activation is held back, and no component has been created or
  // started by then.
  EXPECT_EQ(load->progress, 0.9f);
  EXPECT_EQ(TakeEvents(), "");
  load->allowsActivation = true;
  Run(0);
  EXPECT_EQ(TakeEvents(), "create:road start:a2 loaded");
  load->root->Find("lane")->SetActive(true);
  Run(0);
  // The inactive street was left out of the first events. Its first sign takes its caption from
  // the piece's text, and it has no `signs`, hence the 0.
  EXPECT_EQ(TakeEvents(), "create:lane start:茶0");
  const auto lamp = load->root->Find("lamp")->Get<Sign>();
  EXPECT_EQ(lamp->mood, Mood::Angry);
  EXPECT_EQ(lamp->color, (Color{1, 0, 0, 128 / 255.0f}));
  EXPECT_EQ(load->root->Find("below")->Parent()->name, "content");
  EXPECT_EQ(Scenes::FindComponent<LongStreet>()->lamps, 3);
}

TEST_F(Scene, CopyHasOriginalValuesAndRefersToItsOwnObjects) {
  Write("resources/Shop",
        "Object shop\n  Sign outside caption=outside\n  Street road first=lamp signs=outside,lamp\n    Sign lamp caption=inside\n");
  const auto shop = Instantiate("Shop", &root);
  const auto road = shop->Find("road")->Get<Street>();
  // The copy must not take over this change: it gets "inside", the value from the layout.
  road->first->caption = "changed";
  Object& copy = Copy(*shop->Find("road"));
  const auto second = copy.Get<Street>();
  EXPECT_EQ(copy.Index(), 2);
  EXPECT_EQ(second->first->caption, "inside");
  // `outside` isn't part of the copied object, so both streets share it. `lamp` is below `road`
  // and is copied with it.
  EXPECT_EQ(second->signs[0].Get(), road->signs[0].Get());
  EXPECT_NE(second->signs[1].Get(), road->signs[1].Get());
  EXPECT_EQ(TakeEvents(), "create:road create:road");
}

TEST_F(Scene, PlacesObjectsByAnchors) {
  // The parent reaches from -400 to 400 and from -300 to 300. In the first case, x = -400 + 24 =
  // -376 and y = 300 - 18 = 282. Margins are left, top, right, bottom: 10,20,30,40 leaves 800 - 40
  // = 760 by 600 - 60 = 540, with its centre at -10,10.
  const struct { const char* fields; Vec2 size; Vec3 place; } cases[] = {
      {"anchor=TopLeft at=24,-18 size=100,50", {100, 50}, {-376, 282}},  // position of its upper left corner
      {"anchor=Fill margin=10,20,30,40", {760, 540}, {-10, 10}},
      {"anchor=FillBottom size=-20,60 at=0,5", {780, 60}, {0, -295}},
      {"anchor=TopRight box=700,50,80,40", {80, 40}, {380, 250}},  // position of its upper right corner
      {"anchor=Fill box=10,20,760,540", {760, 540}, {-10, 10}},
      {"anchor=TopLeft box=10,20,100,50 pivot=0.5,0.5", {100, 50}, {-340, 255}},
      {"anchor=Right pivot=0.5,0.5 at=-50,0 size=20,20", {20, 20}, {350, 0}},
  };
  for (auto& [fields, size, place] : cases) {
    Write("resources/" + std::string(fields), std::string("Object around size=800,600\n  Object it ") + fields);
    const auto it = Instantiate(fields, &root)->Find("it");
    EXPECT_EQ(it->Size(), size) << fields;
    EXPECT_EQ(it->WorldPosition(), place) << fields;
  }
}

TEST_F(Scene, ObjectsWithoutAnAnchorAreAnchoredToTheNearestSide) {
  // A box keeps its distance to the nearer side: 24 from the left gives x = -500 + 24 + 50 = -426
  // in the wider parent. A centred box stays in the centre, and one that spans the whole width
  // grows from 800 to 1000.
  const struct { const char* box; Vec3 place; Vec2 size; } cases[] = {  // after the parent has become 200 wider and 300 higher
      {"24,24,100,50", {-426, 401}, {100, 50}},
      {"676,526,100,50", {426, -401}, {100, 50}},
      {"350,275,100,50", {0, 0}, {100, 50}},
      {"0,550,800,50", {0, -425}, {1000, 50}},
  };
  for (auto& [box, place, size] : cases) {
    Write(std::string("resources/") + box, std::string("Object around size=800,600\n  Image it box=") + box);
    const auto around = Instantiate(box, &root);
    around->SetSize({1000, 900});
    EXPECT_EQ(around->Find("it")->WorldPosition(), place) << box;
    EXPECT_EQ(around->Find("it")->Size(), size) << box;
  }
  Write("resources/filling", "Object around\n  Image it box=1234,0,100,50");  // `around` has no size: it fills its parent
  root.SetSize({1620, 750});
  // 760 is 1620 / 2 - 50, so the box touches the right side. It is therefore read against a width
  // of 1234 + 100 = 1334, not against the current 1620.
  EXPECT_EQ(Instantiate("filling", &root)->Find("it")->WorldPosition(), Vec3(760, 350));
}

TEST_F(Scene, ReportsFileAndLineOfLayoutErrors) {
  // A reference fails if the named object lacks the component, and also if two objects have that
  // name. The error has the line of the reference, not of the object.
  const struct { const char *text, *error; } cases[] = {
      {"Sign a height=big", "1: Sign a: height: \"big\" does not fit"},
      {"Object\n  Sign a colour=red", "2: Sign a: there is no field \"colour\""},
      {"Street a first=b\n  Object b", "1: Street a: first: \"b\" does not fit"},
      {"Street a first=b\n  Sign b\n  Sign b", "1: Street a: first: \"b\" does not fit"},
      {"Lantern a", "1: there is no component or piece called Lantern"},
      {"Object a anchor=Middle", "1: anchor: \"Middle\" does not fit"},
      {"Object a size=1", "1: size: \"1\" does not fit"},
      {"Object a at=nan,0", "1: at: \"nan,0\" does not fit"},
  };
  for (auto& [text, error] : cases) EXPECT_EQ(ErrorOf(text), error);
  // Unlike a broken file, a missing one doesn't throw: the result is empty, and the second attempt
  // logs nothing more.
  EXPECT_FALSE(Instantiate("Nothing", nullptr));
  EXPECT_FALSE(Instantiate("Nothing", nullptr));
  EXPECT_EQ(TakeEvents(), "[" + folder + "/resources/Nothing.layout: there is no such file]") << "logged once";
}

TEST_F(Scene, RecursivePieceIsAnError) {
  // This replaces the file that the fixture wrote, so NeonSign doesn't exist here.
  Write("pieces/signs", "Piece Mirror\n  Object\n    Mirror\n");
  Write("resources/Any", "Mirror");
  EXPECT_THROW(Instantiate("Any", nullptr), ContentError);
}

TEST_F(Scene, ProgramMayEndWhileScenesAreLoading) {
  Write("scenes/Town", "Object square\n");
  const auto waiting = Scenes::Load("Town");
  waiting->allowsActivation = false;
  RunFrames(2);
  // No frame runs after this call, so End() meets one load that is held before activation and one
  // that has only just begun.
  const auto reading = Scenes::Load("Town");
  for (auto& load : {waiting, reading}) {
    [](std::shared_ptr<SceneLoad> load) -> Task<> {
      // Lives in the coroutine, so "-load" appears when the coroutine lets go of its variables.
      // Two of them show that End() left neither coroutine waiting.
      Held held{"load"};
      co_await load->done.First();
    }(load).Forget();
  }
  Scenes::End();
  EXPECT_FALSE(waiting->root || reading->root);
  EXPECT_EQ(TakeEvents(), "-load -load");
}
