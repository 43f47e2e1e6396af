#pragma once
#include "common/velnor.h"
#include "engine/draw/camera.h"

namespace Velnor {

NAMED_ENUM(BillboardUpdateMode, None = 0, UpdateRotationX = 1, UpdateRotationY = 2, UpdateRotationZ = 4, UpdateRotationXYZ = 7)

// Copies the rotation of a camera to its object, for the axes that `mode` selects.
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
