#pragma once
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "engine/scene/layout.h"

namespace Engine {

// Plays clips on its object, one at a time, for example when a dialog opens and closes.
//
//   co_await timeline->Play("dialog_open");
//
// A clip that is set in the layout plays whenever the object is shown:  + Timeline clip=shine
class Timeline : public Component {
 public:
  Task<> Play(const std::string& clip);  // completes when the clip ends or is stopped, another one starts, or the object is hidden
  void Stop();                           // keeps the current pose
  void SetPaused(bool value);            // the next Play() resets it
  bool IsPlaying() const { return tween.IsPlaying(); }

  float speed = 1;  // factor; a change applies from the next Play()
  bool isUnscaled = false;  // ignores timeScale

  void OnEnable() override;
  void OnDisable() override { Stop(); }
  LAYOUT(Timeline, clip, speed, isUnscaled);

 private:
  std::string clip;
  std::vector<std::shared_ptr<const BoundClip>> known;  // all clips played so far
  BoundClip::Places places;
  Tween tween;
  bool isPaused = false;
  Promise<> stopped;  // completes the task that Play() has returned
};

}  // namespace Engine
