/*
 * Fills a slot with an animated figure and passes on the events of its clips.
 * CharacterSkelar::Load empties the slot, shows the indicator, waits for the textures, and then
 * lets Setup create the figure and Apply give it the stored settings. The loader keeps recently
 * used textures in a list ordered by use. An event component on each loaded character turns clip
 * events into sounds and movements.
 */
#include "ui/character_skelar.h"

#include "engine/core/clock.h"
#include "engine/scene/template.h"
#include "media/sound_manager.h"

namespace Velnor {

// ---------------------------------------------------------------- figure slot

void SkelarObjectBase::OnCreate() {
  VorbexBase::OnCreate();
  const auto apply = [this](auto) { Apply(); };
  OrderInLayer.Subscribe(apply).AddTo(*this);
  for (auto* flag : {&Visible, &FlipX, &Paused}) flag->Subscribe(apply).AddTo(*this);
}

void SkelarObjectBase::Apply() {
  // With an empty slot the settings just stay stored; Setup applies them to the next figure.
  if (!Renderer) return;
  Renderer->sortingOrder = *OrderInLayer;
  Renderer->SetEnabled(*Visible);
  Renderer->speed = *Paused ? 0 : 1;
  float& width = Renderer->object->transform.scale.x;
  // Replaces only the sign, so repeated calls don't flip back and the size is kept: 0.5 becomes
  // -0.5 and later 0.5 again.
  width = std::copysign(width, *FlipX ? -1.0f : 1.0f);
}

void SkelarObjectBase::Setup(const std::string& path) {
  // Virtual: for a CharacterSkelar this also hides the loading indicator. If no figure can be
  // created, the slot stays empty.
  Release();
  const auto figure = Instantiate(path, object.Get());
  if (!figure) return;
  Renderer = figure->Get<Figure>();
  Renderer->OnFinish().Subscribe([this] { OnFinish.Send(); }).AddTo(*Renderer);
  Apply();
}

void SkelarObjectBase::Release() {
  if (Renderer) Renderer->object->DetachAndDestroy();
  Renderer = nullptr;
}

void SkelarObjectBase::Play(const std::string& animationName) {
  if (Renderer) Renderer->Play(animationName);
}

void SkelarObjectBase::ManualUpdate(float deltaTime) {
  // Sets the playback speed to 0 through Apply, so that only Advance moves the figure. It stays
  // paused afterwards.
  Paused.Set(true);
  if (Renderer) Renderer->Advance(deltaTime);
}

// ---------------------------------------------------------------- characters

// Plays a cue only once if several figures trigger it in the same frame, e.g. when they jump together.
static void PlayClipSound(const std::string& cue) {
  static std::pair<std::string, double> last;
  std::pair next(cue, scaledClock.Now());
  if (last != next) PlaySE(cue);
  last = std::move(next);
}

Task<> CharacterSkelar::Load(std::string avatarName) {
  // Must precede SetActive(true) below, since Release hides the indicator. The indicator is
  // created on the first load and then reused.
  Release();
  if (!loadingSkelar) loadingSkelar = Instantiate("Prefabs/Loading/LoadingSkelar", object.Get());
  if (loadingSkelar) loadingSkelar->SetActive(true);
  co_await CharacterSkelarLoader::LoadSkelarAsset(avatarName);
  Setup("Character/" + avatarName);
  if (loadingSkelar) loadingSkelar->SetActive(false);
  if (!Renderer) co_return;
  // Sits on the figure's own object, where OnClipEvent looks for the Figure, and goes away with
  // it.
  auto& events = Renderer->object->Add<CharacterSkelarEvent>();
  events.OnPlaySound.Subscribe(PlayClipSound).AddTo(events);
}

void CharacterSkelar::Release() {
  SkelarObjectBase::Release();
  if (loadingSkelar) loadingSkelar->SetActive(false);
}

void CharacterSkelar::Apply() {
  SkelarObjectBase::Apply();
  if (!Renderer) return;
  Renderer->color = color;
  Renderer->fill = fill;
  Renderer->fillPhase = fillPhase;
  Renderer->outline = outline;
}

Task<bool> CharacterSkelarLoader::Load(std::string path) {
  const auto known = std::ranges::find(kept, path, &Kept::path);
  if (known != kept.end()) {
    // Moves the entry to the front without copying its images.
    kept.splice(kept.begin(), kept, known);
    co_return true;
  }
  auto images = co_await Preload(path);
  if (images.empty()) {
    LogError(path + " を読み込めませんでした。");
    co_return false;
  }
  // Added only after a successful load, so a failed path is tried again next time. The 17th entry
  // pushes out the least recently used one.
  kept.push_front({path, std::move(images)});
  if (kept.size() > cacheCount) kept.pop_back();
  co_return true;
}

// ---------------------------------------------------------------- clip events

SkelarMoveType CharacterSkelarEvent::ToMoveType(const std::string& eventName) {
  static const std::pair<const char*, MoveType> names[] = {
      {"move_front", MoveType::Front}, {"move_back", MoveType::Back}, {"move_up", MoveType::Up}, {"move_down", MoveType::Down}};
  for (auto& [name, type] : names)
    if (eventName == name) return type;
  throw InvalidOperation("Unknown eventName: " + eventName);
}

void CharacterSkelarEvent::OnClipEvent(const std::string& name, int) {
  // "sound_jump" sends "jump".
  if (name.starts_with("sound_")) return OnPlaySound.Send(name.substr(6));
  if (!name.starts_with("move_")) return LogWarning("Unknown eventName: " + name);
  const MoveType type = ToMoveType(name);
  const auto figure = object->Get<Figure>();
  const Clip* clip = figure ? figure->Current() : nullptr;
  if (!clip) return;
  const auto track = std::ranges::find(clip->tracks, name, &Clip::Track::event);
  const auto& keys = track->keys;
  // An even number of keys also guarantees that each start has a key after it, from which the
  // duration is taken below.
  if (keys.size() % 2) {
    return LogWarning("アニメーション[" + clip->name + "]のイベント[" + name + "]はキーがペアになっていません。キー数=" + std::to_string(keys.size()));
  }
  // Finds the first key after the current time; the one before it is the key that was reached.
  // With keys at 0.2, 0.5, 0.9 and 1.3, time 0.2 gives place 0, a start lasting 0.3, and time 0.5
  // gives place 1, an end.
  const auto next = std::ranges::upper_bound(keys, figure->Time(), {}, &Clip::Key::time);
  const auto place = next - keys.begin() - 1;
  // The keys alternate between the start and the end of a movement.
  if (place % 2 == 0) OnMoveStart.Send({type, next->time - keys[place].time});
  else OnMoveEnd.Send(type);
}

}  // namespace Velnor
