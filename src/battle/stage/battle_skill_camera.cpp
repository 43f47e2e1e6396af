/*
 * Derives the camera's point and distance from two objects: one stays at the caster's chest, and
 * the clip moves the other relative to it. Reset() places both, then Play() binds a clip, which
 * OnFrame() advances and Shot() reads.
 */
#include "battle/stage/battle_skill_camera.h"

#include "engine/core/clock.h"

namespace Velnor::Battle {

static const Vec3 chest{0, 1.5f};

void BattleSkillCamera::Reset(Ref<Object> caster, bool isLeft) {
  target = caster;
  if (target) object->SetWorldPosition(target->WorldPosition() + chest);
  object->transform.scale.x = isLeft ? -1 : 1;
  targetPosition->SetLocalPosition({});
  isFollow = true;
}

void BattleSkillCamera::Play(const std::string& name, float currentTime, bool follows) {
  // Leaves a running clip and its time untouched.
  if (std::exchange(isPlaying, true)) return;
  isFollow = follows;
  time = currentTime;
  clip = BoundClip(name.empty() ? nullptr : Clip::Find("skill_camera/" + name), *object, places);
}

CameraShot BattleSkillCamera::Shot() const {
  const Vec3 way = targetPosition->transform.position;
  // z changes only the distance: -4 gives 20.
  return {object->ToWorld().Point({way.x, way.y}), 24 + way.z};
}

void BattleSkillCamera::OnFrame() {
  VorbexBase::OnFrame();
  if (!isPlaying || isPaused || !clip) return;
  time += DeltaTime();
  // Holds the last pose after the end.
  clip.Show(std::min(time, clip->length));
}

void BattleSkillCamera::SetFollowPosition(const Ref<Object>& caster, Vec3 position, const Box& fieldRange) {
  if (isFollow && target && caster == target) object->SetWorldPosition(fieldRange.Closest(position) + chest);
}

}  // namespace Velnor::Battle
