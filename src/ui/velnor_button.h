#pragma once
#include "engine/core/clock.h"
#include "engine/motion/tween.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/click_sound.h"

namespace Velnor {

using namespace Engine;

// Standard push button. After a click, no push button reacts for `tapInterval` seconds, so that two quick taps never start two actions. A
// grayed-out button still emits clicks, so that its screen can explain why it is unavailable.
//
// While pressed, it grows, or shows `pressedSprite`, or moves its `face`. A button with none of these, such as a card, darkens with all of
// its content.
class VelnorButton : public Button {
 public:
  float tapInterval = 0.3f;
  bool multiTapEnable = false;
  bool isScaleAnimation = true;
  float scaleRate = 0.1f, scaleTime = 0.1f;
  Ref<Label> label;
  std::shared_ptr<const Sprite> pressedSprite;  // shown while pressed
  Ref<Object> face;  // content that moves down while pressed; optional
  std::shared_ptr<const Sprite> grayoutSprite, grayoutPressedSprite;  // shown while grayed out; null: the button is darkened
  Ref<Object> glow;  // optional; hidden while grayed out
  LAYOUT_OF(Button, VelnorButton, tapInterval, multiTapEnable, isScaleAnimation, scaleRate, scaleTime, label, pressedSprite, face,
            grayoutSprite, grayoutPressedSprite, glow);

  VelnorButton() { tints = false; }
  void SetText(const std::string& text) { label->text = text; }
  Ref<SelectableClickSound> ClickSound() const { return object->Get<SelectableClickSound>(); }
  bool IsGrayout() const { return isGrayout; }
  void SetGrayout(bool value);

  static void SetMultiTapActive(bool value) { Input::isMultiTouch = value; }
  static void OnChangeScene() { restsUntil = 0; }
  static bool IsClickedCurrentFrame() { return unscaledClock.Now() < restsUntil; }  // a push button was clicked less than tapInterval ago

  void OnStart() override;
  void OnFrame() override;
  void OnPointerClick(const Pointer& pointer) override;

 protected:
  void Show(bool pressed) override;

 private:
  void Click();
  void ScaleTo(Vec3 scale, Ease ease);
  void ShowSprite();
  void Darken(bool isDark);

  static inline double restsUntil = 0;  // a time instead of a flag, since the button that would reset it may be destroyed
  float tapIntervalTime = 0;
  Vec3 naturalScale{1, 1, 1}, animationScale{1, 1, 1};
  std::shared_ptr<const Sprite> naturalSprite;
  std::optional<float> faceHeight;
  Tween pressTweener, clickSequence, faceTweener;
  std::vector<std::pair<Ref<Graphic>, Color>> darkened;  // with their previous tint
  bool isGrayout = false;
};

// Standard toggle, e.g. for tabs.
class VelnorRadioButton : public Toggle {
 public:
  float tapInterval = 0.3f;
  bool multiTapEnable = false;
  Ref<Label> label;
  LAYOUT_OF(Toggle, VelnorRadioButton, tapInterval, multiTapEnable, label);

  Stream<bool> OnClick() const { return click; }  // state after the click
  static void OnChangeScene() { clickedAt = -1; }
  static bool IsClickedCurrentFrame() { return unscaledClock.Now() == clickedAt; }

  void OnStart() override;
  void OnPointerClick(const Pointer& pointer) override;

 private:
  Task<> Rest();  // ignores taps for tapInterval seconds
  static inline double clickedAt = -1;
  Subject<bool> click{this};
};

}  // namespace Velnor
