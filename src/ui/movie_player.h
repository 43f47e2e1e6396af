#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/clip.h"
#include "media/cue_player.h"

namespace Velnor {

// Films are templates of resources/Movie/, moved by a clip of the same name, so they are sharp on every screen. The server's media may
// bring more of them. One without a size of its own fills the screen; one that has a size keeps its shape.
struct MovieResourceInfo {
  std::string Path, MovieName;  // empty for one that nobody knows
};
namespace MovieDefine::MovieName {
inline constexpr const char *BattlePortal = "battle_portal", *Download = "download", *GachaStart = "gacha_start";
}
namespace MovieResource {
MovieResourceInfo GetFileInfo(const std::string& movieName);  // downloaded rows before those that ship
MovieResourceInfo GetFileInfo(int movieId);
}  // namespace MovieResource

// What is heard of a film: an event of its clip is the name of a cue in this sheet.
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

// Shows one over its rectangle. While it is hidden the film stands still.
class MoviePlayer : public VorbexBase {
 public:
  LAYOUT(MoviePlayer);
  // With its pictures; false: there is no such film, or one plays.
  Task<bool> Prepare(std::string path, float volume = 1, bool isLoop = false);
  Task<> PlayStart();  // ends with the film; one that loops, when it has faded in
  Task<> PlayStart(std::string path, float volume, bool isLoop = false);
  void PlayBackground(const std::string& movieName);  // silent, again and again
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
  std::vector<std::shared_ptr<const Sprite>> pictures;
  std::string filePath;
  Ref<Object> film;
  BoundClip clip;
  BoundClip::Places places;
  float time = 0, fadeSec = 0;
  bool isPlaying = false, isLoop = false;
};

}  // namespace Velnor
