/*
 * Shows one fighter: its figure, effects, ground marks and the messages to the HUD. LoadSkelar
 * creates the avatar on first use and clears what an earlier figure left, so it must run before
 * methods that use the avatar. Place then sets the figure each time it is called, either at the
 * given position or, after AttachBone, at the holder's bone until ReleaseBone. Tweens and
 * sequences are kept in members, so that a new hit or figure can stop them. Effects come from a
 * shared pool and are matched to this fighter by its object.
 */
#include "battle/characters/character_view.h"

#include "battle/effects/effect_pool.h"
#include "common/color_type.h"
#include "engine/core/clock.h"
#include "engine/draw/canvas.h"
#include "engine/scene/template.h"
#include "framework/events.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

// Can be null when no pool is registered, so the callers test it and then show nothing.
static Ref<EffectPool> Effects() { return Events::GetReference<EffectPool>(); }

void CharacterViewBase::LoadSkelar(const std::string& figure, std::shared_ptr<const BattlePlayableAssetList> next,
                                   IActionReceiver& receiver) {
  motions = std::move(next);
  if (!avatar) avatar = &Object::Create("gimbal", &*object).Add<BattleAvatar>();
  // Needs the avatar created above, since StopBlink ends in Recover, which resets its color.
  StopBlink();
  fall.Kill();
  ClearBattleEffect();
  holder = holderBone = {};
  bodyOffset = {};
  if (circle) circle->object->SetActive(false);  // may be left from a boss that used the object before
  avatar->Load(figure, receiver);
  avatar->isPaused = false;
}

void CharacterViewBase::Place(Vec3 position, bool isLeft) {
  // A grabbed fighter ignores the given position and direction.
  if (holderBone) {  // grabbed: follows the bone and its rotation, facing the holder
    const Matrix bone = holderBone->ToWorld();
    const float side = bone.Scale().x < 0 ? 1 : -1;
    // Taken from y, because the sign of the x scale holds the direction and is rewritten below.
    const float size = std::abs(avatar->object->transform.scale.y);
    object->SetWorldPosition(bone.origin + Vec3(holdOffset.x, holdOffset.y, holdOffset.z + 0.1f));
    Vec3& turn = avatar->object->transform.rotation;
    // Keeps the tilt around x and adds the bone's turn around z: a bone at 30 degrees with a hold
    // angle of 15 gives 45.
    turn = {turn.x, holdAngles.y, bone.Degrees().z + holdAngles.z};
    avatar->object->transform.scale.x = side * size;
  } else {
    object->SetLocalPosition(position);
    avatar->object->SetLocalPosition(bodyOffset);
    avatar->SetFlip(isLeft);
  }
  PlaceMarks();
}

void CharacterViewBase::SetPaused(bool value, bool trembles) {
  if (!avatar) return;
  avatar->isPaused = value;
  // Trembling needs a pause, so resuming always ends it.
  avatar->SetTrembling(value && trembles);
}

// ---------------------------------------------------------------- hits and death

void CharacterViewBase::Damage(DamageType type, const std::string& motion) {
  // Stops the landing effect and sound of a death that this hit interrupts. Loop effects stay,
  // because they belong to buffs that outlast the hit.
  fall.Kill();
  StopBlink();
  if (const auto pool = Effects()) pool->Remove(*object, [](auto& view) { return view.EffectType != EffectType::Loop; });
  if (motion.empty()) Play(DamageTypeExtensions::ToAnimationType(type));
  else avatar->PlayAnimation(motion);
}

void CharacterViewBase::Guard() {
  fall.Kill();
  StopBlink();
  Play(AnimationType::Guard);
}

void CharacterViewBase::Dead() {
  Play(AnimationType::Dead);
  constexpr float untilGround = 0.43f, untilSound = 0.07f;
  // The shock comes after 0.43 seconds and the sound 0.07 later, at 0.5. The sequence is kept so
  // that a hit in between can cancel both.
  fall = Sequence(this)
             .AppendInterval(untilGround)
             .AppendCallback([this] { PlayEffect({.Name = "shock_single_01"}); })
             .AppendInterval(untilSound)
             .AppendCallback([] { PlaySE(SEType::SeBattleDown); });
}

void CharacterViewBase::Blink(std::function<void()> onComplete) {
  blink.Kill();
  // The number of flashes must be odd: at the end share * 31 is 31, which is odd, so the figure
  // finishes hidden. With an even number it would finish visible. Full darkness comes after 0.8 of
  // the 2 seconds, at share 0.4.
  constexpr float seconds = 2, flashes = 31;
  blink = Tween(this, seconds, [this](float share) {
            const float dark = std::min(share * seconds / 0.8f, 1.0f);
            SetVisible(ToInt(share * flashes) % 2 == 0);
            avatar->Fill({0, 0, 0}, Lerp(0.6f, 0.95f, dark));
            if (shadow) shadow->strength = 1 - dark;
          }, Ease::Linear).OnComplete(std::move(onComplete));
}

