#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/animator.h"
#include "framework/vorbex_base.h"

// What keeps its place on every shape of screen.
namespace Velnor {

// Shrinks until it fits into its parent, and stands in its middle.
class AspectRatioScaleFitter : public Component {
 public:
  static bool ContainsParent(Vec2 parentSize, Vec2 mySize) { return mySize.x <= parentSize.x && mySize.y <= parentSize.y; }
  static float ScaleFor(Vec2 parentSize, Vec2 mySize);
  void OnLateFrame() override;
  LAYOUT(AspectRatioScaleFitter);
};

// As large as its shape asks for to hold what stands in it.
class ContentSizeAspectFitter : public Component {
 public:
  float aspectRatio = 1;  // width by height
  static Vec2 SizeFor(float aspectRatio, Vec2 preferred);
  void OnLateFrame() override;
  LAYOUT(ContentSizeAspectFitter, aspectRatio);
};

// Fills its parent as far as nothing of the device covers the screen.
class SafeAreaBounds : public Component {
 public:
  static Rect GetSafeArea();  // in pixels; a window is seen whole
  void OnLateFrame() override;
  LAYOUT(SafeAreaBounds);
};

// Enlarges a background where the screen is narrower or wider than the one it was painted for.
class BackgroundScaler : public Component {
 public:
  float baseAspectRatio = 1.7786666f, baseScale = 1, maxAspectRatio = 2, maxScale = 1.2f, minAspectRatio = 4 / 3.0f, minScale = 1.2f;
  Observable<float> ScaleRate{this};  // 0 as it was painted; -1 at the narrowest, 1 at the widest, and on beyond them
  LAYOUT(BackgroundScaler, baseAspectRatio, baseScale, maxAspectRatio, maxScale, minAspectRatio, minScale);
  void Fit(float aspectRatio);
  void OnLateFrame() override;
};

// Shows more of the background where the screen is narrower than that.
class BackgroudGrowSwitcher : public VorbexBase {
 public:
  Ref<BackgroundScaler> scaler;
  Ref<Object> growObject;
  LAYOUT(BackgroudGrowSwitcher, scaler, growObject);
  void OnStart() override;
};

// Is gone where the screen has the shape that it was painted for.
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

// A pattern that slides by without end.
class ScrollImage : public ViewBase {
 public:
  Ref<Image> image;
  Vec2 scrollSpeed{1, 1};  // in a second
  LAYOUT_OF(ViewBase, ScrollImage, image, scrollSpeed);
  void OnStart() override;
  void OnFrame() override;
};

// Looped, it moves in step with all others, whenever it is shown.
class AnimatorLoopSync : public Component {
 public:
  void OnEnable() override;
  LAYOUT(AnimatorLoopSync);
};

// Until the state that is played now has played once, or is left.
inline Task<> WaitForAnimation(Animator& animator, int layerNumber = 0) { return animator.WaitForState(layerNumber); }

}  // namespace Velnor
