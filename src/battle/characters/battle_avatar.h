#pragma once
#include "battle/timeline/action_lists.h"
#include "common/velnor.h"

namespace Engine { class Figure; struct Clip; }

namespace Velnor::Battle {

// Receives the events of a fighter's action that its BattleAvatar can't handle itself.
struct IActionReceiver {
  virtual ~IActionReceiver() = default;
  virtual void OnBattleHit(BattleHit& hit) = 0;  // the receiver adds the fighter's position
  virtual void OnBattleRelease(bool isThrow) = 0;  // of a grabbed fighter
  virtual void OnBattleBuff(BattleBuff& buff) = 0;
  virtual void OnBattleHitVibration(const BattleHitVibration& vibration) = 0;
  virtual void OnMove(const BattleMoveBehaviour& move, float share) = 0;  // share: progress of the move, from 0 to 1
  virtual void OnAttackCancellable() = 0;       // from now on, the next attack can follow
  virtual void OnChaseLaunchStandby() = 0;      // from now on, the fighter can jump after a launched target
  virtual void OnPauseEvent(bool isPause) = 0;  // stops all other fighters
  virtual void OnShowSkillArea(bool isShow) = 0;
  virtual void OnSkillCamera(const ActionCamera& camera) = 0;
  virtual void OnEffect(const ActionEffect& effect) = 0;
  virtual void OnTimelineCompleted() = 0;
  virtual void OnAnimationCompleted() = 0;  // end of an animation that isn't part of an action
};

// Body of a fighter: plays animations on its figure, and runs its actions in ticks of 1/60 s. Works the same without a figure.
class BattleAvatar final : public VorbexBase {
 public:
  GroupTrackId CurrentGroupTrackId = GroupTrackId::None;  // active branch of the action
  bool CanSwitchTrack = false;                            // the action has hit: its ActionMark::Switch changes to the branch Success
  bool isPaused = false;
  static inline bool hasFigures = true;  // false: for battles without rendering

  void Load(const std::string& figure, IActionReceiver& receiver);  // from resources/Character/
  void PlayTimeline(std::shared_ptr<const ActionTimeline> action, bool isCombination = false);  // isCombination: starts at its Start mark
  void PlayAnimation(const std::string& name, float speed = 1);     // cancels the action
  void StopTimeline();
  const std::string& Playing() const { return motion; }
  void ManualUpdate(float seconds);
  void SetFlip(bool isLeft) { object->transform.scale.x = std::abs(object->transform.scale.x) * (isLeft ? -1 : 1); }
  bool IsFlip() const { return object->transform.scale.x < 0; }
  void Fill(Color color, float share);  // blends the whole figure with a color
  void SetOutlineColor(Color color);    // black: none
  void SetTrembling(bool value);
  Object& Bone(const std::string& name) const;  // its own object if the bone is missing
  Vec3 BodyPosition() const;  // in world space
  Vec2 Width() const;         // leftmost and rightmost x of head, body and feet, in world space

 private:
  void Start(const std::string& name, float from);
  void Evaluate(const ActionTimeline& running);
  void Act(const ActionTimeline::Clip& clip, int index);  // index: of the clip in the action
  void SetMark(ActionMark mark, bool isOn);  // notifies the receiver when a Pause or SkillArea mark starts or ends

  IActionReceiver* receiver = nullptr;
  Ref<Engine::Figure> figure;
  Ref<Object> body;
  std::array<Ref<Object>, 3> ends;  // head and feet
  std::shared_ptr<const ActionTimeline> action;
  int tick = 0, run = 0;     // current tick of the action; unique number of this run
  float rest = 0;            // seconds since the last tick
  bool isFirstTick = false;
  bool isPausing = false, isShowingArea = false;
  std::string motion;
  std::shared_ptr<const Engine::Clip> clip;
  float motionTime = 0, motionSpeed = 1;
  bool hasMotionEnded = true;
};

}  // namespace Velnor::Battle
