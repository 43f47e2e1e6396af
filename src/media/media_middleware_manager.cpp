/*
 * Starts sound output when the singleton is created: into frames if isDriven is set, otherwise to
 * the device.
 */
#include "media/media_middleware_manager.h"

#include "engine/core/clock.h"
#include "engine/sound/sound.h"

namespace Velnor {

void MediaMiddlewareManager::OnCreate() {
  Singleton::OnCreate();
  Sound::Start(isDriven ? Sound::Output::Frames : Sound::Output::Device);
  isInitialized = true;
}

}  // namespace Velnor
