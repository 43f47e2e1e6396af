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

// Sounds that a CuePlayer has started.
class SoundPlayingList {
 public:
  void AddPlaying(PlaybackData data) { playingSounds.push_back(std::move(data)); }
  void UpdateData();  // removes sounds that have ended
  const std::vector<PlaybackData>& List() const { return playingSounds; }

  bool IsUseSheet(const std::string& cueSheetName) const;
  bool IsPlaying(const std::string& cueSheetName, const std::string& cueName);  // false if paused

 private:
  std::vector<PlaybackData> playingSounds;
};

// Audio source whose volume is a base volume, multiplied by a temporary factor.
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

// Audio source that loads the cue sheets it needs, and records what it has started. Several can share the list and the loader.
class SoundPlayer {
 public:
  SoundPlayer(int category, SoundPlayingList& playingList, SoundSheetLoader& sheetLoader)
      : source(category), playingList(playingList), sheetLoader(sheetLoader) {}
  ~SoundPlayer() { volumeFade.Kill(); }

  void Play(const std::string& cueSheetName, const std::string& cueName, bool isLoop, bool isAutoLoad, bool isStream);
  void Stop() { source.Stop(); }
  void Stop(const std::string& cueSheetName, const std::string& cueName);  // also if another player with the same list has started it
  void Pause() { source.Pause(); }
  void Resume() { source.Resume(); }
  void Pause(const std::string& cueName);
  void Resume(const std::string& cueName);

  // With a fader, a new sound fades in while the previous one fades out. Times in seconds; negative: no fade.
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
