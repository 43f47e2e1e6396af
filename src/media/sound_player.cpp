/*
 * Plays cues through one audio source per player and keeps track of what was started. Play loads a
 * missing sheet if asked to, drops ended sounds from the playing list and adds the new one. The
 * list can be shared, so stopping, pausing or resuming by name also reaches sounds of other
 * players. The source's volume is the product of a base volume and a scale, which can fade.
 */
#include "media/sound_player.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/math.h"
#include "media/sound_sheet_loader.h"

namespace Velnor {

void SoundPlayingList::UpdateData() {
  std::erase_if(playingSounds, [](const PlaybackData& one) { return one.Playback.IsRemoved(); });
}
// Also true for paused sounds, and for ended ones until UpdateData removes them, so callers update
// the list first.
bool SoundPlayingList::IsUseSheet(const std::string& cueSheetName) const {
  return std::ranges::find(playingSounds, cueSheetName, &PlaybackData::CueSheetName) != playingSounds.end();
}
bool SoundPlayingList::IsPlaying(const std::string& cueSheetName, const std::string& cueName) {
  UpdateData();
  return std::ranges::any_of(playingSounds, [&](auto& one) {
    return one.CueSheetName == cueSheetName && one.CueName == cueName && !one.Playback.IsPaused();
  });
}

void SoundSource::SetBaseVolume(float value) {
  baseVolume = Clamp01(value);
  // Both factors are clamped, so the product stays within 0 to 1: base 0.8 and scale 0.5 give 0.4.
  volume = baseVolume * volumeScale;
}
void SoundSource::SetVolumeScale(float scale) {
  volumeScale = Clamp01(scale);
  volume = baseVolume * volumeScale;
}

void SoundPlayer::Play(const std::string& cueSheetName, const std::string& cueName, bool isLoop, bool isAutoLoad,
                       bool isStream) {
  if (isAutoLoad && !sheetLoader.IsLoaded(cueSheetName)) sheetLoader.Load(cueSheetName, isStream);
  playingList.UpdateData();
  source.isLoop = isLoop;
  playingList.AddPlaying({cueSheetName, cueName, source.Play(cueSheetName, cueName)});
}

void SoundPlayer::Stop(const std::string& cueSheetName, const std::string& cueName) {
  for (auto& one : playingList.List())
    if (one.CueSheetName == cueSheetName && one.CueName == cueName) one.Playback.Stop();
  playingList.UpdateData();
}
void SoundPlayer::Pause(const std::string& cueName) {
  for (auto& one : playingList.List())
    if (one.CueName == cueName) one.Playback.Pause();
}
void SoundPlayer::Resume(const std::string& cueName) {
  for (auto& one : playingList.List())
    if (one.CueName == cueName) one.Playback.Resume();
}

// 0.25 becomes 250; a negative time such as -1 becomes 0, which means no fade.
static int ToMilliseconds(float seconds) { return std::max(ToInt(seconds * 1000), 0); }

void SoundPlayer::SetFadeInTime(float fadeTime) {
  if (source.fader) source.fader->inMilliseconds = ToMilliseconds(fadeTime);
}
void SoundPlayer::SetFadeOutTime(float fadeTime) {
  if (source.fader) source.fader->outMilliseconds = ToMilliseconds(fadeTime);
}

void SoundPlayer::ChangeVolumeScale(float scale, float fadeTime) {
  // A fade still running would overwrite the new scale in its next step.
  volumeFade.Kill();
  if (fadeTime <= 0) return source.SetVolumeScale(scale);
  volumeFade = MoveValue(
      nullptr, [this] { return GetVolumeScale(); }, [this](float now) { source.SetVolumeScale(now); }, scale, fadeTime,
      Ease::Linear);
}

}  // namespace Velnor
