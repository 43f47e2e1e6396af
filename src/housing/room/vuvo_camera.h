#pragma once
#include "ui/camera_controller.h"

namespace Velnor::Vuvo2 {

// Camera of a room. Its limits depend on the room's size, one of AppConst::VuvoExtendedSizes.
class VuvoCamera : public Camera2DControllerBase {
 public:
  void Initialize(int size, Stream<bool> onCameraDisable);  // onCameraDisable sends true: the player can't move the camera
  void ChangeSize(int size);                                // also resets position and zoom
  Ref<Camera> VuvoSceneCamera() const { return mainCamera; }

  Vec2 RectMax() const override;
  Vec2 RectMin() const override;
  float ZoomMin() const override { return 1.8f; }
  float ZoomMax() const override;
  void OnFrame() override;
  LAYOUT_OF(Camera2DControllerBase, VuvoCamera);

 private:
  int size = 1;
  float narrowness = 1;  // of the screen, when the camera was last placed
};

}  // namespace Velnor::Vuvo2
