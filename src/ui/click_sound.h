#pragma once
#include "common/velnor.h"
#include "engine/input/input.h"
#include "media/sound_define.h"

namespace Velnor {

// Plays a sound when its object is tapped: a grayed-out button the error sound, others `seType` or `bgmType`. If both are None, the screen
// plays its own.
class SelectableClickSound : public Component, public IPointerClick {
 public:
  SEType seType = SEType::SeOk;
  BGMType bgmType = BGMType::None;  // only used if seType is None
  LAYOUT(SelectableClickSound, seType, bgmType);
  void OnPointerClick(const Pointer&) override;
  bool HandlesClickFirst() const override { return true; }
};

}  // namespace Velnor
