#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor::Battle {

// Final value of each part of the effect, and the seconds until it is reached.
struct DeadBlurSetting {
  float blurStrength = 0, blurTime = 0, zoomEndValue = 1, zoomTime = 0, flashEndValue = 0.5f, flashTime = 0;
};
bool FromText(const std::string& text, DeadBlurSetting& setting);  // all fields in this order: "0.12,0.25,1.02,0.25,0.56,0.25"

// Settings of the blur for the death of an enemy and of the boss.
class BattleCameraSetting final : public VorbexBase {
 public:
  DeadBlurSetting deadBlur, deadBlurBoss;
  LAYOUT_OF(VorbexBase, BattleCameraSetting, deadBlur, deadBlurBoss);
};

// Radial blur and flash for the camera of its object. That camera then renders to a texture, which a second one draws with the effect.
class PostEffectRadiationBlur final : public VorbexBase {
 public:
  void Play(const DeadBlurSetting& setting);  // animates the effect up to `setting`, then turns it off
  void OnFrame() override;
  void OnDisable() override { SetActive(false); }
  LAYOUT_OF(VorbexBase, PostEffectRadiationBlur);

 private:
  void SetActive(bool value);

  Ref<Object> screen;
  Ref<Image> image;
  std::shared_ptr<Texture> texture;
  DeadBlurSetting goal;
  float time = 0;
};

}  // namespace Velnor::Battle
