#include "ui/rotate.h"

#include "engine/core/clock.h"

namespace Velnor {

void Rotate::OnFrame() { object->transform.rotation.y += FrameTime() * degreesPerSecond; }

}  // namespace Velnor
