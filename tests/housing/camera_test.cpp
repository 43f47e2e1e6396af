/*
 * Plays touches on a small room and checks how the camera follows them. The measure is the point
 * of the world below a touch: while a finger drags, the same point has to stay under it, and with
 * two fingers the one in the middle between them. Each step needs a frame after the input, because
 * the camera reacts only when time passes.
 */
#include "core/game_test.h"
#include "housing/room/vuvo_camera.h"

namespace Velnor::Vuvo2 {
namespace {

// Touches on the floor of a small room.
class HouseCamera : public GameTest {
 protected:
  HouseCamera() {
    Write("scenes/Home", "VuvoCamera world mainCamera=eye\n  Camera eye\n  PolygonArea floor points=\"-50,-50 50,-50 50,50 -50,50\"\n");
    Scenes::LoadOnly("Home");
    Play(0.1f);
    camera = Scenes::Find("Home")->Find("world")->Get<VuvoCamera>();
    camera->ChangeSize(1);
    Input::Scroll({600, 300}, 5);  // zooms in, so that the camera can move
    Play(1);
  }
  static Vec2 Below(Vec2 touch) { return camera->mainCamera->View().ScreenToWorld({touch, 100}).XY(); }
  static void ExpectNear(Vec2 a, Vec2 b, const char* what) { EXPECT_LT((a - b).Length(), 0.02f) << what; }
  // Static, so that the static helpers and the lambda without captures can use it; each test's
  // constructor assigns it anew. The Ref lives on the heap and is never deleted, so no destructor
  // runs for it at exit.
  static inline Ref<VuvoCamera>& camera = *new Ref<VuvoCamera>;
};

TEST_F(HouseCamera, FollowsTheTouches) {
  const float near = camera->mainCamera->orthographicSize;
  EXPECT_LT(near, 3);
  Input::Press(0, {600, 300});
  Input::Move(0, {620, 300});
  Play(0.02f);
  // Taken after the first small move, so the test makes no claim about how the view reacts to the
  // start of a drag.
  const Vec2 held = Below({620, 300});
  Input::Move(0, {700, 350});
  Play(0.02f);
  ExpectNear(Below({700, 350}), held, "one touch");
  Input::Move(0, {1300, 350});
  Play(0.02f);
  EXPECT_FLOAT_EQ(camera->mainCamera->object->LocalPosition().x, camera->RectMin().x) << "stops at the edge of the room";
  // The way that the finger went beyond the edge must not count: back at the same place, it holds
  // the same point as before.
  Input::Move(0, {700, 350});
  Play(0.02f);
  ExpectNear(Below({700, 350}), held, "back from the edge");

  // The fingers are now 200 apart with their middle at 600. Moving them to 720 and 480 makes it
  // 240 and keeps the middle, so the visible size shrinks by 240 / 200 = 1.2.
  Input::Press(1, {500, 350});
  Play(0.02f);
  const Vec2 middle = Below({600, 350});
  Input::Move(0, {720, 350});
  Input::Move(1, {480, 350});
  Play(0.02f);
  EXPECT_NEAR(camera->mainCamera->orthographicSize, near / 1.2f, 0.01f);
  ExpectNear(Below({600, 350}), middle, "two touches");
  EXPECT_TRUE(camera->HasPinched());
  Input::Release(1);
  Input::Release(0);
  Play(1);
  EXPECT_FALSE(camera->HasPinched());
}

TEST_F(HouseCamera, KeepsMovingAfterASwipeUntilTheNextTouch) {
  const auto place = [] { return camera->mainCamera->object->LocalPosition().x; };
  Input::Press(0, {600, 300});
  // The finger moves left by 20 in each frame, so the camera moves right and its x grows.
  for (int i = 1; i <= 5; ++i) {
    Input::Move(0, {600.0f - 20 * i, 300});
    Play(0.017f);
  }
  Input::Release(0);
  const float left = place();
  Play(0.1f);
  EXPECT_GT(place(), left);
  Input::Press(0, {600, 300});
  Play(0.02f);
  const float caught = place();
  Play(0.3f);
  // Compared exactly, as a held touch has to stop the movement completely and not just slow it
  // down.
  EXPECT_EQ(place(), caught);
  Input::Release(0);
  Play(0.1f);
}

}  // namespace
}  // namespace Velnor::Vuvo2
