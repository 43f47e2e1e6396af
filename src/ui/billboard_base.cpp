#include "ui/billboard_base.h"

namespace Velnor {

void BillboardBase::OnLateFrame() {
  if (!drawCamera) return;
  const Vec3& camera = drawCamera->object->transform.rotation;
  Vec3& own = object->transform.rotation;
  const int axes = static_cast<int>(mode);
  if (axes & static_cast<int>(UpdateMode::UpdateRotationX)) own.x = camera.x;
  if (axes & static_cast<int>(UpdateMode::UpdateRotationY)) own.y = camera.y;
  if (axes & static_cast<int>(UpdateMode::UpdateRotationZ)) own.z = camera.z;
}

}  // namespace Velnor
