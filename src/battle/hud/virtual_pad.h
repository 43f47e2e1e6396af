#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "ui/flickable.h"

namespace Velnor::Battle::UI {

NAMED_ENUM(PadMode, Full, DragOnly, DragAndTap)

// The pad appears where the thumb lands. A thumb that moves steers, a tap strikes, a long press launches, a swipe dodges. All of it is
// measured in real time, whatever the speed of the fight.
class VirtualPadView : public ViewBase, public IPointerDown, public IPointerUp, public IDrag {
 public:
  Ref<Object> padBase, moveStick;  // the ring, and the knob in it
  Ref<Image> padBaseGauge;         // fills while it is pressed
  Ref<Flickable> flicker;
  float moveDecisionRange = 0, walkingSpeedDecisionRange = 1, stickMoveRange = 0.5f;
  PadMode controlType = PadMode::Full;
  LAYOUT_OF(ViewBase, VirtualPadView, padBase, moveStick, padBaseGauge, flicker, moveDecisionRange, walkingSpeedDecisionRange,
            stickMoveRange, controlType);

  void Initialize();
  Stream<Vec2> OnMove() const { return onMove; }          // in every frame while it steers: from where the thumb came down
  Stream<> OnMoveStop() const { return onMoveStop; }
  Stream<Direction> OnFlick() const { return onFlick; }
  Stream<float> OnPressed() const { return onPress; }     // in every frame while it is held still: for how many seconds
  Stream<float> OnUp() const { return onUp; }             // a thumb that has not moved leaves, after so many seconds
  const Observable<float>& LongPressRate() const { return longPressRate; }  // 1: the launch begins
  float LaunchAttackTime() const { return launchAttackTime; }
  void SetLaunchAttackTime(float sec) { launchAttackTime = sec; }
  float BaseRadius() const { return padBase->Size().x * stickMoveRange; }
  float CustomRadius() const { return BaseRadius() * walkingSpeedDecisionRange * (1 - moveDecisionRange); }

  void SetActive(bool isActive);
  void SetControllable(bool isControllable);  // until then a thumb rests where it came down
  void ResetGauge();
  void StopMove();          // forgets the thumb
  void TakeRestingThumb();  // one that has stayed down steers on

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
