#pragma once
#include "engine/core/clock.h"
#include "engine/motion/tween.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/click_sound.h"

namespace Velnor {

using namespace Engine;

// The push button of every screen. After a click it rests for a moment, and so do all others, so that two quick taps never start two
// things. Greyed out it still clicks: its screen says why nothing happens.
class VelnorButton : public Button {
 public:
  float tapInterval = 0.3f;
  bool multiTapEnable = false;
  bool isScaleAnimation = true;
  float scaleRate = 0.1f, scaleTime = 0.1f;
  Ref<Label> label;
  std::shared_ptr<const Sprite> pressedSprite;  // shown while it is pressed; what stands on it sinks with its face
  Ref<Object> face;
  std::shared_ptr<const Sprite> grayoutSprite, grayoutPressedSprite;  // while it is grey; else its own shape darkens
  Ref<Object> glow;  // goes out while it is grey
  LAYOUT_OF(Button, VelnorButton, tapInterval, multiTapEnable, isScaleAnimation, scaleRate, scaleTime, label, pressedSprite, face,
            grayoutSprite, grayoutPressedSprite, glow);

  VelnorButton() { tints = false; }
  void SetText(const std::string& text) { label->text = text; }
  Ref<SelectableClickSound> ClickSound() const { return object->Get<SelectableClickSound>(); }
  bool IsGrayout() const { return isGrayout; }
  void SetGrayout(bool value);

  static void SetMultiTapActive(bool value) { Input::isMultiTouch = value; }
  static void OnChangeScene() { restsUntil = 0; }
  static bool IsClickedCurrentFrame() { return unscaledClock.Now() < restsUntil; }  // some button has clicked a moment ago

  void OnStart() override;
  void OnFrame() override;
  void OnPointerClick(const Pointer& pointer) override;

 protected:
  void Show(bool pressed) override;

 private:
  void Click();
  void ScaleTo(Vec3 scale, Ease ease);
  void ShowSprite();

  static inline double restsUntil = 0;  // a time, not a flag: the button that would clear it may be gone by then
  float tapIntervalTime = 0;
  Vec3 naturalScale{1, 1, 1}, animationScale{1, 1, 1};
  std::shared_ptr<const Sprite> naturalSprite;
  std::optional<float> faceHeight;
  Tween pressTweener, clickSequence, faceTweener;
  bool isGrayout = false;
};

// Its sibling that is on or off.
class VelnorRadioButton : public Toggle {
 public:
  float tapInterval = 0.3f;
  bool multiTapEnable = false;
  Ref<Label> label;
  LAYOUT_OF(Toggle, VelnorRadioButton, tapInterval, multiTapEnable, label);

  Stream<bool> OnClick() const { return click; }  // whether it is on after the click
  static void OnChangeScene() { clickedAt = -1; }
  static bool IsClickedCurrentFrame() { return unscaledClock.Now() == clickedAt; }

  void OnStart() override;
  void OnPointerClick(const Pointer& pointer) override;

 private:
  Task<> Rest();
  static inline double clickedAt = -1;
  Subject<bool> click{this};
};

}  // namespace Velnor
