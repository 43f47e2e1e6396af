/*
 * Drives small behaviours of scene objects: pinch zoom, switching between objects, canvas and
 * window setup, animations, tap effects and a frame rate display. The components work
 * independently of each other, some in every frame and others at the start or on request. Those
 * that play an animation once wait for its end and then check whether another has started, so that
 * overlapping requests don't cut each other off.
 */
#include "framework/scene_components.h"

#include "engine/base/format.h"
#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "framework/orsik_framework.h"

namespace Orsik {

// Fills Min and Max as an array of two, so they must stay adjacent and in this order.
bool FromText(const std::string& text, PinchScaler::Range& range) { return ReadNumbers(text, &range.Min, 2); }

void PinchScaler::OnStart() {
  defaultCellSize = content->cellSize;
  center = content->object->LocalPosition() * (1 / scale);
  UpdateScaling();
}

void PinchScaler::UpdateScaling() {
  content->cellSize = defaultCellSize * scale;
  content->object->SetLocalPosition(center * scale);
  wrapper->transform.scale = {scale, scale, 1};
}

void PinchScaler::OnFrame() {
  const auto& touches = Input::Pointers();
  if (touches.size() < 2) {
    isPinch = false;
    const float beyond = scale - rangeLimitedScale.Clamp(scale);
    if (beyond == 0) return;
    // With scale 2.5, upper limit 2, a frame of 0.02 s and tweenSecond 0.1, a fifth of the excess
    // goes, which leaves 2.4. The cap at 1 prevents overshooting in long frames.
    scale -= beyond * std::min(1.0f, DeltaTime() / tweenSecond);
    return UpdateScaling();
  }
  const float distance = (touches[0].position - touches[1].position).Length();
  if (!std::exchange(isPinch, true)) {
    center = content->object->LocalPosition() * (1 / scale);
    // Touches 200 apart at scale 2 give 100; spreading them to 300 then asks for scale 3. The
    // minimum of 1 avoids a division by zero.
    maxDistance = std::max(1.0f, distance) / scale;
  }
  SetNewScale(distance / maxDistance);
  UpdateScaling();
}

void SwitchActiveObject::Next() {
  ++index;
  Show();
}
void SwitchActiveObject::Show() {
  const int count = static_cast<int>(objects.size());
  // Wraps around at both ends: with three objects, 3 becomes 0 and -1 becomes 2.
  if (index < 0) index = count - 1;
  if (index >= count) index = 0;
  for (int i = 0; i < count; ++i) objects[i]->SetActive(i == index);
}

void SetMainCamera::Reset() {
  const auto canvas = object->Get<Canvas>();
  const auto main = Camera::Main();
  if (!canvas || canvas->camera == main) return;
  if (devCamera) devCamera->object->SetActive(false);
  canvas->camera = main;
}

void SetDeviceRotate::ToggleRotate() {
  graphics->Resize(graphics->height, graphics->width);
  isTurned = !isTurned;
}
void SetDeviceRotate::OnDestroy() {
  if (isTurned) ToggleRotate();
}

void SkelarAnimationController::OnStart() {
  if (!animation) animation = object->Get<Timeline>();
  if (animation) animation->Play(defaultAnimationName).Forget();
  else LogError(object->name + " has no Timeline to play its animations");
}

void SkelarAnimationController::PlayOneShot(const std::string& toAnimation) {
  if (animation) PlayBeforeDefault(toAnimation).Forget();
}

Task<> SkelarAnimationController::PlayBeforeDefault(std::string toAnimation) {
  co_await animation->Play(toAnimation);
  if (!animation->IsPlaying()) animation->Play(defaultAnimationName).Forget();  // otherwise another one has started since
}

void TapEffect::OnFrame() {
  if (const auto place = Input::PressedAt()) Show(*place).Forget();
}

Task<> TapEffect::Show(Vec2 screen) {
  stage->SetActive(true);
  Object& effect = *tapEffectAnimation->object;
  // If the conversion fails, the effect plays at its previous place.
  if (const auto place = ToLocal(*effect.Parent(), screen)) effect.transform.position = Vec3(*place);
  co_await tapEffectAnimation->Play(animationName);
  if (!tapEffectAnimation->IsPlaying()) stage->SetActive(false);  // otherwise another tap has restarted it
}

void DebugMenuView::SetFrameRate(float value) {
  if (fpsValue) fpsValue->text = Format("{0:0.00}", value);
}
void DebugMenuPresenter::Initialize() {
  EveryFrame().Subscribe([this] { view->SetFrameRate(OrsikFramework::Instance()->GetCurrentFps()); }).AddTo(*this);
}

}  // namespace Orsik
