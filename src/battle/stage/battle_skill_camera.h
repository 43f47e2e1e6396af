#pragma once
#include "battle/stage/field_camera.h"
#include "common/velnor.h"
#include "engine/motion/clip.h"

namespace Velnor::Battle {

// A point that a clip of content/clips/skill_camera/ moves about whoever shows a skill, mirrored with him: the field's camera looks
// there. The clip moves "target", measured from his breast; ahead or back, it brings the camera nearer or further away.
class BattleSkillCamera final : public VorbexBase {
 public:
  void Reset(Ref<Object> caster, bool isLeft);
  void Play(const std::string& clip, float currentTime, bool isFollow);  // the first one counts, until Stop
  void Stop() { isFollow = isPlaying = false; }
  void Pause() { isPaused = true; }
  void Resume() { isPaused = false; }
  // The caster has moved: it goes with him, as far as the fight's ground reaches.
  void SetFollowPosition(const Ref<Object>& caster, Vec3 position, const Box& fieldRange);
  CameraShot Shot() const;

  void OnFrame() override;
  LAYOUT_OF(VorbexBase, BattleSkillCamera, targetPosition);

 private:
  Ref<Object> targetPosition, target;
  BoundClip clip;
  BoundClip::Places places;
  float time = 0;
  bool isFollow = false, isPlaying = false, isPaused = false;
};

}  // namespace Velnor::Battle
