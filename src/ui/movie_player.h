#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

namespace Velnor {

// Films are templates of resources/Movie/, moved by a clip of the same name: they are sharp and fill screens of every shape.
struct MovieResourceInfo {
  std::string Path, MovieName;  // empty for one that nobody knows
};
namespace MovieDefine::MovieName { inline constexpr const char *BattlePortal = "battle_portal", *Download = "download", *GachaStart = "gacha_start"; }
namespace MovieResource {
MovieResourceInfo GetFileInfo(const std::string& movieName);  // downloaded rows before those that ship
MovieResourceInfo GetFileInfo(int movieId);
}  // namespace MovieResource

// Plays one over its rectangle. It rests while it is hidden.
class MoviePlayer : public VorbexBase {
 public:
  LAYOUT(MoviePlayer);
  bool Prepare(const std::string& path);  // ready to start, with its pictures; false: there is no such film
  Task<> PlayStart();                     // ends with the film, or for one without an end when it has faded in
  Task<> PlayStart(std::string path);
  void SetFade(float seconds) { fadeSec = seconds; }
  Task<> FadeOut();
  void Stop();
  bool IsReady() const { return film && !isPlaying; }
  bool IsPlaying() const { return isPlaying; }

 private:
  Task<> Fade(float from, float to);
  std::string clip;
  Ref<Object> film;
  float fadeSec = 0;
  bool isPlaying = false;
};

}  // namespace Velnor
