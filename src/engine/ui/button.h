#pragma once
#include "engine/core/stream.h"
#include "engine/draw/canvas.h"
#include "engine/input/input.h"

namespace Engine {

// What can be pressed, switched or moved. Its graphic shows in what state it is.
class Control : public Component, public IPointerDown, public IPointerUp {
 public:
  Ref<Graphic> graphic;                  // its own one, unless the layout names another
  Color pressedTint{0.8f, 0.8f, 0.8f, 1}, disabledTint{0.55f, 0.55f, 0.6f, 1};
  bool tints = true;
  LAYOUT_FIELDS(Component, isInteractable, graphic, pressedTint, disabledTint, tints)

  bool IsInteractable() const { return isInteractable; }
  virtual void SetInteractable(bool value);
  Stream<float> OnPress() const;                     // in every frame while it is pressed: for how many seconds it has been
  Stream<> OnLongPress(float seconds = 0.5f) const;  // once in each press that lasts so long

  void OnCreate() override;
  void OnDisable() override { Show(false); }
  void OnPointerDown(const Pointer&) override;
  void OnPointerUp(const Pointer&) override;

 protected:
  virtual void Show(bool pressed);
  bool isInteractable = true, isPressed = false;
  double pressedAt = 0;
  float lastPress = 0;  // how long it was
};

class Button : public Control, public IPointerClick {
 public:
  Stream<> OnClick() const { return click; }
  Stream<> OnShortClick(float seconds = 0.5f) const;  // the clicks that were no long press
  void OnPointerClick(const Pointer&) override { if (isInteractable) click.Send(); }
  LAYOUT_OF(Control, Button);

 protected:
  Subject<> click{this};
};

class Toggle;

// Of its toggles one is on. Tapping that one leaves it on, unless none may be.
class ToggleGroup : public Component {
 public:
  bool allowsNone = false;
  LAYOUT(ToggleGroup, allowsNone);
  std::vector<Ref<Toggle>> toggles;
};

class Toggle : public Control, public IPointerClick {
 public:
  Ref<ToggleGroup> group;
  Ref<Object> mark, offMark;  // shown while it is on, and while it is off
  LAYOUT_OF(Control, Toggle, isOn, group, mark, offMark);

  const Observable<bool>& IsOn() const { return value; }
  void Set(bool on);
  void OnCreate() override;
  void OnPointerClick(const Pointer&) override;

 private:
  bool isOn = false;  // as the layout has it
  Observable<bool> value{this};
};

// From 0 to 1. Its fill and its knob follow; both are anchored inside its own rectangle.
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
  float start = 0;  // as the layout has it
  Observable<float> value{this};
  Subject<> release{this};
};

}  // namespace Engine
