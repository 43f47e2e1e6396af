#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/stream.h"
#include "engine/motion/ease.h"
#include "engine/scene/layout.h"

namespace Engine {

// An animation of an object and of those below it: content/clips/NAME.clip, a line for each property that moves, with its keys. A word
// behind a key names the easing that leads to it.
//
//   length 0.3                              # else that of the last key
//   alpha .        0:0 0.2:1                # "." is the object itself
//   offset tape    0.06:-24,0 0.2:0,0=OutQuad   # from where the layout puts it
//   event stamp    0.1:3                    # calls OnClipEvent("stamp", 3)
//
// Properties: alpha (of a group or a graphic), color, active, offset, at, scale, rotation, size, pivot, picture, fill.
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
  std::vector<Track> tracks;

  static std::shared_ptr<const Clip> Find(const std::string& name);  // none when it is missing or broken; the log says why
};

struct IClipEvents {
  virtual ~IClipEvents() = default;
  virtual void OnClipEvent(const std::string& name, int number) = 0;
};

// A clip on the objects that it moves.
class BoundClip {
 public:
  BoundClip() = default;
  BoundClip(std::shared_ptr<const Clip> clip, Object& object);
  void Show(float time) const;
  void CallEvents(float from, float to) const;  // of the keys after `from`, up to `to`
  const Clip* operator->() const { return clip.get(); }
  explicit operator bool() const { return clip != nullptr; }

 private:
  struct Target {
    const Clip::Track* track;
    Ref<Object> object;
    Vec3 rest;
  };
  std::shared_ptr<const Clip> clip;
  Ref<Object> root;
  std::vector<Target> targets;
};

// Plays one clip at a time: how windows open and close.
class Timeline : public Component {
 public:
  Task<> Play(const std::string& clip);  // ends when the clip has, or is stopped, or another one takes its place
  void Stop();                    // where it stands
  void SetSpeed(float value) { speed = value; }
  bool IsPlaying() const { return bool(playing); }
  void OnDisable() override { Stop(); }

  void Advance(float seconds);
  void OnCreate() override;
  void OnDestroy() override;
  LAYOUT(Timeline);

 private:
  BoundClip playing;
  std::vector<std::pair<std::string, BoundClip>> known;  // the places at rest are those of the first play
  float time = 0, speed = 1;
  Promised<> ended;
};

void RunClips();  // a step of the frame

}  // namespace Engine
