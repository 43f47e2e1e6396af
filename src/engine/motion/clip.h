#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/motion/ease.h"

namespace Engine {

// Keyframe animation of an object and its descendants, from content/clips/NAME.clip. Each line animates one property of one object, with
// keys of the form TIME:VALUE. A key can name the easing that leads to it; the default is OutQuad.
//
//   length 0.3                                # default: the time of the last key
//   loop
//   alpha .        0:0 0.2:1                  # "." is the object itself
//   offset tape    0.06:-24,0 0.2:0,0=OutBack # relative to the position in the layout
//   event stamp    0.1:3                      # calls OnClipEvent("stamp", 3)
//
// Before its first key a property has that key's value.
// Properties: alpha (of a CanvasGroup, else of a graphic), color, active, offset, at (x,y), place (x,y,z), scale, rotation, size, pivot,
// fill, and sprite: an image's path. For a FigurePart, only the last word of its name: "rage" shows face_rage instead of face_calm.
struct Clip {
  struct Key {
    float time;
    std::string text;  // the value as written
    float value[4];    // its numbers; for an event, the number to send
    Ease ease;
  };
  struct Track {
    std::string object;               // name of a descendant; ".": the object itself
    const struct Property* property;  // null: an event
    std::string event;
    std::vector<Key> keys;
  };
  std::string name;
  float length = 0;
  bool isLoop = false;
  std::vector<Track> tracks;

  static std::shared_ptr<const Clip> Read(const std::string& path);  // throws ContentError, which names the invalid line
  static std::shared_ptr<const Clip> Find(const std::string& name);  // null if it is missing or invalid, which is logged
  static Task<> Load(std::string folder);                            // preloads all clips of a folder on a worker thread
};

// Receives the events of clips. For components of the object that the clip is played on.
struct IClipEvents {
  virtual ~IClipEvents() = default;
  virtual void OnClipEvent(const std::string& name, int number) = 0;  // number: 0 if the clip gives none
};

// Clip bound to the objects that it animates.
class BoundClip {
 public:
  // Positions of the objects in the layout. Shared by all clips of a component, since a clip can start while another has moved the objects.
  using Places = std::vector<std::pair<Ref<Object>, Vec3>>;

  BoundClip() = default;
  BoundClip(std::shared_ptr<const Clip> clip, Object& object, Places& places);
  void Begin(float time = 0) const;
  void Advance(float from, float to) const;     // also sends the events in between; `to` < `from`: a loop has restarted
  void Show(float time) const;                  // without events
  void CallEvents(float after, float to) const;  // excluding those at `after`
  const Clip* operator->() const { return clip.get(); }
  explicit operator bool() const { return clip != nullptr; }

 private:
  struct Target {
    const Clip::Track* track;
    Ref<Object> object;
    Vec3 place;  // position in the layout
  };
  std::shared_ptr<const Clip> clip;
  Ref<Object> root;
  std::vector<Target> targets;
};

}  // namespace Engine
