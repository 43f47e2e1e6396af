#pragma once
#include "engine/core/stream.h"
#include "engine/draw/canvas.h"
#include "engine/input/input.h"

namespace Engine {

// Base class of buttons, toggles and sliders. Tints its graphic to show that it is pressed or disabled.
class Control : public Component, public IPointerDown, public IPointerUp {
 public:
  Ref<Graphic> graphic;                  // default: the first one of its object and descendants
  Color pressedTint{0.8f, 0.8f, 0.8f, 1}, disabledTint{0.55f, 0.55f, 0.6f, 1};
  bool tints = true;
  LAYOUT_FIELDS(Component, isInteractable, graphic, pressedTint, disabledTint, tints)

  bool IsInteractable() const { return isInteractable; }
  virtual void SetInteractable(bool value);
  Stream<float> OnPress() const;                     // every frame while pressed, with the seconds since the press
  Stream<> OnLongPress(float seconds = 0.5f) const;  // once per press, after this time

  void OnCreate() override;
  void OnDisable() override { Show(false); }
  void OnPointerDown(const Pointer&) override;
  void OnPointerUp(const Pointer&) override;

 protected:
  virtual void Show(bool pressed);
  bool isInteractable = true, isPressed = false;
  double pressedAt = 0;
  float lastPress = 0;  // duration of the last press, in seconds
};

class Button : public Control, public IPointerClick {
 public:
  Stream<> OnClick() const { return click; }
  Stream<> OnShortClick(float seconds = 0.5f) const;  // clicks that were shorter than this
  void OnPointerClick(const Pointer&) override { if (isInteractable) click.Send(); }
  LAYOUT_OF(Control, Button);

 protected:
  Subject<> click{this};
};

class Toggle;

// Radio buttons: turning one toggle on turns the others off. A tap can't turn the active one off, unless allowsNone is set.
class ToggleGroup : public Component {
 public:
  bool allowsNone = false;
  LAYOUT(ToggleGroup, allowsNone);
  std::vector<Ref<Toggle>> toggles;
};

class Toggle : public Control, public IPointerClick {
 public:
  Ref<ToggleGroup> group;
  Ref<Object> mark, offMark;  // shown while it is on; shown while it is off
  LAYOUT_OF(Control, Toggle, isOn, group, mark, offMark);

  const Observable<bool>& IsOn() const { return value; }
  void Set(bool on);
  void OnCreate() override;
  void OnPointerClick(const Pointer&) override;

 private:
  bool isOn = false;  // initial value, from the layout
  Observable<bool> value{this};
};

// Horizontal slider with a value from 0 to 1. It moves the anchors of `fill` and `knob` in their parent.
class Slider : public Control, public IDrag {
 public:
  Ref<Object> fill, knob;
  LAYOUT_OF(Control, Slider, start, fill, knob);

  const Observable<float>& Value() const { return value; }
  void Set(float next);
  Stream<> OnRelease() const { return release; }

  void OnCreate() override;
  void OnPointerDown(const Pointer& pointer) override;
  void OnPointerUp(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override { Follow(pointer); }

 private:
  void Follow(const Pointer& pointer);
  float start = 0;  // initial value, from the layout
  Observable<float> value{this};
  Subject<> release{this};
};

}  // namespace Engine