void CharacterViewBase::StopBlink() {
  // Kill before Recover, or the running tween could hide and darken the figure again.
  blink.Kill();
  Recover();
}

void CharacterViewBase::Recover() {
  SetVisible(true);
  avatar->Fill({1, 1, 1}, 0);
  if (shadow) shadow->strength = 1;
}

// ---------------------------------------------------------------- effects

void CharacterViewBase::PlayEffect(const ActionEffect& effect) {
  const auto pool = Effects();
  const auto view = pool ? pool->Get(effect.Name, effect.Type) : Ref<EffectView>();
  // The name root means the fighter's object and not a bone of the figure.
  if (view) view->Play(effect, object, effect.Bone == "root" ? object : Ref<Object>(&avatar->Bone(effect.Bone)), IsLeft());
}

void CharacterViewBase::HitEffect(const std::string& effect, Vec3 position) {
  fall.Kill();
  const auto pool = Effects();
  if (const auto view = pool ? pool->Get(effect, EffectType::Common) : Ref<EffectView>()) view->Play(position, IsLeft(), true);
}

void CharacterViewBase::ClearBattleEffect() {
  // Dropped first, because the removal below also takes the skill area back into the pool.
  skillArea = {};
  if (const auto pool = Effects()) pool->Remove(*object, [](auto&) { return true; });
}

// Names wait in a queue, so buffs added together don't cover each other. Three at once appear at
// 0, 0.4 and 0.8 seconds.
void CharacterViewBase::PlayFixBuffEffect(const BuffEffect& buff) {
  if (!buff.EffectName.empty()) newBuffs.push_back(buff.EffectName);
  if (!isShowingBuffs && IsRunning()) ShowBuffs().Forget();
}

Task<> CharacterViewBase::ShowBuffs() {
  constexpr float playBuffEffectTime = 0.4f;
  // Stays set through the last delay: a buff arriving then doesn't start a second loop but is
  // picked up by this one.
  isShowingBuffs = true;
  while (!newBuffs.empty()) {
    PlayEffect({.Name = newBuffs.front()});
    newBuffs.pop_front();
    co_await Delay(playBuffEffectTime);
  }
  isShowingBuffs = false;
}

void CharacterViewBase::DeleteBuffEffect(const BuffEffect& buff) {
  // A buff without a loop effect ends silently, even if it names a delete effect or sound.
  if (buff.LoopEffectName.empty()) return;
  if (const auto pool = Effects()) pool->Remove(*object, [&](auto& view) { return view.AnimationName == buff.LoopEffectName; });
  if (!buff.DeleteEffectName.empty()) PlayEffect({.Name = buff.DeleteEffectName});
  if (!buff.DeleteSoundName.empty()) SoundManager::Instance()->SE->Play(buff.DeleteSoundName);
}

// Shows one rectangle on the ground that covers the skill's whole range.
void CharacterViewBase::ShowBattleSkillArea(const BattleHitRangeData& range, Color color) {
  HideBattleSkillArea();
  const auto pool = Effects();
  skillArea = pool ? pool->Get(EffectNameConst::SquareArea, EffectType::Loop) : Ref<EffectView>();
  if (!skillArea) return;
  const Rect area = range.GetAreaRect();
  const Vec2 center = area.Center();
  // The flat rectangle lies on the ground, so its y becomes z. A center of (3, 0) with width 4 and
  // height 2 gives a place of (3, 0.05, 0) and a scale of (4, 1, 2).
  skillArea->Play({.Name = EffectNameConst::SquareArea,
                   .At = {center.x, 0.05f, center.y},
                   .Scale = {area.width, 1, area.height},
                   .IsForcePlay = true},
                  object, object, IsLeft());
  if (const auto image = skillArea->object->GetInChildren<Image>()) image->color = color;
}
void CharacterViewBase::HideBattleSkillArea() {
  // Pooled views are reused, so the one remembered here may meanwhile serve another fighter. It is
  // deleted only if this object still owns it.
  if (const auto area = std::exchange(skillArea, {}); area && area->owner == object) area->Delete();
}

// ---------------------------------------------------------------- ground markers

void CharacterViewBase::CreateShadow() {
  if (shadow) return;
  if (const auto mark = Instantiate("Prefabs/Battle/CharacterShadow", &*object)) shadow = mark->Get<ShadowView>();
}

