#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/motion/ease.h"

namespace Engine {

// An animation of an object and of those below it: content/clips/NAME.clip, a line for each property that moves, with its keys. What
// follows a key is the easing that leads to it, out-quad if nothing does.
//
//   length 0.3                                # else that of the last key
//   loop                                      # again and again
//   alpha .        0:0 0.2:1                  # "." is the object itself
//   offset tape    0.06:-24,0 0.2:0,0=OutBack # from where the layout puts it
//   event stamp    0.1:3                      # calls OnClipEvent("stamp", 3)
//
// Before its first key a property has that key's value.
// Properties: alpha (of a group or a graphic), color, active, offset, at, place (at, with three numbers), scale, rotation, size, pivot,
// sprite (of a figure's part: the last word of its picture's name), fill.
struct Clip {
  struct Key {
    float time;
    std::string text;
    float value[4];
    Ease ease;
  };
  struct Track {
    std::string object;
    const struct Property* property;  // none: an event
    std::string event;
    std::vector<Key> keys;
  };
  std::string name;
  float length = 0;
  bool isLoop = false;
  std::vector<Track> tracks;

  static std::shared_ptr<const Clip> Read(const std::string& path);  // a ContentError names the place that is wrong
  static std::shared_ptr<const Clip> Find(const std::string& name);  // none when it is missing or broken; the log says why
  static Task<> Load(std::string folder);                            // reads all clips of a folder on a worker
};

// A component that clips call.
struct IClipEvents {
  virtual ~IClipEvents() = default;
  virtual void OnClipEvent(const std::string& name, int number) = 0;  // 0 when the clip gives none
};

// A clip on the objects that it moves.
class BoundClip {
 public:
  // Where the layout puts the objects: found once for all clips of a component, since a new one may begin in the middle of another.
  using Places = std::vector<std::pair<Ref<Object>, Vec3>>;

  BoundClip() = default;
  BoundClip(std::shared_ptr<const Clip> clip, Object& object, Places& places);
  void Begin(float time = 0) const;
  void Advance(float from, float to) const;  // with the events on the way; when `to` lies before `from`, it has begun anew
  void Show(float time) const;
  void CallEvents(float after, float to) const;
  const Clip* operator->() const { return clip.get(); }
  explicit operator bool() const { return clip != nullptr; }

 private:
  struct Target {
    const Clip::Track* track;
    Ref<Object> object;
    Vec3 place;
  };
  std::shared_ptr<const Clip> clip;
  Ref<Object> root;
  std::vector<Target> targets;
};

}  // namespace Engine
