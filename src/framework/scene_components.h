#pragma once
#include "engine/draw/canvas.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "engine/ui/layout_group.h"
#include "framework/vorbex_base.h"

// Small components that a layout places, with nothing to call but what stands here.
namespace Orsik {

// Two fingers spread or close a grid. When they let go, its scale comes back into the narrower range.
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
  Ref<Object> wrapper;
  float scale = 1, tweenSecond = 0.1f;
  Range rangeScale, rangeLimitedScale;
  bool isPinch = false;
  Vec3 center;           // where the content stands at scale 1
  Vec2 defaultCellSize;  // as large as its cells are there
  float maxDistance = 0;  // of the fingers that mean scale 1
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

// Lets a canvas be seen by the main camera. A camera that serves only while its scene stands alone is hidden then.
class SetMainCamera : public VorbexBase {
 public:
  void Reset();
  void OnStart() override { Reset(); }
  LAYOUT_OF(VorbexBase, SetMainCamera, devCamera);

 private:
  Ref<Camera> devCamera;
};

// Turns the screen between upright and lying. It is as before when this goes.
class SetDeviceRotate : public Component {
 public:
  void ToggleRotate();
  void OnDestroy() override;
  LAYOUT(SetDeviceRotate);

 private:
  bool isTurned = false;
};

// Plays one clip for good on a figure made of parts, and others once in between.
class SkelarAnimationController : public Component {
 public:
  void PlayOneShot(const std::string& toAnimation);
  void OnStart() override;
  LAYOUT(SkelarAnimationController, animation, defaultAnimationName);

 private:
  Task<> PlayBeforeDefault(std::string toAnimation);
  Ref<Timeline> animation;  // else its own object's
  std::string defaultAnimationName;
};

// A spark wherever the player taps, over everything. It takes no touch, and nothing is drawn in between.
class TapEffect : public Component {
 public:
  void OnStart() override { stage->SetActive(false); }
  void OnFrame() override;
  LAYOUT(TapEffect, stage, tapEffectAnimation, animationName);

 private:
  Task<> Show(Vec2 screen);
  Ref<Object> stage;  // the camera, and all that it sees
  Ref<Timeline> tapEffectAnimation;
  std::string animationName;
};

// The frame rate, for developers.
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
