/*
 * Turns an object with a camera in the late frame step; without a camera it keeps its rotation.
 */
#include "ui/billboard_base.h"

namespace Velnor {

void BillboardBase::OnLateFrame() {
  if (!drawCamera) return;
  const Vec3& camera = drawCamera->object->transform.rotation;
  Vec3& rotation = object->transform.rotation;
  const int axes = static_cast<int>(mode);
  // The mode is a bit mask: 5 would copy x and z and leave y alone.
  if (axes & static_cast<int>(UpdateMode::UpdateRotationX)) rotation.x = camera.x;
  if (axes & static_cast<int>(UpdateMode::UpdateRotationY)) rotation.y = camera.y;
  if (axes & static_cast<int>(UpdateMode::UpdateRotationZ)) rotation.z = camera.z;
}

}  // namespace Velnor
