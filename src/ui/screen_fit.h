#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/animator.h"
#include "framework/vorbex_base.h"

// Components that adapt to the size and aspect ratio of the screen.
namespace Velnor {

// Centers its object in the parent, and shrinks it if it is too large.
class AspectRatioScaleFitter : public Component {
 public:
  static bool ContainsParent(Vec2 parentSize, Vec2 mySize) { return mySize.x <= parentSize.x && mySize.y <= parentSize.y; }
  static float ScaleFor(Vec2 parentSize, Vec2 mySize);
  void OnLateFrame() override;
  LAYOUT(AspectRatioScaleFitter);
};

// Sets its object to the smallest size that has this aspect ratio and contains the content.
class ContentSizeAspectFitter : public Component {
 public:
  float aspectRatio = 1;  // width / height
  static Vec2 SizeFor(float aspectRatio, Vec2 preferred);
  void OnLateFrame() override;
  LAYOUT(ContentSizeAspectFitter, aspectRatio);
};

// Fits its object into the safe area of the screen.
class SafeAreaBounds : public Component {
 public:
  static Rect GetSafeArea();  // in pixels; on the desktop: the whole window
  void OnLateFrame() override;
  LAYOUT(SafeAreaBounds);
};

// Enlarges a background on screens that are narrower or wider than the aspect ratio that it was painted for.
class BackgroundScaler : public Component {
 public:
  float baseAspectRatio = 1.7786666f, baseScale = 1, maxAspectRatio = 2, maxScale = 1.2f, minAspectRatio = 4 / 3.0f, minScale = 1.2f;
  Observable<float> ScaleRate{this};  // 0: baseAspectRatio, -1: minAspectRatio, 1: maxAspectRatio; not clamped
  LAYOUT(BackgroundScaler, baseAspectRatio, baseScale, maxAspectRatio, maxScale, minAspectRatio, minScale);
  void Fit(float aspectRatio);
  void OnLateFrame() override;
};

// Shows an additional part of the background on screens that are narrower than minAspectRatio.
class BackgroudGrowSwitcher : public VorbexBase {
 public:
  Ref<BackgroundScaler> scaler;
  Ref<Object> growObject;
  LAYOUT(BackgroudGrowSwitcher, scaler, growObject);
  void OnStart() override;
};

// Destroys its object, an extension of the background, on screens close to 16:9, which don't need it.
class AutoDestroyGrowObject : public Component {
 public:
  static bool IsNeeded(float aspectRatio) { return aspectRatio < 1.6888889f || aspectRatio > 1.8666666f; }
  void OnCreate() override;
  LAYOUT(AutoDestroyGrowObject);
};

class BackgroundSingleImage : public VorbexBase {
 public:
  Ref<Engine::Image> Image;
  LAYOUT(BackgroundSingleImage, Image);
};

// Endlessly scrolling pattern.
class ScrollImage : public ViewBase {
 public:
  Ref<Image> image;
  Vec2 scrollSpeed{1, 1};  // canvas units per second
  LAYOUT_OF(ViewBase, ScrollImage, image, scrollSpeed);
  void OnStart() override;
  void OnFrame() override;
};

// Keeps looping animators in sync: whenever its object is enabled, moves the animator to the position of the global clock.
class AnimatorLoopSync : public Component {
 public:
  void OnEnable() override;
  LAYOUT(AnimatorLoopSync);
};

// Completes when the current state of the animator has played once or is left.
inline Task<> WaitForAnimation(Animator& animator, int layerNumber = 0) { return animator.WaitForState(layerNumber); }

}  // namespace Velnor
