#include "battle/characters/character_view.h"

#include "common/color_type.h"
#include "framework/events.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

void CharacterViewBase::LoadSkelar(const std::string& figure, IActionReceiver& receiver) {
  if (!avatar) avatar = &Object::Create("gimbal", &*object).Add<BattleAvatar>();
  StopBlink();
  fall.Kill();
  ClearBattleEffect();
  holderBone = {};
  away = {};
  avatar->Load(figure, receiver);
  avatar->isPaused = false;
}

void CharacterViewBase::Place(Vec3 position, bool isLeft) {
  if (holderBone) {  // he hangs there, looks back at whom he hangs on, and turns with him
    const Matrix bone = holderBone->ToWorld();
    const float side = bone.Scale().x < 0 ? 1 : -1;
    const float size = std::abs(avatar->object->transform.scale.y);
    object->SetWorldPosition(bone.origin + Vec3(holdOffset.x, holdOffset.y, holdOffset.z + 0.1f));
    avatar->object->transform.rotation = Vec3(0, 0, bone.Degrees().z) + holdAngles;
    avatar->object->transform.scale.x = side * size;
    return;
  }
  object->SetLocalPosition(position);
  avatar->object->SetLocalPosition(away);
  avatar->SetFlip(isLeft);
}

void CharacterViewBase::SetPaused(bool value, bool trembles) {
  if (!avatar) return;
  avatar->isPaused = value;
  avatar->SetTrembling(value && trembles);
}

// ---------------------------------------------------------------- blows and death

void CharacterViewBase::Damage(DamageType type, const std::string& motion) {
  fall.Kill();
  StopBlink();
  avatar->PlayAnimation(motion.empty() ? GetAnimation(DamageTypeExtensions::ToAnimationType(type)) : motion);
}

void CharacterViewBase::Guard() {
  fall.Kill();
  StopBlink();
  Play(AnimationType::Guard);
}

void CharacterViewBase::Dead() {
  Play(AnimationType::Dead);
  constexpr float untilGround = 0.43f, untilSound = 0.07f;
  fall = Sequence(this)
             .AppendInterval(untilGround)
             .AppendCallback([this] { PlayEffect({.Name = "shock_single_01"}); })
             .AppendInterval(untilSound)
             .AppendCallback([] { PlaySE(SEType::SeBattleDown); });
}

void CharacterViewBase::Blink(std::function<void()> onComplete) {
  blink.Kill();
  constexpr float seconds = 2, flashes = 31;
  blink = Tween(this, seconds, [this](float share) {
            SetVisible(ToInt(share * flashes) % 2 == 0);
            avatar->Fill({0, 0, 0}, Lerp(0.6f, 0.95f, std::min(share * seconds / 0.8f, 1.0f)));
          }, Ease::Linear).OnComplete(std::move(onComplete));
}

void CharacterViewBase::StopBlink() {
  blink.Kill();
  Recover();
}

void CharacterViewBase::Recover() {
  SetVisible(true);
  avatar->Fill({1, 1, 1}, 0);
}

// ---------------------------------------------------------------- effects

void CharacterViewBase::PlayEffect(const ActionEffect&) {}
void CharacterViewBase::HitEffect(const std::string&, Vec3) {}
void CharacterViewBase::ClearBattleEffect() {}
void CharacterViewBase::AddBuff(const BuffEffect&) {}
void CharacterViewBase::RemoveBuff(const BuffEffect&) {}
void CharacterViewBase::ShowBattleSkillArea(const BattleHitRangeData&, Color) {}
void CharacterViewBase::HideBattleSkillArea() {}

void CharacterViewBase::UpdateHP(const HpChange& hp, bool isBoss) const {
  Events::Execute<IUpdateGaugeHandler>([&](auto& hud) {
    if (isBoss) hud.OnDrawBoss(hp);
    else hud.OnDraw(object.Get(), avatar->object, hp);
  });
}
void CharacterViewBase::PopDamage(const DamageData& damage) const {
  Events::Execute<IDamageDrawHandler>([&](auto& hud) { hud.OnDraw(object.Get(), avatar->object, damage); });
}

// ---------------------------------------------------------------- where his body is

void CharacterViewBase::AttachBone(CharacterViewBase& holder, const std::string& bone, Vec3 offset, Vec3 angles) {
  holderBone = &holder.avatar->Bone(bone);
  holdOffset = offset;
  holdAngles = angles;
}

Vec3 CharacterViewBase::ReleaseBone() {
  const Vec3 place = std::exchange(holderBone, {}) ? object->WorldPosition() : avatar->object->WorldPosition();
  avatar->object->transform.rotation = {};
  return {place.x, std::max(place.y, 0.0f), place.z};
}

Task<> CharacterViewBase::JumpIn(Vec3 from, float seconds) {
  avatar->PlayAnimation("battle_jumpin_001");
  away = from;
  co_await Tween(this, seconds, [this, from](float share) { away = from * (1 - share); }, Ease::InSine);
}

Vec3 CharacterViewBase::GetHeadWorldPosition() const {
  constexpr float headHeight = 2.25f;
  return avatar->object->WorldPosition() + Vec3(0, headHeight * object->transform.scale.y);
}

// ---------------------------------------------------------------- the party

void CharacterView::PlayTribeOutlineColor() {
  flicker.Kill();
  flicker = Tween(this, 1 / 15.0f, [this](float share) {
              avatar->SetOutlineColor(GetColor(share < 0.5f ? ColorType::TribeColorRed : ColorType::TribeColorGold));
            }, Ease::Linear).SetLoops(0).SetUnscaled();
}
void CharacterView::StopTribeOutlineColor() {
  flicker.Kill();
  avatar->SetOutlineColor({0, 0, 0});
}

// ---------------------------------------------------------------- enemies

void EnemyView::SetActiveDownEffect(bool, int) {}

}  // namespace Velnor::Battle
