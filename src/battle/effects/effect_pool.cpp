/*
 * Plays visual effects on pooled objects, so that an effect that has ended can be used again.
 * EffectPool::Get() takes a reserved view or builds one, the caller starts it with Play(), and the
 * view then checks every frame whether it is over and returns itself through Delete() and Drop().
 * Between Get() and Drop() a view is listed in `playing`, afterwards in `reserved` under its name.
 * Pauses are counted in the pool and passed on to the playing views.
 */
#include "battle/effects/effect_pool.h"

#include "engine/core/clock.h"
#include "engine/draw/figure.h"
#include "engine/draw/particles.h"
#include "engine/motion/timeline.h"
#include "engine/scene/template.h"
#include "framework/events.h"

namespace Velnor::Battle {

// ---------------------------------------------------------------- EffectView

void EffectView::Play(const ActionEffect& effect, Ref<Object> newOwner, Ref<Object> newBone, bool isFlip) {
  owner = newOwner;
  bone = newBone;
  offset = {isFlip ? -effect.At.x : effect.At.x, effect.At.y, effect.At.z};
  object->transform.rotation = effect.Angles;
  object->transform.scale = {isFlip ? -effect.Scale.x : effect.Scale.x, effect.Scale.y, effect.Scale.z};
  timeLeft = effect.Duration;
  // Needs the bone, which is therefore cleared only afterwards: an effect that doesn't follow is
  // placed once and then stays put, because Follow() does nothing without a bone.
  Follow();
  if (!effect.IsBoneFollow) bone = {};
  Begin(effect.IsForcePlay);
}

void EffectView::Play(Vec3 position, bool isFlip, bool isForce) {
  bone = {};
  timeLeft = 0;
  object->transform.rotation = {};
  object->transform.scale = {isFlip ? -1.0f : 1.0f, 1, 1};
  object->SetWorldPosition(position);
  Begin(isForce);
}

void EffectView::Begin(bool isForce) {
  isForcePlay = isForce;
  effect->SetActive(true);  // starts its clips
  for (auto& figure : figures) figure->Play(AnimationName);
}

void EffectView::Follow() {
  if (bone) object->SetWorldPosition(bone->WorldPosition() + offset);
}

void EffectView::OnFrame() {
  VorbexBase::OnFrame();
  // Between Get() and Play() the inner effect is still inactive; without this check the view would
  // count as ended and be dropped before it starts.
  if (isPaused || !effect->IsActive()) return;
  const bool isTimed = timeLeft > 0;
  if (isTimed && (timeLeft -= DeltaTime()) <= 0) return Delete();
  const bool plays = std::ranges::any_of(timelines, [](auto& one) { return one->IsPlaying(); }) ||
                     std::ranges::any_of(particles, [](auto& one) { return one->IsAlive(); }) ||
                     std::ranges::any_of(figures, [](auto& one) { return one->Time() < one->Length(); });
  // A duration is only an upper limit: with 2 seconds and clips of 0.5 seconds the effect ends
  // after 0.5, unless it is a Loop. A Loop without a duration runs until it is dropped from
  // outside.
  if (!plays && EffectType != Battle::EffectType::Loop) Delete();
}

void EffectView::SetPaused(bool value) {
  if (isForcePlay) value = false;
  if (std::exchange(isPaused, value) == value) return;
  for (auto& timeline : timelines) timeline->SetPaused(value);
  for (auto& cloud : particles) cloud->isPaused = value;
  for (auto& figure : figures) figure->speed = value ? 0 : 1;
}

void EffectView::Delete() {
  if (pool) pool->Drop(*this);
}

// ---------------------------------------------------------------- EffectPool

void EffectPool::OnCreate() {
  VorbexBase::OnCreate();
  Events::AddHandler(*this);
}
void EffectPool::OnDestroy() {
  Events::RemoveHandler(*this);
  VorbexBase::OnDestroy();
}

Ref<EffectView> EffectPool::Make(const std::string& name) {
  Object& host = Object::Create("Effect " + std::to_string(createdCount++), &*object);
  const auto effect = Instantiate("Effect/" + name, &host);
  if (!effect) {
    host.Destroy();
    return {};
  }
  auto& view = host.Add<EffectView>();
  view.pool = this;
  view.AnimationName = name;
  view.effect = effect;
  view.timelines = effect->AllInChildren<Timeline>();
  view.particles = effect->AllInChildren<Particles>();
  view.figures = effect->AllInChildren<Figure>();
  effect->SetActive(false);
  host.SetActive(false);
  return &view;
}

void EffectPool::Prepare(const std::set<std::string>& names) {
  for (auto& name : names)
    if (auto& ready = reserved[name]; ready.empty())
      if (const auto view = Make(name)) ready.push_back(view);
}

Ref<EffectView> EffectPool::Get(const std::string& name, EffectType type) {
  auto& ready = reserved[name];
  const Ref<EffectView> view = ready.empty() ? Make(name) : ready.back();
  if (!view) return {};
  // Make() doesn't add to `reserved`, so the list is still empty here if the view is new, and only
  // a reused view is taken off.
  if (!ready.empty()) ready.pop_back();
  view->EffectType = type;
  view->owner = {};
  view->isPaused = false;
  view->object->SetActive(true);
  playing.push_back(view);
  return view;
}

void EffectPool::Drop(EffectView& view) {
  // A second Drop() of the same view ends here. Otherwise it would be reserved twice and handed to
  // two callers at once.
  if (std::erase(playing, Ref(&view)) == 0) return;
  // Get() resets only the flag, so clips, particles and figures must run again before the view is
  // reserved.
  view.SetPaused(false);
  view.bone = {};
  view.effect->SetActive(false);
  view.object->SetActive(false);
  reserved[view.AnimationName].push_back(&view);
}

void EffectPool::Remove(const Object& owner, const std::function<bool(const EffectView&)>& test) {
  // Iterates over a copy, because Drop() erases from `playing`.
  for (auto& view : std::vector(playing))
    if (view && view->owner.Get() == &owner && test(*view)) Drop(*view);
}

void EffectPool::SetPaused(int change) {
  // Pause and hit stop can overlap: 0, 1, 2, then 1 after the first end, which still pauses. A
  // surplus resume stays at 0.
  pauseCount = std::max(pauseCount + change, 0);
  for (auto& view : playing)
    if (view) view->SetPaused(pauseCount > 0);
}

}  // namespace Velnor::Battle
