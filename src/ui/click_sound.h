#pragma once
#include "common/velnor.h"
#include "engine/input/input.h"
#include "media/sound_define.h"

namespace Velnor {

// Gives whatever can be tapped its sound. A grey button refuses, and is heard to; with neither effect nor music the screen sounds itself.
class SelectableClickSound : public Component, public IPointerClick {
 public:
  SEType seType = SEType::SeOk;
  BGMType bgmType = BGMType::None;  // when it has no effect
  LAYOUT(SelectableClickSound, seType, bgmType);
  void OnPointerClick(const Pointer&) override;
  bool HearsFirst() const override { return true; }
};

}  // namespace Velnor
