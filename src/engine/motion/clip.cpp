/*
 * Turns clip files into tracks of timed keys and writes their values into scene objects. Reading
 * matches the first word of each line with the `properties` table, and the track keeps a pointer
 * to that entry, whose setter applies the value during playback. Find() and Load() share one cache
 * by path, so a clip that was read successfully is parsed once and shared by all its users. A
 * BoundClip looks up the target objects when it is created; after that, Show() sets the pose for a
 * time, and CallEvents() sends the events of a time span.
 */
#include "engine/motion/clip.h"

#include <filesystem>
#include <unordered_map>

#include "engine/base/color.h"
#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"
#include "engine/draw/figure.h"
#include "engine/scene/template.h"

namespace Engine {

// ---------------------------------------------------------------- animated properties

struct Property {
  const char* name;
  // At most 4, the size of Key::value, from which Show() copies and interpolates.
  int numbers;  // count of numbers in a value; 0: a text, which isn't interpolated
  // `place`: the object's position in the layout.
  void (*set)(Object& object, Vec3 place, const float* value, const std::string& text);
};

static void SetAlpha(Object& object, Vec3, const float* value, const std::string&) {
  if (const auto group = object.Get<CanvasGroup>()) group->alpha = value[0];
  else if (const auto graphic = object.Get<Graphic>()) graphic->color.a = value[0];
}

// A FigurePart takes precedence and gets the bare text; otherwise the text is looked up as a
// sprite.
static void SetSprite(Object& object, Vec3, const float*, const std::string& text) {
  if (const auto part = object.Get<FigurePart>()) part->Show(text);
  else if (const auto image = object.Get<Image>()) image->sprite = Sprite::Find(text);
}

// Tracks point into this table, so it has to outlive every clip. Another property needs only an
// entry here, unless its text needs a check of its own in ReadKey().
static const Property properties[] = {
    {"alpha", 1, SetAlpha},
    {"color", 4, [](Object& object, Vec3, const float* v, auto&) {
      if (auto graphic = object.Get<Graphic>()) graphic->color = {v[0], v[1], v[2], v[3]};
    }},
    {"active", 0, [](Object& object, Vec3, const float*, auto& text) { object.SetActive(text == "true"); }},
    {"offset", 2, [](Object& object, Vec3 place, const float* v, auto&) { object.transform.position = place + Vec3(v[0], v[1]); }},
    {"at", 2, [](Object& object, Vec3 place, const float* v, auto&) { object.transform.position = {v[0], v[1], place.z}; }},
    {"place", 3, [](Object& object, Vec3, const float* v, auto&) { object.transform.position = {v[0], v[1], v[2]}; }},
    {"scale", 2, [](Object& object, Vec3, const float* v, auto&) { object.transform.scale = {v[0], v[1], 1}; }},
    {"rotation", 1, [](Object& object, Vec3, const float* v, auto&) { object.transform.rotation.z = v[0]; }},
    {"size", 2, [](Object& object, Vec3, const float* v, auto&) { object.transform.size = {v[0], v[1]}; }},
    {"pivot", 2, [](Object& object, Vec3, const float* v, auto&) { object.transform.pivot = {v[0], v[1]}; }},
    {"sprite", 0, SetSprite},
    {"fill", 1, [](Object& object, Vec3, const float* v, auto&) { if (auto image = object.Get<Image>()) image->fill.amount = v[0]; }},
};

// ---------------------------------------------------------------- parsing

static Clip::Key ReadKey(const ConfigNode& line, const Property* property, const std::string& field, const std::string& ease) {
  // "0.2:1=OutBack" arrives as the field "0.2:1" and the ease "OutBack". An event may omit the
  // colon: "0.1" is then all time, and its number stays 0.
  const auto colon = field.find(':');
  Clip::Key key{0, colon == std::string::npos ? "" : field.substr(colon + 1), {}, Ease::OutQuad};
  const std::string_view name = property ? property->name : "event";
  bool fits = ReadNumbers(field.substr(0, colon), &key.time, 1) && (colon != std::string::npos || !property);
  // The text is checked here, so that an error names its line instead of showing up in playback. A
  // sprite's text passes unchecked.
  if (name == "color") {
    const auto color = ReadColor(key.text);
    fits = fits && color;
    if (color) std::copy_n(&color->r, 4, key.value);
  } else if (name == "active") {
    fits = fits && (key.text == "true" || key.text == "false");
  } else if (!property) {
    fits = fits && (key.text.empty() || ReadNumbers(key.text, key.value, 1));
  } else if (property->numbers) {
    // One number serves both axes: "0:1.5" for a scale gives 1.5,1.5.
    const bool isOneForBoth = property->numbers == 2 && ReadNumbers(key.text, key.value, 1);
    if (isOneForBoth) key.value[1] = key.value[0];
    else fits = fits && ReadNumbers(key.text, key.value, property->numbers);
  }
  // A key without "=" has the ease "true" and keeps the default.
  if (ease != "true") {
    const int* known = TableOf(Ease()).Find(ease);
    fits = fits && known;
    if (known) key.ease = static_cast<Ease>(*known);
  }
  if (!fits) line.Fail("the key \"" + field + (ease == "true" ? "" : "=" + ease) + "\" does not fit");
  return key;
}

static Clip::Track ReadTrack(const ConfigNode& line) {
  // For an event, the search ends at std::end(properties), which must not get into the track: a
  // null property is what marks an event during playback.
  const auto property = std::ranges::find(properties, line.type, [](auto& one) { return std::string_view(one.name); });
  const bool isEvent = line.type == "event";
  if (property == std::end(properties) && !isEvent) line.Fail("nothing is called " + line.type);
  Clip::Track track{isEvent ? "" : line.name, isEvent ? nullptr : property, isEvent ? line.name : "", {}};
  for (auto& [field, ease] : line.fields) {
    track.keys.push_back(ReadKey(line, track.property, field, ease));
    // Show() searches the keys by bisection, and Read() takes the last one as the latest. Equal
    // times are allowed and make a jump: with 0.1:0 0.1:1, the value is 1 from 0.1 on.
    if (track.keys.size() > 1 && track.keys.back().time < track.keys[track.keys.size() - 2].time) line.Fail("the keys are not in order");
  }
  // Later code takes the first or last key without asking whether there is one.
  if (track.keys.empty()) line.Fail("expected keys, such as 0.2:1");
  return track;
}

std::shared_ptr<const Clip> Clip::Read(const std::string& path) {
  auto clip = std::make_shared<Clip>();
  for (auto& line : ConfigNode::Read(path).lines) {
    if (line.type == "loop") {
      clip->isLoop = true;
    } else if (line.type == "length") {
      if (!ReadNumbers(line.name, &clip->length, 1)) line.Fail("expected a number of seconds");
    } else {
      clip->tracks.push_back(ReadTrack(line));
    }
  }
  // Keys are in order, so the last one of each track is enough. An explicit length of 0 counts as
  // none.
  if (clip->length == 0)
    for (auto& track : clip->tracks) clip->length = std::max(clip->length, track.keys.back().time);
  return clip;
}

// Never destroyed, so it stays usable during the exit of the program. A null entry stands for a
// clip that couldn't be read.
static auto& known = *new std::unordered_map<std::string, std::shared_ptr<const Clip>>;  // by path

static std::string PathOf(const std::string& name) { return contentFolder + "/clips/" + name + ".clip"; }
static std::shared_ptr<const Clip> ReadNamed(const std::string& name) {
  // Read() returns a const clip, so the name is set in a copy.
  auto clip = std::make_shared<Clip>(*Clip::Read(ContentFile("clips/" + name + ".clip")));
  clip->name = name;
  return clip;
}

std::shared_ptr<const Clip> Clip::Find(const std::string& name) {
  // The entry is made before reading. If that fails, it stays null: the error is logged once, and
  // later calls return null without trying again.
  const auto [found, isNew] = known.try_emplace(PathOf(name));
  if (isNew) LogExceptions([&] { found->second = ReadNamed(name); });
  return found->second;
}

Task<> Clip::Load(std::string folder) {
  std::vector<std::string> names;
  // With an error code, a missing folder gives an empty loop instead of an exception.
  std::error_code missing;
  for (auto& entry : std::filesystem::directory_iterator(contentFolder + "/clips/" + folder, missing)) {
    const std::string name = folder + "/" + entry.path().stem().string();
    if (!known.contains(PathOf(name))) names.push_back(name);
  }
  if (names.empty()) co_return;
  // The worker gets its own copy of the names and fills only a local list. `known` has no lock, so
  // it is changed only after the wait.
  const auto read = co_await OnWorker([names] {
    std::vector<std::shared_ptr<const Clip>> all;
    for (auto& name : names) {
      try {
        all.push_back(ReadNamed(name));
      } catch (const ContentError&) {  // Find() logs it
      }
    }
    return all;
  });
  // If Find() has added the same clip in the meantime, its entry stays.
  for (auto& clip : read) known.try_emplace(PathOf(clip->name), clip);
}

// ---------------------------------------------------------------- playback

BoundClip::BoundClip(std::shared_ptr<const Clip> bound, Object& object, Places& places) : clip(std::move(bound)), root(&object) {
  // Without a clip there are no targets and Show() does nothing, but CallEvents() must not be
  // called.
  if (!clip) return;
  for (auto& track : clip->tracks) {
    if (!track.property) continue;
    const auto target = track.object == "." ? Ref<Object>(&object) : object.Find(track.object);
    // Only this track is dropped; the others still play.
    if (!target) {
      LogWarning("the clip " + clip->name + " animates " + track.object + ", which doesn't exist below " + object.name);
      continue;
    }
    auto place = std::ranges::find(places, target, &Places::value_type::first);
    // Only the first clip that meets an object notes its position. Later ones reuse it, even if
    // the object has moved by then.
    if (place == places.end()) place = places.insert(place, {target, target->transform.position});
    // The pointer to the track stays valid because this object shares ownership of the clip.
    targets.push_back({&track, target, place->second});
  }
}

void BoundClip::Begin(float time) const {
  Show(time);
  // A span excludes its start, so events at 0 need one that begins before 0. Starting at a later
  // time sends none.
  if (time == 0) CallEvents(-1, 0);
}

void BoundClip::Advance(float from, float to) const {
  // The pose comes first, so that receivers see the objects as they are at `to`.
  Show(to);
  CallEvents(from, to);
}

void BoundClip::Show(float time) const {
  for (auto& [track, object, place] : targets) {
    // The object may have been destroyed since the clip was bound.
    if (!object) continue;
    const auto& keys = track->keys;
    // `next` is the first key after `time`. With 0:0 0.2:1 at 0.1, it is the second key; half the
    // way becomes 0.75 by OutQuad, and so does the value. From 0.2 on there is no next key, and
    // the last value holds.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Clip::Key::time);
    const auto& from = next == keys.begin() ? *next : next[-1];
    float value[4];
    std::copy_n(from.value, 4, value);
    if (next != keys.begin() && next != keys.end()) {
      // The divisor is above 0, since from.time <= time < next->time.
      const float share = Apply(next->ease, (time - from.time) / (next->time - from.time));
      for (int i = 0; i < track->property->numbers; ++i) value[i] = Lerp(from.value[i], next->value[i], share);
    }
    // Texts aren't mixed: the earlier key's text holds until the next key is reached.
    track->property->set(*object, place, value, from.text);
  }
}

void BoundClip::CallEvents(float after, float to) const {
  // A loop from 0.9 to 0.1 in a clip of length 1 sends the events after 0.9 up to 1 here, then
  // those from the beginning up to 0.1 below. `after` must not exceed the length.
  if (to < after) CallEvents(std::exchange(after, -1), clip->length);
  for (auto& track : clip->tracks) {
    if (track.property) continue;
    for (auto& key : track.keys) {
      // Checked for each key, since a receiver may destroy the object. Events go out track by
      // track, so those of different tracks may not be in order of time.
      if (key.time <= after || key.time > to || !root) continue;
      for (auto& receiver : root->All<IClipEvents>())
        if (receiver) LogExceptions([&] { receiver->OnClipEvent(track.event, ToInt(key.value[0])); });
    }
  }
}

}  // namespace Engine
