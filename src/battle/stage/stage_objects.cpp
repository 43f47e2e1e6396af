/*
 * Runs the breakable objects and items of a battlefield, from their creation for a wave to the
 * effect of a picked-up item. The manager builds both kinds from templates as children of its own
 * object and connects them by callbacks: an object that breaks asks it for an item, and an item
 * asks it for a party member nearby and then hands over its effect. The manager's Begin must run
 * before anything is created, because placement reads the field range from the stage model.
 * Attacks reach the objects through the manager, which is registered as an event handler.
 */
#include "battle/stage/stage_objects.h"

#include <random>

#include "battle/characters/character_presenter_base.h"
#include "battle/effects/effect_pool.h"
#include "engine/core/clock.h"
#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "framework/events.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/stage_items.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

// Gravity is in units per second squared. The other three are factors: the share of a hit's force
// that becomes speed, and the shares of vertical and horizontal speed kept at each bounce.
static constexpr float gravity = 9.81f, lightness = 0.5f, bounce = 0.35f, friction = 0.7f;

// Instantiates a template in an object of its own. Returns null if the template is missing.
static Ref<Object> Place(const std::string& name, const std::string& path, Object& parent, Vec3 position) {
  // The object must exist first, because the template is instantiated into it. If that fails, the
  // empty object is removed again.
  Object& object = Object::Create(name, &parent);
  object.layer = parent.layer;
  object.transform.position = position;
  if (!Instantiate(path, &object)) {
    object.Destroy();
    return {};
  }
  return &object;
}

// ---------------------------------------------------------------- breakable objects

void StageObjectPresenter::Begin(const StageObjectData& data, const Box& range) {
  // The settings belong to the instantiated template, so this must run after Place has succeeded.
  settings = object->GetInChildren<StageObjectSettings>();
  fieldRange = range;
  itemId = data.ItemId;
  hitsLeft = settings->useCount;
}

void StageObjectPresenter::OnFrame() {
  VorbexBase::OnFrame();
  // A velocity of exactly zero means at rest. An object that was placed above the ground therefore
  // stays there until a hit moves it.
  if (velocity == Vec3()) return;
  const float seconds = DeltaTime();
  Vec3& place = object->transform.position;
  velocity.y -= gravity * seconds;
  place = place + velocity * seconds;
  if (place.y <= 0) {
    place.y = 0;
    // Below a vertical speed of 1 the object stops completely, instead of making ever smaller
    // bounces. A hit starts it with (3, 1.5); it lands at about the same vertical speed and goes
    // on with about (2.1, 0.53), and the next landing is slow enough to stop it.
    velocity = std::abs(velocity.y) < 1 ? Vec3() : Vec3(velocity.x * friction, -velocity.y * bounce);
  }
  // Only x and z are held inside the field. The height is kept from the fall above.
  const Vec3 inside = fieldRange.Closest(place);
  place = {inside.x, place.y, inside.z};
}

bool StageObjectPresenter::HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit) {
  // A hit is tested in every tick while it is active, so its id is remembered to count it once.
  // Objects without hits left stay in the manager's list and must refuse further hits here.
  if (hitsLeft < 1 || hit.HitId == lastHitId || !hit.Intersects(Bounds())) return false;
  lastHitId = hit.HitId;
  PlaySE(hit.HitEffectData.HitSound);
  const bool isFromRight = attacker.model->CurrentPosition().x > object->transform.position.x;
  if (const auto pool = Events::GetReference<EffectPool>())
    if (const auto effect = pool->Get(hit.HitEffectData.HitEffectName, EffectType::Common))
      effect->Play(hit.GetCrossPoint(Bounds()), isFromRight);
  // The push goes away from the attacker: to the left if the attacker stands on the right.
  const Vec3 force(isFromRight ? -6 : 6, 3);
  velocity = force * lightness;
  // With a useCount of 3, the first hit leaves 2 (4 <= 3 is false), the second leaves 1 (2 <= 3)
  // and shows the cracked sprite, and the third breaks the object. The check of the suffix keeps
  // it from being appended twice.
  if (--hitsLeft < 1) Break(force);
  else if (hitsLeft * 2 <= settings->useCount && settings->body && !settings->body->sprite->name.ends_with("_cracked"))
    settings->body->sprite = Sprite::Find(settings->body->sprite->name + "_cracked");
  return true;
}

// Pushes the debris in the direction of the last hit.
static Task<> PushDebris(Ref<EffectView> effect, Vec3 force) {
  // The effect may disappear during this frame, so the reference is tested again after the wait.
  co_await NextFrame();
  if (!effect) co_return;
  static std::minstd_rand dice(1);  // separate generator, so that the battle's random numbers stay reproducible
  const auto any = [](float from, float to) { return from + (to - from) * static_cast<float>(dice() % 1024) / 1024; };
  // Each particle gets the force with a random whole depth from -3 to 2, scaled by 3.6 to 4.8. A
  // force of 6 to the right thus adds 21.6 to 28.8 to its x velocity.
  for (auto& particles : effect->object->AllInChildren<Particles>())
    particles->Each([&](auto& one) { one.velocity = one.velocity + Vec3(force.x, force.y, std::floor(any(-3, 3))) * any(3.6f, 4.8f); });
}

