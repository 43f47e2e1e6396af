/*
 * Plays animations on simple figures, turns billboards to the battlefield's camera and fits
 * content to the screen shape. A view owns at most one figure and passes on the names of its
 * finished animations. Both fitters take their area from Fitted once, when they are created.
 */
#include "battle/characters/battle_skelar_view.h"

#include "battle/battle.h"
#include "engine/scene/template.h"

namespace Velnor::Battle {

void BattleSkelarView::Load(const std::string& name) {
  Unload();
  if (const auto instance = Instantiate("Character/" + name, &*object)) skelar = instance->GetInChildren<Figure>();
  // Tied to the figure, so the subscription ends with it when Unload destroys it.
  if (skelar) skelar->OnFinish().Subscribe([this] { OnComplete.Send(skelar->Playing()); }).AddTo(*skelar);
}
void BattleSkelarView::Unload() {
  if (const auto before = std::exchange(skelar, {})) before->object->DetachAndDestroy();
}

void BattleSkelarView::Play(const std::string& motion, bool isForce) {
  if (!skelar) return;
  // While paused, an unforced motion is set but stands still. Forcing doesn't end the pause: the
  // next unforced call freezes the figure again.
  skelar->speed = isForce || !isPaused ? 1 : 0;
  skelar->Play(motion);
}
void BattleSkelarView::SetPaused(bool value) {
  // Remembered even without a figure, so that a later Play respects it.
  isPaused = value;
  if (skelar) skelar->speed = value ? 0 : 1;
}

void BattleSkelarView::Fill(Color color, float phase) {
  if (!skelar) return;
  skelar->fill = color;
  skelar->fillPhase = phase;
}

void BattleBillboard::OnStart() {
  BillboardBase::OnStart();
  SetMode(UpdateMode::UpdateRotationX);
}
void BattleBillboard::OnLateFrame() {
  const auto* battle = BattleServiceLocator::GetBattleDataProvider();
  // Looked up again in each frame until a battle exists.
  if (!drawCamera && battle) drawCamera = battle->FieldCamera();  // each battlefield has its own
  BillboardBase::OnLateFrame();
}

// Largest centered 16:9 area, as fractions of the screen.
static Rect Fitted() {
  constexpr float shape = 9 / 16.0f;
  // A 2000x900 screen gives 0.45 / 0.5625 = 0.8, so the area is {0.1, 0, 0.8, 1}. At 1200x900 it
  // is 1.33, and the area becomes {0, 0.125, 1, 0.75}.
  const float share = static_cast<float>(graphics->height) / graphics->width / shape;
  const float width = std::min(share, 1.0f), height = std::min(1 / share, 1.0f);
  return {(1 - width) / 2, (1 - height) / 2, width, height};
}

void BattleCameraAspectScaleFitter::OnCreate() {
  VorbexBase::OnCreate();
  const Rect part = Fitted();
  Object& bars = Object::Create("bars", &*object);
  auto& canvas = bars.Add<Canvas>();
  canvas.camera = scalingCamera;
  canvas.sortingOrder = 1000;  // in front of everything that the camera shows
  canvas.takesPointers = false;
  canvas.Fit();
  // Two of the four bars have no thickness, or all of them on an exact 16:9 screen.
  for (const Rect& bar :
       {Rect{0, 0, part.x, 1}, Rect{1 - part.x, 0, part.x, 1}, Rect{0, 0, 1, part.y}, Rect{0, 1 - part.y, 1, part.y}}) {
    Object& side = Object::Create("bar", &bars);
    side.transform.anchorMin = {bar.x, bar.y};
    side.transform.anchorMax = {bar.x + bar.width, bar.y + bar.height};
    side.Add<Image>().color = {0, 0, 0};
  }
}
void BattleUIAspectScaleFitter::OnCreate() {
  VorbexBase::OnCreate();
  const Rect part = Fitted();
  rectTransform->transform.anchorMin = {part.x, part.y};
  rectTransform->transform.anchorMax = {part.x + part.width, part.y + part.height};
  // Only when the height is reduced; otherwise the position from the layout is kept.
  if (part.height < 1) rectTransform->transform.position = {};
}

}  // namespace Velnor::Battle
