/*
 * Scales the turn by the frame time, so its speed doesn't depend on the frame rate.
 */
#include "ui/rotate.h"

#include "engine/core/clock.h"

namespace Velnor {

void Rotate::OnFrame() { object->transform.rotation.y += DeltaTime() * degreesPerSecond; }

}  // namespace Velnor
