#pragma once
#include "engine/scene/layout.h"

namespace Engine {

// From where the game is heard. Of those in the loaded scenes one is enabled.
class AudioListener : public Component {
 public:
  LAYOUT(AudioListener);
};

}  // namespace Engine