void CharacterViewBase::CreateCircle(bool isBoss) {
  if (!circle)
    if (const auto ring = Instantiate(isBoss ? "Prefabs/Battle/BossCircle" : "Prefabs/Battle/CharacterCircle", &*object))
      circle = ring->Get<CircleView>();
  UpdateGauge(0);
  SetCircleActive(true);
}
void CharacterViewBase::SetCircleActive(bool isActive) {
  if (circle) isActive ? circle->ShowCircle() : circle->HideCircle();
}

void CharacterViewBase::PlaceMarks() {
  // x follows the animated body and z the object, while y is 0, so the marks stay on the ground
  // under a jumping figure.
  const Vec3 ground(avatar->BodyPosition().x, 0, object->WorldPosition().z);
  if (shadow) {
    shadow->object->SetActive(avatar->object->IsActiveInTree());
    shadow->Fit(avatar->Width(), avatar->object->WorldPosition().y, ground);
  }
  // A paused figure passes zero time: the circle keeps its place under the fighter but doesn't
  // advance.
  if (circle) circle->UpdateCircle(ground, avatar->isPaused ? 0 : DeltaTime());
}

// ---------------------------------------------------------------- HP and damage numbers

void CharacterViewBase::UpdateHP(const HpChange& hp, bool isBoss) const {
  Events::Execute<IUpdateGaugeHandler>([&](auto& hud) {
    if (isBoss) hud.OnDrawBoss(hp);
    else hud.OnDraw(object.Get(), avatar->object, hp);
  });
}
void CharacterViewBase::PopDamage(const DamageData& damage) const {
  Events::Execute<IDamageDrawHandler>([&](auto& hud) { hud.OnDraw(object.Get(), avatar->object, damage); });
}

// ---------------------------------------------------------------- body position

void CharacterViewBase::AttachBone(CharacterViewBase& other, const std::string& bone, Vec3 offset, Vec3 angles) {
  holder = other.object;
  holderBone = &other.avatar->Bone(bone);
  holdOffset = offset;
  holdAngles = angles;
}

Vec3 CharacterViewBase::ReleaseBone() {
  // While held, Place has put the object at the bone. Otherwise the avatar's position counts, as
  // it includes the body offset. The exchange ends the hold in either case.
  Vec3 place = std::exchange(holderBone, {}) ? object->WorldPosition() : avatar->object->WorldPosition();
  if (holder) place.z = std::exchange(holder, {})->WorldPosition().z;  // its bones have another z, since the figure is tilted
  // Removes the turn that the hold gave the figure; Place doesn't reset it for a free fighter.
  avatar->object->transform.rotation = {};
  return {place.x, std::max(place.y, 0.0f), place.z};
}

Task<> CharacterViewBase::JumpIn(Vec3 from, float seconds) {
  avatar->PlayAnimation("battle_jumpin_001");
  // Set before the tween starts, so the figure doesn't appear at its destination first. The model
  // can already stand there: an offset of -8 shrinks to -6 at share 0.25 and ends at 0.
  bodyOffset = from;
  co_await Tween(this, seconds, [this, from](float share) { bodyOffset = from * (1 - share); }, Ease::InSine);
}

// ---------------------------------------------------------------- party members

void CharacterView::PlayTribeOutlineColor() {
  PlayEffect({.Name = EffectNameConst::TribeMoveEffect, .IsForcePlay = true});
  flicker.Kill();
  // One pass lasts 1/15 second, the first half red and the second gold.
  flicker = Tween(this, 1 / 15.0f, [this](float share) {
              avatar->SetOutlineColor(GetColor(share < 0.5f ? ColorType::TribeColorRed : ColorType::TribeColorGold));
            }, Ease::Linear).SetLoops(0).SetUnscaled();
}
void CharacterView::StopTribeOutlineColor() {
  flicker.Kill();
  avatar->SetOutlineColor({0, 0, 0});
}

// ---------------------------------------------------------------- enemies

void EnemyView::SetActiveDownEffect(bool isActive, int level) {
  // The mark is created when first switched on; switching it off before that does nothing.
  if (isActive && !stars)
    if (const auto mark = Instantiate("Prefabs/Battle/DownEffect", &*object)) stars = mark->Get<DownEffectView>();
  if (!stars) return;
  stars->object->SetActive(isActive);
  stars->ChangeDownLevel(level);
}

void EnemyView::PlaceMarks() {
  CharacterViewBase::PlaceMarks();
  // Runs after the base has placed the other marks, and keeps the stars on the animated body, not
  // on the object's origin.
  if (stars && stars->object->IsActive()) stars->object->SetWorldPosition(avatar->BodyPosition());
}

}  // namespace Velnor::Battle
