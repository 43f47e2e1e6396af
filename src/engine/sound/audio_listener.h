#pragma once
#include "engine/scene/layout.h"

namespace Engine {

// Marks a scene's listening point. The mixer ignores it, since sounds have no position; the framework keeps one enabled.
class AudioListener : public Component {
 public:
  LAYOUT(AudioListener);
};

}  // namespace Engine
