/*
 * Drives a camera controller with simulated fingers: one finger drags, two pinch, and then the
 * controller is disabled, enabled and unloaded. Every step starts from the camera and finger
 * positions the previous one left, so their order matters. Input takes effect only once Play has
 * run some frames.
 */
#include "ui/camera_controller.h"

#include "core/game_test.h"
#include "framework/events.h"

namespace Velnor {
namespace {

class ViewerCamera : public Camera3DControllerBase {
 public:
  LAYOUT_OF(Camera3DControllerBase, ViewerCamera);
};

TEST_F(GameTest, PerspectiveCameraKeepsTheTouchedPointUnderTheFingers) {
  Write("scenes/Home", "ViewerCamera world mainCamera=eye boxMax=3,3,-4 boxMin=-3,-3,-40\n  Camera eye isOrthographic=false at=0,0,-10\n"
                       "  PolygonArea ground points=\"-50,-50 50,-50 50,50 -50,50\"\n");
  Scenes::LoadOnly("Home");
  Play(0.1f);
  EXPECT_TRUE(Input::isMultiTouch);
  const auto eye = Scenes::Find("Home")->Find("eye")->Get<Camera>();
  // The ground lies at z 0, so the eye's distance to it is -z, for example 10 at the start.
  const auto below = [&](Vec2 finger) { return eye->View().ScreenToWorld({finger, -eye->object->LocalPosition().z}).XY(); };
  const auto expectNear = [](Vec2 a, Vec2 b) { EXPECT_LT((a - b).Length(), 0.02f); };

  Input::Press(0, {600, 300});
  Input::Move(0, {620, 300});
  Play(0.05f);
  const Vec2 held = below({620, 300});
  Input::Move(0, {700, 350});
  Play(0.05f);
  expectNear(below({700, 350}), held);

  Input::Press(1, {500, 350});
  Play(0.05f);
  const Vec2 middle = below({600, 350});
  Input::Move(0, {720, 350});
  Input::Move(1, {480, 350});
  Play(0.05f);
  // The fingers were 200 apart (500 to 700) and are now 240 apart, a factor of 1.2, so the
  // distance of 10 shrinks to 10 / 1.2.
  EXPECT_NEAR(eye->object->LocalPosition().z, -10 / 1.2f, 0.01f) << "spreading the fingers zooms in";
  expectNear(below({600, 350}), middle);
  Input::Move(0, {1300, 350});
  Input::Move(1, {30, 350});
  Play(0.05f);
  // Spreading from 240 to 1270 would bring the eye to about -1.6, but boxMax stops it at -4.
  EXPECT_EQ(eye->object->LocalPosition().z, -4);
  Events::Execute<ICameraEnableHandler>([](auto& camera) { camera.Disable(); });
  Input::Move(0, {800, 350});
  Play(0.05f);
  EXPECT_EQ(eye->object->LocalPosition().z, -4) << "doesn't move while disabled";
  EXPECT_FALSE(Input::isMultiTouch) << "multi-touch is off while disabled";
  Input::Release(0);
  Input::Release(1);
  Events::Execute<ICameraEnableHandler>([](auto& camera) { camera.Enable(); });
  EXPECT_TRUE(Input::isMultiTouch);
  Scenes::Unload(Scenes::Find("Home")).Forget();
  Play(0.05f);
  EXPECT_FALSE(Input::isMultiTouch) << "multi-touch is off after the scene is unloaded";
}

}  // namespace
}  // namespace Velnor
