#pragma once
#include "common/velnor.h"
#include "engine/draw/camera.h"

namespace Velnor {

NAMED_ENUM(BillboardUpdateMode, None = 0, UpdateRotationX = 1, UpdateRotationY = 2, UpdateRotationZ = 4, UpdateRotationXYZ = 7)

// Turns its object as the camera is turned, about the axes of its mode.
class BillboardBase : public VorbexBase {
 public:
  using UpdateMode = BillboardUpdateMode;
  Ref<Camera> drawCamera;

  void SetMode(UpdateMode next) { mode = next; }
  void OnLateFrame() override;
  LAYOUT_OF(VorbexBase, BillboardBase, drawCamera, mode);

 private:
  UpdateMode mode = UpdateMode::None;
};

}  // namespace Velnor
