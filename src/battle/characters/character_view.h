#pragma once
#include <deque>

#include "battle/characters/battle_avatar.h"
#include "battle/characters/markers.h"
#include "battle/rules/damage.h"
#include "engine/motion/tween.h"

namespace Velnor::Battle {

class EffectView;

// Base class of a fighter's view: body, effects, HP gauge and damage numbers.
class CharacterViewBase : public ViewBase {
 public:
  void LoadSkelar(const std::string& figure, std::shared_ptr<const BattlePlayableAssetList> motions, IActionReceiver& receiver);
  void ManualUpdate(float seconds) { avatar->ManualUpdate(seconds); }
  void Place(Vec3 position, bool isLeft);  // once per frame
  void SetPaused(bool value, bool trembles);

  // Animations. Damage() and Guard() cancel a running fall or fade-out.
  void Play(AnimationType type, float speed = 1) { avatar->PlayAnimation(motions->GetAnimation(type), speed); }
  bool IsPlaying(AnimationType type) const { return avatar->Playing() == motions->GetAnimation(type); }
  void Damage(DamageType type, const std::string& motion);
  void Guard();
  void Dead();
  void PlayAttack(std::shared_ptr<const ActionTimeline> action, bool isCombination = false) {
    avatar->PlayTimeline(std::move(action), isCombination);
  }
  void EnableSwitchTrack() { avatar->CanSwitchTrack = true; }

  // Death and revival.
  void DeadStandby() { avatar->Fill({0, 0, 0}, 0.6f); }  // darkens the dying fighter
  void DeadEffect() { PlayEffect({.Name = "hit_last_single_01", .Bone = "body", .Duration = 3}); }
  void TribeHitEffect() { PlayEffect({.Name = "hit_tribe_single_01", .Bone = "body", .Duration = 3}); }
  void Blink(std::function<void()> onComplete);  // flickers and fades out
  void Recover();

  void PlayEffect(const ActionEffect& effect);
  void HitEffect(const std::string& effect, Vec3 position);
  void ClearBattleEffect();
  void PlayFixBuffEffect(const BuffEffect& buff);  // queued: simultaneous buffs show one after another
  void DeleteBuffEffect(const BuffEffect& buff);
  void ShowBattleSkillArea(const BattleHitRangeData& range, Color color);
  void HideBattleSkillArea();

  // Ground markers: a shadow, and a ring whose gauge fills during a long press.
  void CreateShadow();
  void CreateCircle(bool isBoss);
  void SetCircleActive(bool isActive);
  void UpdateGauge(float rate) { if (circle) circle->UpdateGauge(rate); }

  void UpdateHP(const HpChange& hp, bool isBoss) const;
  void PopDamage(const DamageData& damage) const;

  // Grabbed: the body follows a bone of the other fighter.
  void AttachBone(CharacterViewBase& other, const std::string& bone, Vec3 offset, Vec3 angles);
  Vec3 ReleaseBone();  // returns the position of the release

  void SetFakeHeight(float height) { bodyOffset = {0, height}; }  // an action lifts the body off the ground
  Task<> JumpIn(Vec3 from, float seconds);                         // jumps to its position; `from`: offset of the start
  void SetScale(float scale) { object->transform.scale = {scale, scale, scale}; }
  void SetVisible(bool value) { avatar->object->SetActive(value); }
  bool IsLeft() const { return avatar->IsFlip(); }

  Ref<BattleAvatar> avatar;

 protected:
  virtual void PlaceMarks();  // updates the markers' positions

 private:
  void StopBlink();
  Task<> ShowBuffs();
  std::shared_ptr<const BattlePlayableAssetList> motions;
  Ref<Object> holder, holderBone;
  Vec3 holdOffset, holdAngles;
  Vec3 bodyOffset;  // offset of the body from the fighter's position, e.g. during jumps
  Tween blink, fall;
  Ref<ShadowView> shadow;
  Ref<CircleView> circle;
  Ref<EffectView> skillArea;
  std::deque<std::string> newBuffs;  // effects of new buffs, still to be shown
  bool isShowingBuffs = false;
};

class CharacterView final : public CharacterViewBase {
 public:
  static constexpr float TribeJumpinTime = 0.5f;
  Task<> GoPlayGroundJumpIn() { return JumpIn({-10, 5}, 0.3f); }  // entrance from the reserve
  Task<> TribeJumpin() { return JumpIn({-10, 6}, TribeJumpinTime); }
  void PlayTribeOutlineColor();
  void StopTribeOutlineColor();

 private:
  Tween flicker;
};

class EnemyView final : public CharacterViewBase {
 public:
  void SetActiveDownEffect(bool isActive, int level = 0);  // stars above a fallen enemy

 private:
  void PlaceMarks() override;
  Ref<DownEffectView> stars;
};

}  // namespace Velnor::Battle