void StageObjectPresenter::Break(Vec3 force) {
  const Vec3 place = object->transform.position;
  // The item starts at half the height of the object and falls from there.
  if (itemId) SpawnItem(itemId, place + Vec3(0, settings->bounds.y / 2));
  if (const auto pool = Events::GetReference<EffectPool>()) {
    if (const auto effect = pool->Get(settings->breakEffectName, EffectType::Common)) {
      effect->Play(place, false);
      PushDebris(effect, force).Forget();
    }
  }
  PlaySE(SEType::SeBattleDestroyGimmick);
  // The object is only switched off, not destroyed, so the manager's references to it stay usable
  // until the battlefield changes.
  object->SetActive(false);
}

// ---------------------------------------------------------------- items

void StageItemPresenter::OnStart() {
  VorbexBase::OnStart();
  // The height at creation is the start of the fall, which always ends at y = 0.
  const float height = object->transform.position.y;
  fall = Tween(this, 0.3f, [this, height](float share) { object->transform.position.y = height * (1 - share); }, Ease::InQuart);
}

void StageItemPresenter::OnFrame() {
  VorbexBase::OnFrame();
  // Returning before the time is added keeps a pause from using up the waiting time.
  if (stage->IsPaused()) return;
  constexpr float leaveTime = 0.6f;  // seconds before it can be taken, so that the player sees it
  time += DeltaTime();
  if (isTaken || time < leaveTime) return;
  const auto picker = FindPicker(object->transform.position);
  if (!picker) return;
  // Set before the effect is applied, so that later frames can't give the item a second time while
  // it rises.
  isTaken = true;
  OnGetItem(*picker);
  Rise().Forget();
}

Task<> StageItemPresenter::Rise() {
  // Both tweens write the height, so the fall must end before the rise begins.
  fall.Kill();
  const float from = object->transform.position.y;
  co_await Tween(this, 0.5f, [this, from](float share) { object->transform.position.y = Lerp(from, 3.0f, share); }, Ease::InOutBack);
  object->SetActive(false);
}

// ---------------------------------------------------------------- StageObjectManager

void StageObjectManager::Begin(const SearchManager& searchManager, Ref<PartyModel> partyModel, Ref<BattleStageModel> stageModel) {
  // Only the address is kept: the search manager must outlive the items, which use it to find
  // their picker.
  search = &searchManager;
  party = partyModel;
  stage = stageModel;
}

void StageObjectManager::OnCreate() {
  VorbexBase::OnCreate();
  Events::AddHandler(*this);
}
void StageObjectManager::OnDestroy() {
  Events::RemoveHandler(*this);
  VorbexBase::OnDestroy();
}

void StageObjectManager::CreateStageObjects(const WaveData& wave) {
  // The exchange stores the new name and compares the old one with it. Waves on the same field
  // keep the existing objects and add theirs. On a new field, items on the ground go too, because
  // they are children of the same object.
  if (std::exchange(fieldName, wave.FieldName) != wave.FieldName) {  // a new battlefield starts without the old objects
    for (Object* child : object->Children()) child->Destroy();
    objects.clear();
  }
  for (int i = 1; auto& data : wave.StageObjects) {
    // Ids are padded to three digits for the template name: 7 becomes 007, and 1234 stays as it
    // is.
    const std::string number = std::to_string(data.ObjectId);
    const auto place = Place("StageObject" + std::to_string(i++),
                             "StageObject/StageObject_" + std::string(3 - std::min<std::size_t>(number.size(), 3), '0') + number,
                             *object, data.Position);
    if (!place) continue;  // missing template, already logged
    auto& one = place->Add<StageObjectPresenter>();
    one.SpawnItem = [this](int itemId, Vec3 position) { CreateStageItem(itemId, position); };
    one.Begin(data, stage->FieldRange);
    objects.push_back(&one);
  }
}

void StageObjectManager::HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit) {
  // The loop runs over a copy, so that a change of the list during a hit can't invalidate it. One
  // attack can hit several objects.
  for (auto& one : std::vector(objects)) one->HitAttack(attacker, hit);
}

void StageObjectManager::CreateStageItem(int itemId, Vec3 position) {
  const auto item = MasterDataManager::Get<MasterData::StageItems>().ListByKey(itemId);
  if (!item) return LogError("存在しないステージアイテムIDを指定しました:" + std::to_string(itemId));
  const auto place =
      Place("StageItem" + std::to_string(itemId), "StageItem/" + item->AssetName, *object, stage->FieldRange.Closest(position));
  if (!place) return;
  auto& one = place->Add<StageItemPresenter>();
  one.stage = stage;
  one.FindPicker = [this](Vec3 from) { return search->SearchPlayer(from, 3); };
  // Category and value are copied into the callback, so the pickup doesn't need the table row
  // again.
  one.OnGetItem = [this, category = MasterConst::StageItemCategory(item->Category), value = item->Value](auto& picker) {
    ExecuteGetItem(picker, category, value);
  };
}

void StageObjectManager::ExecuteGetItem(CharacterModelBase& picker, MasterConst::StageItemCategory category, int value) {
  using Category = MasterConst::StageItemCategory;
  if (category == Category::SpSkillStock) {
    LogInfo("超必殺技のストックが回復しました。");
    party->AddStockSpSkill(value);
  } else if (category == Category::HpHeal) {
    LogInfo("HPが回復しました。");
    // The value is a percentage of the picker's own maximum: 30 with a maximum of 1500 heals 450.
    // Calculating in double avoids integer overflow and an early loss of the fraction.
    picker.HealHp(ToInt(static_cast<double>(value) * picker.MaxHp() / 100));
  } else {
    throw InvalidOperation("存在しない効果カテゴリです：" + std::to_string(static_cast<int>(category)));
  }
  PlaySE(SEType::SeBattleHeal);
}

}  // namespace Velnor::Battle
