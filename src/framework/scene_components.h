#pragma once
#include "engine/draw/canvas.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "engine/ui/layout_group.h"
#include "framework/vorbex_base.h"

// Small components that are configured in layouts and hardly ever called from code.
namespace Orsik {

// Scales a grid by pinching. When the touches end, the scale returns to the narrower range rangeLimitedScale.
class PinchScaler : public Component {
 public:
  struct Range {
    float Min = 1, Max = 1;
    float Clamp(float value) const { return std::max(Min, std::min(Max, value)); }
  };
  void SetNewScale(float newScale) { scale = rangeScale.Clamp(newScale); }
  void UpdateScaling();

  void OnStart() override;
  void OnFrame() override;
  LAYOUT(PinchScaler, content, wrapper, scale, rangeScale, rangeLimitedScale, tweenSecond);

 private:
  Ref<LayoutGroup> content;
  Ref<Object> wrapper;  // object that is scaled along with the cells
  float scale = 1, tweenSecond = 0.1f;
  Range rangeScale, rangeLimitedScale;
  bool isPinch = false;
  Vec3 center;           // position of the content at scale 1
  Vec2 defaultCellSize;  // cell size at scale 1
  float maxDistance = 0;  // distance between the touches at scale 1
};
bool FromText(const std::string& text, PinchScaler::Range& range);  // "0.5,2"

// Shows one of its objects at a time.
class SwitchActiveObject : public Component {
 public:
  void Next();
  void OnStart() override { Show(); }
  LAYOUT(SwitchActiveObject, objects, index);

 private:
  void Show();
  std::vector<Ref<Object>> objects;
  int index = 0;
};

// Assigns the main camera to the canvas of its object. devCamera, which is for running the scene alone, is then deactivated.
class SetMainCamera : public VorbexBase {
 public:
  void Reset();
  void OnStart() override { Reset(); }
  LAYOUT_OF(VorbexBase, SetMainCamera, devCamera);

 private:
  Ref<Camera> devCamera;
};

// Toggles the window between portrait and landscape. The original orientation is restored when it is destroyed.
class SetDeviceRotate : public Component {
 public:
  void ToggleRotate();
  void OnDestroy() override;
  LAYOUT(SetDeviceRotate);

 private:
  bool isTurned = false;
};

// Plays the default animation of a skeletal figure in a loop, and others once in between.
class SkelarAnimationController : public Component {
 public:
  void PlayOneShot(const std::string& toAnimation);
  void OnStart() override;
  LAYOUT(SkelarAnimationController, animation, defaultAnimationName);

 private:
  Task<> PlayBeforeDefault(std::string toAnimation);
  Ref<Timeline> animation;  // default: the one on its own object
  std::string defaultAnimationName;
};

// Effect at every tap, drawn on top of everything. It ignores touches, and isn't rendered between taps.
class TapEffect : public Component {
 public:
  void OnStart() override { stage->SetActive(false); }
  void OnFrame() override;
  LAYOUT(TapEffect, stage, tapEffectAnimation, animationName);

 private:
  Task<> Show(Vec2 screen);
  Ref<Object> stage;  // camera of the effect with everything that it renders
  Ref<Timeline> tapEffectAnimation;
  std::string animationName;
};

// Frame rate display for developers.
class DebugMenuView : public ViewBase {
 public:
  void SetFrameRate(float value);
  LAYOUT_OF(ViewBase, DebugMenuView, fpsValue);

 private:
  Ref<Label> fpsValue;
};
class DebugMenuPresenter : public PresenterBase {
 public:
  void Initialize() override;
  LAYOUT_OF(PresenterBase, DebugMenuPresenter, view);

 private:
  Ref<DebugMenuView> view;
};

}  // namespace Orsik
