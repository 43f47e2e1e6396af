#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "ui/flickable.h"

namespace Velnor::Battle::UI {

// DragOnly: the pad isn't shown. Full and DragAndTap have the same effect.
NAMED_ENUM(PadMode, Full, DragOnly, DragAndTap)

// Virtual pad that appears where the player touches the screen. Dragging moves the character, a tap attacks, a long press starts the launch
// attack, a flick dodges. Times are real time, independent of the battle speed.
class VirtualPadView : public ViewBase, public IPointerDown, public IPointerUp, public IDrag {
 public:
  Ref<Object> padBase, moveStick;  // the ring, and the knob in it
  Ref<Image> padBaseGauge;         // fills during a long press
  Ref<Flickable> flicker;
  // moveDecisionRange: minimum length of a drag, as a share of the radius, squared. walkingSpeedDecisionRange: share of the radius at which
  // the character runs at full speed. stickMoveRange: radius, as a share of the ring's width.
  float moveDecisionRange = 0, walkingSpeedDecisionRange = 1, stickMoveRange = 0.5f;
  PadMode controlType = PadMode::Full;
  LAYOUT_OF(ViewBase, VirtualPadView, padBase, moveStick, padBaseGauge, flicker, moveDecisionRange, walkingSpeedDecisionRange,
            stickMoveRange, controlType);

  void Initialize();
  Stream<Vec2> OnMove() const { return onMove; }          // each frame while dragging: offset from the start
  Stream<> OnMoveStop() const { return onMoveStop; }
  Stream<Direction> OnFlick() const { return onFlick; }
  Stream<float> OnPressed() const { return onPress; }     // each frame while held still: duration in seconds
  Stream<float> OnUp() const { return onUp; }             // end of a touch without dragging: duration in seconds
  const Observable<float>& LongPressRate() const { return longPressRate; }  // share of LaunchAttackTime(); 1: starts the attack
  float LaunchAttackTime() const { return launchAttackTime; }
  void SetLaunchAttackTime(float sec) { launchAttackTime = sec; }
  float BaseRadius() const { return padBase->Size().x * stickMoveRange; }
  float CustomRadius() const { return BaseRadius() * walkingSpeedDecisionRange * (1 - moveDecisionRange); }

  void SetActive(bool isActive);
  void SetControllable(bool isControllable);  // true: also takes over a touch that is already down
  void ResetGauge();
  void StopMove();       // ignores the rest of the current touch
  void TakeOverTouch();  // takes over a touch that is already down

  void OnCreate() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnPointerDown(const Pointer& pointer) override;
  void OnPointerUp(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;

 private:
  void Follow(int id, Vec2 from);
  float HeldFor() const;

  float launchAttackTime = 0.333f;
  std::optional<int> pointerId;
  bool isDragging = false, isInitialized = false, isControllable = true;
  Vec2 rootPosition, moveDelta;
  double beginTime = 0;
  Subject<Vec2> onMove{this};
  Subject<> onMoveStop{this};
  Subject<Direction> onFlick{this};
  Subject<float> onPress{this}, onUp{this};
  Observable<float> longPressRate{this};
};

}  // namespace Velnor::Battle::UI
