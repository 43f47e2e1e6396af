/*
 * Runs a billboard's late-frame update by hand, one mode after another, and checks that it copies
 * from its camera only the rotation axes the mode names.
 */
#include "ui/billboard_base.h"

#include <gtest/gtest.h>

using namespace Velnor;

TEST(BillboardBase, FollowsTheCameraAboutTheAxesOfItsMode) {
  using Mode = BillboardBase::UpdateMode;
  const struct { Mode mode; Vec3 degrees; } cases[] = {
      {Mode::None, {1, 2, 3}}, {Mode::UpdateRotationX, {10, 2, 3}}, {Mode::UpdateRotationZ, {1, 2, 30}},
      {Mode::UpdateRotationXYZ, {10, 20, 30}}};
  Object& root = Object::CreateRoot("root");
  Object& camera = Object::Create("camera", &root);
  camera.transform.rotation = {10, 20, 30};
  auto& board = Object::Create("board", &root).Add<BillboardBase>();
  board.OnLateFrame();  // without a camera: no effect
  board.drawCamera = &camera.Add<Camera>();
  for (auto& [mode, degrees] : cases) {
    // Starting over from 1, 2, 3 shows which axes the mode left alone, and keeps one case's result
    // out of the next.
    board.object->transform.rotation = {1, 2, 3};
    board.SetMode(mode);
    board.OnLateFrame();
    EXPECT_EQ(board.object->transform.rotation, degrees) << NameOf(mode);
  }
  root.Destroy();
  Destroyable::DestroyMarked();
}
