#pragma once
#include "battle/stage/battle_skill_camera.h"
#include "battle/stage/field_camera.h"
#include "battle/stage/radial_blur.h"
#include "battle/stage/stage.h"

namespace Velnor::Battle {

NAMED_ENUM(CameraType, Normal, Scroll, Skill, Boss, Victory)

// The field of a fight, with the camera that looks at it: it follows somebody, goes along the way to a wave, shows a skill or the boss.
class BattleStageView final : public ViewBase, public IBattleStageView, public IPauseHandler, public ICameraVibrationHandler {
 public:
  Ref<Camera> FieldCamera() const override { return camera; }
  Ref<Battle::BattleSkillCamera> BattleSkillCamera() const override { return skillCamera; }
  float Depth() const override { return depth; }

  void ChangeNormal(Ref<Object> target) override;
  void ChangeScroll() override;
  void ChangeBattleSkill(Ref<Object> caster, bool isLeft) override;
  void ChangeBoss(Ref<Object> target) override;
  void ChangeVictory(Ref<Object> target) override;
  void SetScrollCameraPosition(Vec3 position) override;
  void EnableConfiner(const Box& range) override { confiner.Set(range.center.x, range.size.x / 2); }
  void CameraDeadEffect(bool isBoss) override;
  void Vibrate(float amplitudeGain, float frequencyGain) override { shake.Start(amplitudeGain, frequencyGain); }

  void Pause() override {}  // whoever shows a skill lets the others stand still, but not the camera
  void Resume() override {}
  void OnHitStopStart(float) override { skillCamera->Pause(); }
  void OnHitStopEnd() override { skillCamera->Resume(); }

  void OnStart() override;
  void OnLateFrame() override;
  LAYOUT_OF(ViewBase, BattleStageView, camera, skillCamera, blur, setting, bars, depth);

 private:
  void Change(CameraType next, Ref<Object> target = nullptr);
  CameraShot Goal() const;

  Ref<Camera> camera;
  Ref<Battle::BattleSkillCamera> skillCamera;
  Ref<PostEffectRadiationBlur> blur;
  Ref<BattleCameraSetting> setting;
  Ref<Object> bars;  // before the camera, while it goes along
  float depth = 5;   // of the ground that one can walk on

  float fieldOfView = 0;  // the camera's, in a window that is no higher than a tablet
  CameraType type = CameraType::Scroll;
  Ref<Object> target;
  Vec3 scrollPosition;
  CameraShot shown, before;  // before the last change
  float time = 0;            // since then
  CameraConfiner confiner;
  CameraShake shake;
};
using BattleFieldCameras = BattleStageView;

}  // namespace Velnor::Battle
