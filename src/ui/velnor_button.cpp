/*
 * Gives push buttons their press feedback, grayed-out look and rest after a click, and toggles
 * their own rest. A tap on a push button reaches OnPointerClick(), which calls Click() at once or
 * at the end of a short grow-and-shrink sequence. Click() notifies the listeners and starts the
 * countdown that OnFrame() finishes. Static times shared by the buttons of each kind let a click
 * on one button affect taps on others.
 */
#include "ui/velnor_button.h"

#include "engine/core/clock.h"

namespace Velnor {

// An empty range gives 0 instead of a division by zero; OnPointerClick() meets this case when
// scaleRate is 0.
static float InverseLerp(float from, float to, float value) { return from == to ? 0 : Clamp01((value - from) / (to - from)); }

// ---------------------------------------------------------------- push buttons

void VelnorButton::OnStart() {
  naturalScale = object->transform.scale;
  const Vec2 size = object->Size();
  const float longest = std::max(size.x, size.y);
  // With scaleRate 0.1, a button 450 long at scale 1 gets the rate 0.1 * (1 - 0.9 * 0.5) = 0.055;
  // from a length of 800 on, the rate stays at 0.01.
  const bool isLarge = size.x * naturalScale.x >= 100 || size.y * naturalScale.y >= 100;
  // Large buttons grow by a smaller factor.
  const float rate = isLarge ? scaleRate * (1 - 0.9f * InverseLerp(100, 800, std::min(800.0f, longest))) : scaleRate;
  animationScale = naturalScale + Vec3(rate, rate, rate);
}

// Moves the pivot to the center without moving the object.
static void CenterPivot(Object& object) {
  Transform& place = object.transform;
  const Vec2 shift = Vec2(0.5f, 0.5f) - place.pivot;
  place.pivot = {0.5f, 0.5f};
  place.position = place.position + Vec3(shift * place.size);
}

void VelnorButton::ScaleTo(Vec3 scale, Ease ease) {
  CenterPivot(*object);
  pressTweener.Kill();
  pressTweener = Scale(object, scale, scaleTime, ease);
}

void VelnorButton::Show(bool pressed) {
  const bool hasChanged = pressed != isPressed;
  Button::Show(pressed);
  if (!hasChanged) return;
  if (pressedSprite) ShowSprite();
  if (face) {
    float& height = face->transform.position.y;
    // Stored only once, since a later press may begin while the face is still moving and would
    // take a height in between as its rest position.
    if (!faceHeight) faceHeight = height;
    faceTweener.Kill();
    if (IsRunning()) faceTweener = Change(*face, height, *faceHeight - (pressed ? 6 : 0), pressed ? 0.06f : 0.12f);
    else height = *faceHeight;
  }
  // A running click sequence already animates the scale and ends at naturalScale, so a second
  // tween must not compete with it.
  if (IsRunning() && isScaleAnimation && !clickSequence.IsPlaying())
    ScaleTo(pressed ? animationScale : naturalScale, pressed ? Ease::OutSine : Ease::InSine);
  if (!pressedSprite && !face && !isScaleAnimation) Darken(pressed);
}

void VelnorButton::Darken(bool isDark) {
  // Restoring first keeps a repeated call from darkening twice and from saving dark tints as the
  // previous ones. Graphics destroyed in the meantime are skipped.
  for (auto& [graphic, tint] : std::exchange(darkened, {}))
    if (graphic) graphic->tint = tint;
  if (!isDark) return;
  for (auto& graphic : object->AllInChildren<Graphic>()) {
    const Color tint = graphic->tint;
    darkened.emplace_back(graphic, tint);
    graphic->tint = {tint.r * 0.65f, tint.g * 0.65f, tint.b * 0.65f, tint.a};
  }
}

// A sprite that the screen has set in the meantime becomes the normal one.
void VelnorButton::ShowSprite() {
  const auto image = object->Get<Image>();
  if (!image) return;
  const std::shared_ptr<const Sprite> others[] = {pressedSprite, grayoutSprite, grayoutPressedSprite};
  if (!std::ranges::count(others, image->sprite)) naturalSprite = image->sprite;
  const bool isGray = isGrayout && grayoutSprite;
  const auto& pressed = isGray ? grayoutPressedSprite : pressedSprite;
  // While grayed out without a grayoutPressedSprite, a press keeps showing grayoutSprite.
  image->sprite = isPressed && pressed ? pressed : isGray ? grayoutSprite : naturalSprite;
}

void VelnorButton::OnFrame() {
  if (tapIntervalTime <= 0) return;
  tapIntervalTime -= unscaledClock.Frame();
  // Keeps the button disabled during the countdown and enables it in the frame in which the time
  // runs out. After that, the early return leaves the state to other code.
  SetInteractable(tapIntervalTime <= 0);
}

void VelnorButton::OnPointerClick(const Pointer& pointer) {
  if (IsClickedCurrentFrame() && VelnorRadioButton::IsClickedCurrentFrame() && !multiTapEnable) return;
  if (!Input::isMultiTouch && Input::Pointers().size() > 1) return;
  if (!isScaleAnimation || !isInteractable) return Click();

  CenterPivot(*object);
  pressTweener.Kill();
  // Kept in the button's own coordinates, so that the check at the end of the sequence still fits
  // if the button has moved by then.
  const Vec2 point = ToLocal(*object, pointer.position).value_or(Vec2());
  // The growing step takes only the time still needed: with scales 1 and 1.1, a button now at
  // 1.075 has way 0.75, so it grows for 0.0125 s instead of 0.05 s.
  const float way = InverseLerp(naturalScale.x, animationScale.x, object->transform.scale.x), half = scaleTime / 2;
  clickSequence.Kill();
  clickSequence = Sequence(this)
                      .Append(Scale(object, animationScale, half * (1 - way), Ease::OutSine))
                      .Append(Scale(object, naturalScale, half, Ease::InSine))
                      .OnComplete([this, point] {
                        const Vec2 now = ViewOf(*object).WorldToScreen(object->ToWorld().Point(point)).XY();
                        if (Input::IsClickable(*object, now)) Click();  // not if a dialog has opened in the meantime
                      });
}

void VelnorButton::Click() {
  if (IsClickedCurrentFrame() || !isInteractable || !IsRunning()) return;
  tapIntervalTime = tapInterval;
  // Set before the listeners run, so that a click they cause on another push button is already
  // ignored.
  restsUntil = unscaledClock.Now() + tapInterval;
  click.Send();
  if (!isInteractable) tapIntervalTime = 0;  // disabled by its own click handler: OnFrame() must not enable it again
}

void VelnorButton::SetGrayout(bool value) {
  if (std::exchange(isGrayout, value) == value) return;
  Darken(false);  // its tints would be restored over the new ones
  if (glow) glow->SetActive(!value);
  if (grayoutSprite) {
    ShowSprite();
    // The gray sprite itself shows the state, so only the face or the label is tinted.
    const Color tint = value ? disabledTint : Color();
    if (face) for (auto& graphic : face->AllInChildren<Graphic>()) graphic->tint = tint;
    else if (label) label->tint = tint;
  } else {
    for (auto& graphic : object->AllInChildren<Graphic>()) graphic->tint = value ? Color(0.4f, 0.4f, 0.45f) : Color();
  }
}

// ---------------------------------------------------------------- radio buttons

void VelnorRadioButton::OnStart() {
  // Skips the first value, so that only later changes of the state start a rest.
  IsOn().Skip(1).Subscribe([this] {
    Rest().Forget();
    clickedAt = unscaledClock.Now();
  }).AddTo(*this);
}

Task<> VelnorRadioButton::Rest() {
  if (tapInterval <= 0) co_return;
  SetInteractable(false);
  co_await UnscaledDelay(tapInterval);
  SetInteractable(true);
}

void VelnorRadioButton::OnPointerClick(const Pointer& pointer) {
  if ((IsClickedCurrentFrame() && VelnorButton::IsClickedCurrentFrame() && !multiTapEnable) || !isInteractable) return;
  Toggle::OnPointerClick(pointer);
  // Read after the base class has handled the tap, and sent even if the tap left the state as it
  // was.
  click.Send(*IsOn());
}

}  // namespace Velnor
