#pragma once
#include "battle/stage/field_camera.h"
#include "common/velnor.h"
#include "engine/motion/clip.h"

namespace Velnor::Battle {

// Point at which the battle camera looks during a skill. A clip in content/clips/skill_camera/ moves the object "target" relative to the
// caster's chest, mirrored with the caster. Its z changes the distance of the camera.
class BattleSkillCamera final : public VorbexBase {
 public:
  void Reset(Ref<Object> caster, bool isLeft);
  void Play(const std::string& clip, float currentTime, bool isFollow);  // ignored until Stop() if a clip was already started
  void Stop() { isFollow = isPlaying = false; }
  void Pause() { isPaused = true; }
  void Resume() { isPaused = false; }
  // Moves along with the caster, but not beyond the field. Ignored for other fighters and for clips without isFollow.
  void SetFollowPosition(const Ref<Object>& caster, Vec3 position, const Box& fieldRange);
  CameraShot Shot() const;  // current point and distance

  void OnFrame() override;
  LAYOUT_OF(VorbexBase, BattleSkillCamera, targetPosition);

 private:
  Ref<Object> targetPosition, target;  // target: the caster
  BoundClip clip;
  BoundClip::Places places;
  float time = 0;
  bool isFollow = false, isPlaying = false, isPaused = false;
};

}  // namespace Velnor::Battle
