/*
 * Derives anchors, scales and sizes from the current screen, parent or content. The fitters do so
 * again in every late frame and thus follow a resized window, while AutoDestroyGrowObject decides
 * once, on creation. BackgroundScaler also publishes how far the screen is from its base aspect
 * ratio, and BackgroudGrowSwitcher turns its extra object on from that value.
 */
#include "ui/screen_fit.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/draw/graphics.h"
#include "engine/ui/layout_group.h"

namespace Velnor {

// Takes shares of the parent from 0 to 1. Position and size are offsets to the anchors, so zero
// makes the object match that part exactly.
static void Fill(Transform& place, const Rect& shares) {
  place.anchorMin = {shares.x, shares.y};
  place.anchorMax = {shares.x + shares.width, shares.y + shares.height};
  place.position = {};
  place.size = {};
}

static float ScreenAspect() { return static_cast<float>(graphics->width) / static_cast<float>(graphics->height); }

float AspectRatioScaleFitter::ScaleFor(Vec2 parentSize, Vec2 mySize) {
  if (ContainsParent(parentSize, mySize)) return 1;
  // The tighter axis decides for both, which keeps the proportions: 200x50 in a parent of 100x50
  // gives 0.5.
  return std::min({1.0f, parentSize.x / mySize.x, parentSize.y / mySize.y});
}
void AspectRatioScaleFitter::OnLateFrame() {
  Transform& place = object->transform;
  place.anchorMin = place.anchorMax = {0.5f, 0.5f};
  place.position.x = place.position.y = 0;
  place.scale.x = place.scale.y = ScaleFor(object->Parent()->Size(), object->Size());
}

Vec2 ContentSizeAspectFitter::SizeFor(float aspectRatio, Vec2 preferred) {
  // Only one side grows. With ratio 2, content of 300x100 becomes 300x150, and 100x100 becomes
  // 200x100.
  if (aspectRatio * preferred.y < preferred.x) return {preferred.x, preferred.x / aspectRatio};
  return {aspectRatio * preferred.y, preferred.y};
}
void ContentSizeAspectFitter::OnLateFrame() { object->SetSize(SizeFor(aspectRatio, PreferredSize(*object, object->Size().x))); }

Rect SafeAreaBounds::GetSafeArea() { return {0, 0, static_cast<float>(graphics->width), static_cast<float>(graphics->height)}; }
void SafeAreaBounds::OnLateFrame() {
  const Rect safe = GetSafeArea();
  const float width = static_cast<float>(graphics->width), height = static_cast<float>(graphics->height);
  object->transform.scale = {1, 1, 1};
  object->transform.rotation = {};
  Fill(object->transform, {safe.x / width, safe.y / height, safe.width / width, safe.height / height});
}

void BackgroundScaler::Fit(float aspectRatio) {
  const bool isNarrow = aspectRatio < baseAspectRatio;
  // Within rounding error of the base the rate is exactly 0, which also avoids 0/0 if
  // maxAspectRatio equals the base.
  const float rate = std::abs(aspectRatio - baseAspectRatio) <= baseAspectRatio * 1e-6f
                         ? 0
                         : (aspectRatio - baseAspectRatio) / ((isNarrow ? minAspectRatio : maxAspectRatio) - baseAspectRatio);
  // The rate is positive on both sides here; only ScaleRate gets the sign. With the defaults, a
  // ratio of 1.2 gives a rate of about 1.3: the scale stops at 1.2, but ScaleRate becomes -1.3,
  // which turns growObject on.
  const float scale = baseScale + ((isNarrow ? minScale : maxScale) - baseScale) * Clamp01(rate);
  object->transform.scale.x = object->transform.scale.y = scale;
  ScaleRate.Set(isNarrow ? -rate : rate);
}
void BackgroundScaler::OnLateFrame() { Fit(ScreenAspect()); }

void BackgroudGrowSwitcher::OnStart() {
  VorbexBase::OnStart();
  scaler->ScaleRate.Subscribe([this](float rate) { growObject->SetActive(rate < -1); }).AddTo(*this);
}

void AutoDestroyGrowObject::OnCreate() {
  if (!IsNeeded(ScreenAspect())) object->Destroy();
}

// The image extends beyond its parent by one tile on each side, so that its edges are never visible.
void ScrollImage::OnStart() {
  ViewBase::OnStart();
  image->isTiled = true;
  Fill(image->object->transform, {0, 0, 1, 1});
  image->object->transform.size = image->sprite->size * 2;
}
void ScrollImage::OnFrame() {
  Vec3& place = image->object->transform.position;
  // Wrapping by a whole tile is invisible because the pattern repeats, and keeps the shift within
  // the margin of one tile. With tiles of 64, 65 becomes 1; fmod keeps the sign, so negative
  // speeds work too.
  place.x = std::fmod(place.x + scrollSpeed.x * DeltaTime(), image->sprite->size.x);
  place.y = std::fmod(place.y + scrollSpeed.y * DeltaTime(), image->sprite->size.y);
}

void AnimatorLoopSync::OnEnable() { object->Get<Animator>()->Advance(static_cast<float>(scaledClock.Now())); }

}  // namespace Velnor
