#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

// What lies on the ground under a fighter.
namespace Velnor::Battle {

class ShadowView : public ViewBase {
 public:
  Ref<Image> shadowSprite;
  LAYOUT_OF(ViewBase, ShadowView, shadowSprite);
  float strength = 1;  // of a fighter who vanishes it fades

  void Fit(Vec2 width, float height, Vec3 ground);  // from where to where, and how high he is: smaller and paler then
};

// A ring: whom the player steers, or a boss. Its gauge fills while the thumb stays.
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

// Stars over an enemy who lies there: the more, the longer.
class DownEffectView : public VorbexBase {
 public:
  LAYOUT_OF(VorbexBase, DownEffectView);
  void ChangeDownLevel(int level);
};

}  // namespace Velnor::Battle
