#pragma once
#include <string>
#include <vector>

#include "common/velnor.h"
#include "engine/motion/tween.h"
#include "engine/sound/sound.h"

namespace Velnor {

class SoundSheetLoader;

struct PlaybackData {
  std::string CueSheetName, CueName;
  Playback Playback;
};

// The sounds that a player has started, until they are known to have ended.
class SoundPlayingList {
 public:
  void AddPlaying(PlaybackData data) { playingSounds.push_back(std::move(data)); }
  void UpdateData();  // drops what has ended
  const std::vector<PlaybackData>& List() const { return playingSounds; }

  bool IsUseSheet(const std::string& cueSheetName) const;
  bool IsPlaying(const std::string& cueSheetName, const std::string& cueName);                  // a paused one is not

 private:
  std::vector<PlaybackData> playingSounds;
};

// Its volume is what the player sets for good, times what screens set for a while.
class SoundSource : public AudioSource {
 public:
  using AudioSource::AudioSource;
  void SetBaseVolume(float volume);
  void SetVolumeScale(float scale);
  float BaseVolume() const { return baseVolume; }
  float VolumeScale() const { return volumeScale; }

 private:
  float baseVolume = 1, volumeScale = 1;
};

// A source that loads the cue sheets it needs and remembers what it has started. Two may share list and loader.
class SoundPlayer {
 public:
  SoundPlayer(int category, SoundPlayingList& playingList, SoundSheetLoader& sheetLoader)
      : source(category), playingList(playingList), sheetLoader(sheetLoader) {}
  ~SoundPlayer() { volumeFade.Kill(); }

  void Play(const std::string& cueSheetName, const std::string& cueName, bool isLoop, bool isAutoLoad, bool isStream);
  void Stop() { source.Stop(); }
  void Stop(const std::string& cueSheetName, const std::string& cueName);  // whoever of the list's players has started it
  void Pause() { source.Pause(); }
  void Resume() { source.Resume(); }
  void Pause(const std::string& cueName);
  void Resume(const std::string& cueName);

  // With a fader each sound takes over from the one before. Times are in seconds; below 0 there is no fade.
  void AttachFader() { source.fader = AudioSource::Fader{}; }
  void SetFadeInTime(float fadeTime);
  void SetFadeOutTime(float fadeTime);

  void ChangeVolume(float volume) { source.SetBaseVolume(volume); }
  void ChangeVolumeScale(float scale, float fadeTime = 0);
  void ResetVolumeScale() { ChangeVolumeScale(1); }
  float GetVolumeScale() const { return source.VolumeScale(); }

 private:
  SoundSource source;
  SoundPlayingList& playingList;
  SoundSheetLoader& sheetLoader;
  Tween volumeFade;
};

}  // namespace Velnor
