#pragma once
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "engine/scene/layout.h"

namespace Engine {

// Plays one clip at a time on its object: how windows open and close.
//
//   co_await timeline->Play("dialog_open");
//
// With a clip in the layout it plays that whenever it is shown:  + Timeline clip=shine
class Timeline : public Component {
 public:
  Task<> Play(const std::string& clip);  // ends when the clip has, or is stopped or hidden, or another one takes its place
  void Stop();                           // where it stands
  void SetPaused(bool value);  // until the next clip
  bool IsPlaying() const { return tween.IsPlaying(); }

  float speed = 1;  // of the next clip
  bool isUnscaled = false;  // it goes on while the game is slowed down

  void OnEnable() override;
  void OnDisable() override { Stop(); }
  LAYOUT(Timeline, clip, speed, isUnscaled);

 private:
  std::string clip;
  std::vector<std::shared_ptr<const BoundClip>> known;
  BoundClip::Places places;
  Tween tween;
  bool isPaused = false;
  Promised<> stopped;
};

}  // namespace Engine
