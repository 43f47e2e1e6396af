#pragma once
#include "battle/timeline/action_lists.h"
#include "common/velnor.h"

namespace Engine { class Figure; struct Clip; }

namespace Velnor::Battle {

// What an action does beyond the body of its fighter.
struct IActionReceiver {
  virtual ~IActionReceiver() = default;
  virtual void OnBattleHit(BattleHit& hit) = 0;  // the fighter's place is still to be filled in
  virtual void OnBattleRelease(bool isThrow) = 0;
  virtual void OnBattleBuff(BattleBuff& buff) = 0;
  virtual void OnBattleHitVibration(const BattleHitVibration& vibration) = 0;
  virtual void OnMove(const BattleMoveBehaviour& move, float share) = 0;  // of the way: 0 as it begins
  virtual void OnAttackCancellable() = 0;
  virtual void OnChaseLaunchStandby() = 0;
  virtual void OnPauseEvent(bool isPause) = 0;  // for all others
  virtual void OnShowSkillArea(bool isShow) = 0;
  virtual void OnSkillCamera(const ActionCamera& camera) = 0;
  virtual void OnEffect(const ActionEffect& effect) = 0;
  virtual void OnTimelineCompleted() = 0;
  virtual void OnAnimationCompleted() = 0;  // a motion has ended that belongs to no action
};

// The body of a fighter: his figure, the motion that it plays, and the action, in ticks of 1/60 s. Without a figure it does all the same.
class BattleAvatar final : public VorbexBase {
 public:
  GroupTrackId CurrentGroupTrackId = GroupTrackId::None;  // the branch
  bool CanSwitchTrack = false;                            // the action has struck
  bool isPaused = false;
  static inline bool hasFigures = true;  // false: for fights that nobody watches

  void Load(const std::string& figure, IActionReceiver& receiver);  // of resources/Character/
  void PlayTimeline(std::shared_ptr<const ActionTimeline> action, bool isCombination = false);  // one that follows another skips in
  void PlayAnimation(const std::string& name, float speed = 1);     // ends the action
  void StopTimeline();
  const std::string& Playing() const { return motion; }
  void ManualUpdate(float seconds);
  void SetFlip(bool isLeft) { object->transform.scale.x = std::abs(object->transform.scale.x) * (isLeft ? -1 : 1); }
  bool IsFlip() const { return object->transform.scale.x < 0; }
  void Fill(Color color, float share);  // over all of him
  void SetOutlineColor(Color color);    // black: none
  void SetTrembling(bool value);
  Object& Bone(const std::string& name) const;  // himself, when he has none of that name
  Vec3 BodyPosition() const;  // in the world
  Vec2 Width() const;         // from where to where he reaches there, from his head to his feet

 private:
  void Start(const std::string& name, float from);
  void Evaluate(const ActionTimeline& running);
  void Act(const ActionTimeline::Clip& clip, int number);
  void Hold(ActionMark mark, bool isOn);

  IActionReceiver* receiver = nullptr;
  Ref<Engine::Figure> figure;
  Ref<Object> body;
  std::array<Ref<Object>, 3> ends;  // his head and his feet
  std::shared_ptr<const ActionTimeline> action;
  int tick = 0, run = 0;     // of the action; which one it is, of all that were ever played
  float rest = 0;            // time that is too short for a tick
  bool isFirstTick = false;
  bool isPausing = false, isShowingArea = false;
  std::string motion;
  std::shared_ptr<const Engine::Clip> clip;
  float motionTime = 0, motionSpeed = 1;
  bool hasMotionEnded = true;
};

}  // namespace Velnor::Battle
