/*
 * Turns pointer events into states, values and streams. Control keeps the pressed state and the
 * press times, and Show() turns the state into a tint. Toggle and Slider hold their value in an
 * Observable; the subscriber added in OnCreate() updates the visible parts whenever Set() changes
 * it.
 */
#include "engine/ui/button.h"

#include "engine/core/clock.h"

namespace Engine {

// ---------------------------------------------------------------- controls

void Control::OnCreate() {
  if (!graphic) graphic = object->GetInChildren<Graphic>();
  RaycastDetector::AddTo(*object);
  Show(false);
}

void Control::SetInteractable(bool value) {
  isInteractable = value;
  // Disabling ends a press, and with it the values of OnPress(); enabling doesn't start one.
  Show(isPressed && value);
}

void Control::Show(bool pressed) {
  isPressed = pressed;
  if (tints && graphic) graphic->tint = !isInteractable ? disabledTint : pressed ? pressedTint : Color();
}

void Control::OnPointerDown(const Pointer&) {
  pressedAt = scaledClock.Now();
  Show(isInteractable);
}

static float Since(double time) { return static_cast<float>(scaledClock.Now() - time); }

void Control::OnPointerUp(const Pointer&) {
  // OnShortClick() compares this when a click arrives, so it must be set before the click.
  lastPress = Since(pressedAt);
  Show(false);
}

Stream<float> Control::OnPress() const {
  const Ref<const Control> self = this;
  return EveryFrame().Where([self](float) { return self && self->isPressed; }).Select([self](float) {
    return Since(self->pressedAt);
  });
}
Stream<> Control::OnLongPress(float seconds) const {
  // Sends only when the limit lies between two frames: for 0.5, the pair 0.49 and 0.51 does, 0.51
  // and 0.53 doesn't.
  return OnPress().Pairwise().Where([=](auto& held) { return held.first < seconds && held.second >= seconds; }).WithoutValue();
}
Stream<> Button::OnShortClick(float seconds) const {
  return OnClick().Where([=, self = Ref(this)](auto&) { return self->lastPress < seconds; });
}

// ---------------------------------------------------------------- toggles

void Toggle::OnCreate() {
  Control::OnCreate();
  if (group) group->toggles.push_back(this);
  value.Subscribe([this](bool on) {
    if (mark) mark->SetActive(on);
    if (offMark) offMark->SetActive(!on);
  }).AddTo(*this);
  // Also turns off toggles that joined the group earlier, so of several with isOn set, the last
  // one created stays on.
  Set(isOn);
}

void Toggle::Set(bool on) {
  isOn = on;  // applied by OnCreate() if that hasn't run yet
  if (on && group) {
    // Loops over a copy, so that a subscriber may add a toggle to the group meanwhile.
    for (auto& other : std::vector(group->toggles))
      if (other && other.Get() != this) other->value.Set(false);
  }
  value.Set(on);
}

void Toggle::OnPointerClick(const Pointer&) {
  // This restricts taps only: Set(false) can still leave a group without an active toggle.
  if (!isInteractable || (*value && group && !group->allowsNone)) return;
  Set(!*value);
}

// ---------------------------------------------------------------- sliders

void Slider::OnCreate() {
  Control::OnCreate();
  value.Subscribe([this](float part) {
    if (fill) fill->transform.anchorMax.x = part;
    if (knob) knob->transform.anchorMin.x = knob->transform.anchorMax.x = part;
  }).AddTo(*this);
  Set(start);
}

// Storing `start` too lets a value set before OnCreate() survive it.
void Slider::Set(float next) { value.Set(start = Clamp01(next)); }

void Slider::Follow(const Pointer& pointer) {
  const auto place = ToLocal(*object, pointer.position);
  const Rect bounds = object->Frame().Bounds();
  // With bounds from -100 and a width of 200, x = 50 gives 0.75. Positions beyond the ends are
  // clamped by Set().
  if (isInteractable && place && bounds.width > 0) Set((place->x - bounds.x) / bounds.width);
}

void Slider::OnPointerDown(const Pointer& pointer) {
  Control::OnPointerDown(pointer);
  Follow(pointer);
}

void Slider::OnPointerUp(const Pointer& pointer) {
  Control::OnPointerUp(pointer);
  if (isInteractable) release.Send();
}

}  // namespace Engine
