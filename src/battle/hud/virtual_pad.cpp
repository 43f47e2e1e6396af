/*
 * Turns one touch at a time into movement, a held press or a tap. Follow() binds the pad to a
 * pointer id, OnDrag() decides whether it is a drag, and OnFrame() reports the current state each
 * frame until OnPointerUp() or StopMove() releases it. Flicks come separately from the Flickable.
 */
#include "battle/hud/virtual_pad.h"

#include "engine/core/clock.h"

namespace Velnor::Battle::UI {

static constexpr float longPressInterval = 0.08f;  // seconds before the gauge appears, so that a tap doesn't show it

void VirtualPadView::OnCreate() {
  ViewBase::OnCreate();
  RaycastDetector::AddTo(*object);
}

static Direction ToDirection(Vec2 way) {
  // Degrees from up towards the right, made positive and rounded to the nearest of eight sectors.
  // (1, 1) gives 45, then 67 / 45 = 1, RightUp; 350 gives 372 / 45 = 8, which wraps to 0, Up.
  const int angle = (ToInt(std::nearbyint(std::atan2(way.x, way.y) / radians)) % 360 + 360) % 360;
  return static_cast<Direction>((angle + 22) / 45 % 8);
}

void VirtualPadView::Initialize() {
  // A second call would subscribe again and send each flick twice.
  if (std::exchange(isInitialized, true)) throw InvalidOperation("初期化済みです。");
  StopMove();
  SetActive(false);
  flicker->OnFlick.Subscribe([this](Vec2 way) { onFlick.Send(ToDirection(way)); }).AddTo(*this);
}

void VirtualPadView::SetActive(bool isActive) { padBase->SetActive(isActive); }

void VirtualPadView::SetControllable(bool next) {
  isControllable = next;
  if (isControllable) return TakeOverTouch();
  StopMove();
  SetActive(false);
}

void VirtualPadView::ResetGauge() {
  padBaseGauge->fill.amount = 0;
  longPressRate.Set(0);
}

void VirtualPadView::StopMove() {
  if (std::exchange(isDragging, false)) onMoveStop.Send();  // otherwise, the character would keep running
  // Without an id, later drag and release events of this touch are ignored.
  pointerId.reset();
  ResetGauge();
}

void VirtualPadView::OnDisable() {
  if (!isInitialized) return;
  StopMove();  // a hidden object isn't notified when the touch ends
  SetActive(false);
}

float VirtualPadView::HeldFor() const { return static_cast<float>(RealTime() - beginTime); }

void VirtualPadView::Follow(int id, Vec2 from) {
  pointerId = id;
  if (controlType == PadMode::DragOnly) return;
  beginTime = RealTime();
  rootPosition = from;
  moveDelta = {};
  padBase->SetLocalPosition(from);
  moveStick->SetLocalPosition({});
  SetActive(true);
}

void VirtualPadView::OnPointerDown(const Pointer& pointer) {
  const auto place = ToLocal(*object, pointer.position);
  if (isControllable && !pointerId && place) Follow(pointer.id, *place);
}

void VirtualPadView::TakeOverTouch() {
  if (pointerId || !IsRunning()) return;
  for (const Pointer& pointer : Input::Pointers()) {
    // Starts from where the touch began, so the distance covered so far counts as a drag at once.
    const auto place = ToLocal(*object, pointer.pressedAt);
    if (pointer.target != object || !place) continue;
    Follow(pointer.id, *place);
    return OnDrag(pointer);
  }
}

void VirtualPadView::OnDrag(const Pointer& pointer) {
  const auto place = ToLocal(*object, pointer.position);
  if (pointerId != pointer.id || !place) return;
  const Vec2 offset = *place - rootPosition;
  const float length = offset.Length(), radius = BaseRadius();
  // Compares squares: with a radius of 100 and a range of 0.04, a drag starts beyond 20. It then
  // stays a drag, even if the finger returns to the middle.
  if (!isDragging && length * length > radius * radius * moveDecisionRange) {
    isDragging = true;
    ResetGauge();
  }
  // Only the knob is kept inside the ring; moveDelta keeps the full offset.
  moveStick->SetLocalPosition(length <= radius ? offset : offset * (radius / length));
  moveDelta = offset;
}

void VirtualPadView::OnFrame() {
  ViewBase::OnFrame();
  if (!pointerId) return;
  if (isDragging) return onMove.Send(moveDelta);
  const float time = HeldFor();
  if (time <= longPressInterval) return;
  // Starts at 0 when the gauge appears and reaches 1 at launchAttackTime. With 0.333, a press of
  // 0.2 seconds gives 0.12 / 0.253 = 0.47.
  longPressRate.Set((time - longPressInterval) / (launchAttackTime - longPressInterval));
  padBaseGauge->fill.amount = *longPressRate;
  onPress.Send(time);
}

void VirtualPadView::OnPointerUp(const Pointer& pointer) {
  if (pointerId != pointer.id) return;
  // Has to come before StopMove(), which clears isDragging. A drag ends with onMoveStop instead.
  if (!isDragging) onUp.Send(HeldFor());
  StopMove();
  SetActive(false);
}

}  // namespace Velnor::Battle::UI
