#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/clip.h"
#include "media/cue_player.h"

namespace Velnor {

// A movie isn't a video file, but a template in content/resources/Movie/ with a clip of the same name that animates it. The server can
// offer additional ones. A movie without a size fills the player; one with a size keeps its aspect ratio.
struct MovieResourceInfo {
  std::string Path, MovieName;  // empty if the movie is unknown
};
namespace MovieDefine::MovieName {
inline constexpr const char *BattlePortal = "battle_portal", *Download = "download", *GachaStart = "gacha_start";
}
namespace MovieResource {
MovieResourceInfo GetFileInfo(const std::string& movieName);  // downloaded movies take precedence over built-in ones
MovieResourceInfo GetFileInfo(int movieId);
}  // namespace MovieResource

// Sound of a movie: an event of its clip plays the cue of that name in `sheet`.
class MovieSound : public VorbexBase, public IClipEvents {
 public:
  LAYOUT(MovieSound, sheet);
  void SetVolume(float volume) { player.ChangeVolume(volume); }
  void OnClipEvent(const std::string& cue, int) override { player.Play(sheet, cue, false, true, true); }
  void OnEnable() override { player.Resume(); }
  void OnDisable() override { player.Pause(); }

 private:
  std::string sheet;
  SoundPlayingList playing;
  SoundSheetLoader sheets{"BGM/"};
  SoundPlayer player{CategoryBGM, playing, sheets};
};

// Plays a movie in its rectangle. Pauses while it is hidden.
class MoviePlayer : public VorbexBase {
 public:
  LAYOUT(MoviePlayer);
  // Loads the movie with its textures. Returns false if it doesn't exist, or if another one is playing.
  Task<bool> Prepare(std::string path, float volume = 1, bool isLoop = false);
  Task<> PlayStart();  // completes at the end of the movie; if it loops, after the fade-in
  Task<> PlayStart(std::string path, float volume, bool isLoop = false);
  void PlayBackground(const std::string& movieName);  // muted and looping
  void Stop();
  bool IsReady() const { return film && !isPlaying; }
  bool IsPlaying() const { return isPlaying; }

  void SetFade(float seconds) { fadeSec = seconds; }
  Task<> FadeIn() { return Fade(0, 1); }
  Task<> FadeOut() { return Fade(1, 0); }

  void OnMotion() override;

 private:
  void AdjustAspect();
  Task<> Fade(float from, float to);
  std::vector<std::shared_ptr<const Sprite>> images;
  std::string filePath;
  Ref<Object> film;
  BoundClip clip;
  BoundClip::Places places;
  float time = 0, fadeSec = 0;
  bool isPlaying = false, isLoop = false;
};

}  // namespace Velnor
