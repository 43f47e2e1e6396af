#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor::Battle {

// Smears what the camera of its object draws, away from the middle, and brightens it. While it is on, the camera draws into a texture,
// which another one shows right after.
class PostEffectRadiationBlur final : public VorbexBase {
 public:
  void Play(float strength, float zoom, float flash, float seconds);  // from nothing up to there; then it is off
  void OnFrame() override;
  void OnDisable() override { SetActive(false); }
  LAYOUT_OF(VorbexBase, PostEffectRadiationBlur);

 private:
  static constexpr float plainFlash = 0.5f;  // as bright as it is drawn
  void SetActive(bool value);

  Ref<Object> screen;
  Ref<Image> picture;
  std::shared_ptr<Texture> texture;
  float strength = 0, zoom = 1, flash = plainFlash, time = 0, duration = 0;
};

}  // namespace Velnor::Battle
