#pragma once
#include "battle/stage/battle_skill_camera.h"
#include "battle/stage/field_camera.h"
#include "battle/stage/radial_blur.h"
#include "battle/stage/stage.h"

namespace Velnor::Battle {

NAMED_ENUM(CameraType, Normal, Scroll, Skill, Boss, Victory)

// Battlefield and its camera, which follows a fighter, scrolls to the next wave, or shows a skill, the boss or the winner.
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

  void Pause() override {}  // a skill pauses the other fighters, but not the camera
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
  Ref<Object> bars;  // foreground objects, shown only while scrolling
  float depth = 5;   // depth of the walkable ground

  float fieldOfView = 0;  // from the layout; the camera's is larger in windows narrower than 4:3
  CameraType type = CameraType::Scroll;
  Ref<Object> target;
  Vec3 scrollPosition;
  CameraShot shown, before;  // current shot; shot at the last change of `type`
  float time = 0;            // seconds since that change
  CameraConfiner confiner;
  CameraShake shake;
};
using BattleFieldCameras = BattleStageView;

}  // namespace Velnor::Battle
