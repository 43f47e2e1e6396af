/*
 * Plays clips on a figure made of bones and checks where the bones end up and when the end of a
 * clip is reported. The fixture writes the layout and an idle clip as files, creates the figure
 * from them and counts the OnFinish() events in `ends`. Each test writes its own clips, starts one
 * with Play() and moves time forward with Advance(), so no frames have to run.
 */
#include "engine/draw/figure.h"

#include "engine/scene/layout_files.h"

using namespace Engine;

namespace {

// Figure that consists only of bones, without images.
struct FigureTest : LayoutFilesTest {
  FigureTest() {
    Write("resources/person", R"(Figure root speed=0
  Object body at=0,607
    Object pelvis at=0,0
      Object upper_leg_far at=28,0
        Object lower_leg_far at=0,-275
      Object upper_leg_near at=-26,0
        Object lower_leg_near at=0,-275
      Object torso at=0,44
    Object foot_far at=144,-607
    Object foot_near at=90,-607
)");
    Clip("figure/idle", "loop\nlength 1\nrotation torso 0:0");
    figure = Instantiate("person", &Scenes::Persistent())->Get<Figure>();
    figure->OnFinish().Subscribe([this] { ++ends; }).AddTo(*figure);
  }
  void Clip(const std::string& name, const std::string& text) {
    // The name can contain a folder, as in "figure/idle", which is created first.
    const auto path = std::filesystem::path(folder + "/clips/" + name + ".clip");
    std::filesystem::create_directories(path.parent_path());
    // The temporary stream is closed at the end of the statement, so the file is complete before a
    // clip is played.
    std::ofstream(path) << text << "\n";
  }
  // World position of a point in the bone's local coordinates.
  Vec2 At(const std::string& bone, Vec2 point = {}) { return figure->Bone(bone)->ToWorld().Point(point).XY(); }

  Ref<Figure> figure;
  int ends = 0;
};

// The expected position is the foot's place in the layout plus its offset. The far foot is at
// (144, -607) below a body at (0, 607), so an offset of (80, 0) gives (224, 0).
TEST_F(FigureTest, LegsReachTheFeetThatTheClipMoves) {
  const struct {
    const char* keys;
    Vec2 foot;
  } cases[] = {
      {"offset foot_far 0:0,0", {144, 0}},
      {"offset foot_far 0:80,0\noffset pelvis 0:-20,-120", {224, 0}},             // crouching: the foot stays on the ground
      {"offset foot_near 0:100,300\nrotation foot_near 0:40", {190, 300}},        // a kick
  };
  for (int i = 0; auto& [keys, foot] : cases) {
    // The side is taken from the keys: a clip that names a "near" bone tests that leg, and the
    // others test the far one.
    const std::string name = "case_" + std::to_string(i++), side = std::string(keys).find("near") == std::string::npos ? "far" : "near";
    Clip("figure/" + name, "length 1\n" + std::string(keys));
    figure->Play(name);
    figure->Advance(0.5f);
    // The ankle is a fixed point of the foot, and the shin's end a fixed point of the lower leg.
    // If both are at the same place, the leg has been bent to reach the foot.
    const Vec2 sole = At("foot_" + side), ankle = At("foot_" + side, {-116, 64}), shin = At("lower_leg_" + side, {0, -268});
    EXPECT_NEAR((sole - foot).Length(), 0, 1.1f) << keys;  // a leg is never completely straight
    EXPECT_NEAR((ankle - shin).Length(), 0, 0.1f) << keys;
  }
}

TEST_F(FigureTest, EndsEveryClipOnce) {
  Clip("figure/fist_1", "length 0.3\nrotation torso 0:10 0.3:20");
  figure->Play("fist_1");
  figure->Advance(0.2f);
  EXPECT_EQ(ends, 0);
  // The time passes 0.3 here, which ends the clip. The next call must neither report the end again
  // nor move the time beyond the length.
  figure->Advance(0.2f);
  figure->Advance(0.2f);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(figure->Time(), figure->Length());

  figure->Play("idle");
  // Two full rounds of one second and a half.
  figure->Advance(2.5f);
  EXPECT_EQ(ends, 1) << "a loop doesn't send OnFinish()";
  EXPECT_NEAR(figure->Time(), 0.5f, 1e-4f);
  figure->Play("idle");
  EXPECT_NEAR(figure->Time(), 0.5f, 1e-4f) << "a loop that is already playing continues";

  figure->Play("nobody_has_drawn_it");
  EXPECT_EQ(ends, 1);
  // Play() itself reports nothing; the end comes with the next Advance(), even if that adds no
  // time.
  figure->Advance(0);
  EXPECT_EQ(ends, 2) << "a missing clip finishes immediately";
}

TEST_F(FigureTest, EventHandlerCanPlayAnotherClip) {
  struct Receiver : Component, IClipEvents {
    // Called from within Advance(), so the clip is replaced while it is still being processed.
    void OnClipEvent(const std::string&, int) override { object->Get<Figure>()->Play("damage_upper"); }
  };
  Clip("figure/fist_1", "length 0.1\nevent strike 0");
  Clip("figure/damage_upper", "length 0.3\nrotation torso 0:33");
  figure->object->Add<Receiver>();
  figure->Play("fist_1");
  // The step of 0.2 covers both the event at 0 and the end at 0.1, but the handler has replaced
  // the clip before its end could be reported.
  figure->Advance(0.2f);
  EXPECT_EQ(figure->Playing(), "damage_upper");
  EXPECT_EQ(ends, 0) << "an interrupted clip doesn't send OnFinish()";
  EXPECT_EQ(figure->Bone("torso")->transform.rotation.z, 33) << "hit reactions start without a blend";
}

}  // namespace
