#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor::Battle {

// How far each value goes, and in how many seconds.
struct DeadBlurSetting {
  float blurStrength = 0, blurTime = 0, zoomEndValue = 1, zoomTime = 0, flashEndValue = 0.5f, flashTime = 0;
};
bool FromText(const std::string& text, DeadBlurSetting& setting);  // "0.12,0.25,1.02,0.25,0.56,0.25"

// How the picture flares up when an enemy dies, and when the boss does.
class BattleCameraSetting final : public VorbexBase {
 public:
  DeadBlurSetting deadBlur, deadBlurBoss;
  LAYOUT_OF(VorbexBase, BattleCameraSetting, deadBlur, deadBlurBoss);
};

// Smears what the camera of its object draws, away from the middle, and brightens it. While it is on, the camera draws into a texture,
// which another one shows right after.
class PostEffectRadiationBlur final : public VorbexBase {
 public:
  void Play(const DeadBlurSetting& setting);  // from nothing up to there; then it is off
  void OnFrame() override;
  void OnDisable() override { SetActive(false); }
  LAYOUT_OF(VorbexBase, PostEffectRadiationBlur);

 private:
  void SetActive(bool value);

  Ref<Object> screen;
  Ref<Image> picture;
  std::shared_ptr<Texture> texture;
  DeadBlurSetting goal;
  float time = 0;
};

}  // namespace Velnor::Battle
