#include "engine/motion/clip.h"

#include <unordered_map>

#include "engine/base/color.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/draw/canvas.h"
#include "engine/scene/layout.h"
#include "engine/scene/template.h"

namespace Engine {

// ---------------------------------------------------------------- what can be animated

struct Property {
  const char* name;
  int numbers;  // 0: a text, which holds until the next key
  void (*set)(Object& object, Vec3 rest, const float* value, const std::string& text);
};

static void SetAlpha(Object& object, Vec3, const float* value, const std::string&) {
  if (const auto group = object.Get<CanvasGroup>()) group->alpha = value[0];
  else if (const auto graphic = object.Get<Graphic>()) graphic->color.a = value[0];
}

static const Property properties[] = {
    {"alpha", 1, SetAlpha},
    {"color", 4, [](Object& object, Vec3, const float* v, auto&) { if (auto graphic = object.Get<Graphic>()) graphic->color = {v[0], v[1], v[2], v[3]}; }},
    {"active", 0, [](Object& object, Vec3, const float*, auto& text) { object.SetActive(text == "true"); }},
    {"offset", 2, [](Object& object, Vec3 rest, const float* v, auto&) { object.transform.position = rest + Vec3(v[0], v[1]); }},
    {"at", 2, [](Object& object, Vec3 rest, const float* v, auto&) { object.transform.position = {v[0], v[1], rest.z}; }},
    {"scale", 2, [](Object& object, Vec3, const float* v, auto&) { object.transform.scale = {v[0], v[1], 1}; }},
    {"rotation", 1, [](Object& object, Vec3, const float* v, auto&) { object.transform.rotation.z = v[0]; }},
    {"size", 2, [](Object& object, Vec3, const float* v, auto&) { object.transform.size = {v[0], v[1]}; }},
    {"pivot", 2, [](Object& object, Vec3, const float* v, auto&) { object.transform.pivot = {v[0], v[1]}; }},
    {"picture", 0, [](Object& object, Vec3, const float*, auto& text) { if (auto image = object.Get<Image>()) image->sprite = Sprite::Find(text); }},
    {"fill", 1, [](Object& object, Vec3, const float* v, auto&) { if (auto image = object.Get<Image>()) image->fill.amount = v[0]; }},
};

// ---------------------------------------------------------------- reading

static Clip::Key ReadKey(const Outline& line, const Property* property, const std::string& field, const std::string& ease) {
  Clip::Key key{0, {}, {}, Ease::OutQuad};
  const auto colon = field.find(':');
  key.text = colon == std::string::npos ? "" : field.substr(colon + 1);
  bool fits = colon != std::string::npos && ReadNumbers(field.substr(0, colon), &key.time, 1);
  const int numbers = property ? property->numbers : 1;
  if (property && std::string_view(property->name) == "color") {
    const auto color = ReadColor(key.text);
    fits = fits && color;
    if (color) std::copy_n(&color->r, 4, key.value);
  } else if (numbers) {
    if (numbers == 2 && ReadNumbers(key.text, key.value, 1)) key.value[1] = key.value[0];  // one number for both
    else fits = fits && ReadNumbers(key.text, key.value, numbers);
  }
  if (ease != "true") {
    const int* known = TableOf(Ease()).Find(ease);
    fits = fits && known;
    if (known) key.ease = static_cast<Ease>(*known);
  }
  if (!fits) line.Fail("the key \"" + field + "\" does not fit");
  return key;
}

static std::shared_ptr<const Clip> Read(const std::string& name, const std::string& path) {
  const Outline file = Outline::Read(path);
  auto clip = std::make_shared<Clip>();
  clip->name = name;
  float length = 0;
  for (auto& line : file.lines) {
    if (line.type == "length") {
      if (!ReadNumbers(line.name, &length, 1)) line.Fail("expected a number of seconds");
      continue;
    }
    const auto property = std::ranges::find(properties, line.type, [](auto& one) { return std::string_view(one.name); });
    const bool isEvent = line.type == "event";
    if (property == std::end(properties) && !isEvent) line.Fail("nothing is called " + line.type);
    Clip::Track track{isEvent ? "." : line.name, isEvent ? nullptr : property, isEvent ? line.name : "", {}};
    for (auto& [field, ease] : line.fields) {
      track.keys.push_back(ReadKey(line, track.property, field, ease));
      clip->length = std::max(clip->length, track.keys.back().time);
    }
    if (track.keys.empty()) line.Fail("expected keys, such as 0.2:1");
    clip->tracks.push_back(std::move(track));
  }
  if (length > 0) clip->length = length;
  return clip;
}

std::shared_ptr<const Clip> Clip::Find(const std::string& name) {
  static auto& known = *new std::unordered_map<std::string, std::shared_ptr<const Clip>>;
  const std::string path = contentFolder + "/clips/" + name + ".clip";
  const auto [found, isNew] = known.try_emplace(path);
  if (isNew) Guarded([&] { found->second = Read(name, path); });
  return found->second;
}

// ---------------------------------------------------------------- showing

BoundClip::BoundClip(std::shared_ptr<const Clip> bound, Object& object) : clip(std::move(bound)), root(&object) {
  if (!clip) return;
  for (auto& track : clip->tracks) {
    if (!track.property) continue;
    const auto target = track.object == "." ? Ref<Object>(&object) : object.Find(track.object);
    if (target) targets.push_back({&track, target, target->transform.position});
    else LogWarning("the clip " + clip->name + " finds no " + track.object + " below " + object.name);
  }
}

void BoundClip::Show(float time) const {
  for (auto& [track, object, rest] : targets) {
    if (!object) continue;
    const auto& keys = track->keys;
    std::size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == 0 || next == keys.size() || track->property->numbers == 0) {  // before the first key its value holds
      const auto& key = keys[next ? next - 1 : 0];
      track->property->set(*object, rest, key.value, key.text);
      continue;
    }
    const auto &from = keys[next - 1], &to = keys[next];
    const float t = Apply(to.ease, (time - from.time) / (to.time - from.time));
    float value[4];
    for (int i = 0; i < 4; ++i) value[i] = Lerp(from.value[i], to.value[i], t);
    track->property->set(*object, rest, value, from.text);
  }
}

