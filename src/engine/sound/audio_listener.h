#pragma once
#include "engine/scene/layout.h"

namespace Engine {

// Marks the object at which the game is heard. One in the loaded scenes is enabled.
class AudioListener : public Component {
 public:
  LAYOUT(AudioListener);
};

}  // namespace Engine
