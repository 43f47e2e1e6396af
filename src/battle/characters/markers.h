#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

// Markers on the ground below a fighter, and the stars above a fallen one.
namespace Velnor::Battle {

class ShadowView : public ViewBase {
 public:
  Ref<Image> shadowSprite;
  LAYOUT_OF(ViewBase, ShadowView, shadowSprite);
  float strength = 1;  // opacity; falls to 0 while the fighter fades out

  void Fit(Vec2 width, float height, Vec3 ground);  // width: left and right x; the higher the fighter, the smaller and paler
};

// Ring around the player's character or a boss. Its gauge fills during a long press.
class CircleView : public ViewBase {
 public:
  Ref<Image> circle, gauge;
  bool isRotation = false;
  LAYOUT_OF(ViewBase, CircleView, circle, gauge, isRotation);

  void ShowCircle();
  void HideCircle();
  void UpdateCircle(Vec3 position, float seconds);
  void UpdateGauge(float rate) { if (gauge) gauge->fill.amount = Clamp01(rate); }

 private:
  Tween change;
};

// Stars above a fallen enemy: one to four, for the remaining time on the ground.
class DownEffectView : public VorbexBase {
 public:
  LAYOUT_OF(VorbexBase, DownEffectView);
  void ChangeDownLevel(int level);
};

}  // namespace Velnor::Battle