void BoundClip::CallEvents(float from, float to) const {
  for (auto& track : clip->tracks) {
    if (track.property) continue;
    for (auto& key : track.keys) {
      if (key.time <= from || key.time > to || !root) continue;
      for (auto& receiver : root->All<IClipEvents>()) Step([&] { receiver->OnClipEvent(track.event, ToInt(key.value[0])); });
    }
  }
}

// ---------------------------------------------------------------- timelines

static auto& timelines = *new std::vector<Ref<Timeline>>;
void Timeline::OnCreate() { timelines.push_back(this); }
void Timeline::OnDestroy() { std::erase(timelines, Ref<Timeline>(this)); }

Task<> Timeline::Play(const std::string& clip) {
  Stop();
  ended = {};
  Task<> end = ended.Get();
  auto bound = std::ranges::find(known, clip, &std::pair<std::string, BoundClip>::first);
  if (bound == known.end()) bound = known.insert(known.end(), {clip, BoundClip(Clip::Find(clip), *object)});
  if (!bound->second) {
    ended.Deliver();
    return end;
  }
  playing = bound->second;
  time = 0;
  playing.Show(0);
  playing.CallEvents(-1, 0);
  return end;
}

void Timeline::Stop() {
  if (!playing) return;
  playing = {};
  ended.Deliver();
}

void Timeline::Advance(float seconds) {
  if (!playing || !IsRunning()) return;
  const float before = std::exchange(time, std::min(time + seconds * speed, playing->length));
  const BoundClip clip = playing;  // an event may start another one
  clip.Show(time);
  clip.CallEvents(before, time);
  if (time >= clip->length && playing) Stop();
}

void RunClips() {
  for (std::size_t i = 0; i < timelines.size(); ++i)
    if (const auto timeline = timelines[i]) Step([&] { timeline->Advance(FrameTime()); });
}

}  // namespace Engine
