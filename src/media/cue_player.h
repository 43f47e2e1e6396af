#pragma once
#include <string>
#include <variant>

#include "common/typed_id.h"
#include "common/velnor.h"
#include "media/sound_define.h"
#include "media/sound_master.h"
#include "media/sound_player.h"
#include "media/sound_sheet_loader.h"

namespace Velnor {

// Mixer categories. The player can set the volume of each.
enum SoundCategory { CategoryBGM, CategorySE, CategoryVoice };

// Base of the players for music, effects and voices. Unknown cues are logged and ignored.
class CuePlayer : public VorbexBase {
 public:
  CuePlayer(SoundCategory category, std::string folder)
      : sheetLoader(std::move(folder)), player(category, playingList, sheetLoader), category(category) {}

  void ChangeVolume(float volume) { Sound::SetCategoryVolume(category, volume); }  // volume setting of the category, 0 to 1
  void ChangeVolumeScale(float volume, float fadeTime = 0) { player.ChangeVolumeScale(volume, fadeTime); }  // temporary factor, 0 to 1
  void ResetVolumeScale() { player.ResetVolumeScale(); }
  void UnloadUnusedAll() { sheetLoader.UnloadUnusedAll(playingList); }

 protected:
  SoundPlayingList playingList;
  SoundSheetLoader sheetLoader;
  SoundPlayer player;

 private:
  const SoundCategory category;
};

// Fade times in seconds; negative: no fade.
struct FadeTimes {
  float in = -1, out = -1;
  FadeTimes() = default;
  FadeTimes(float both) : in(both), out(both) {}
  FadeTimes(float in, float out) : in(in), out(out) {}
};

class BGMPlayer : public CuePlayer {
 public:
  using Key = std::variant<BGMType, MasterBgmCueId, std::string>;  // type, id or name

  BGMPlayer();
  // If this music is already playing, it continues, unless isForce restarts it. `None` changes nothing.
  void Play(const Key& music, FadeTimes fade = {}, bool isAutoLoad = true, bool isForce = false);
  void Stop(float fadeTime = -1);
  void Pause() { player.Pause(); }
  void Resume() { player.Resume(); }
  Task<> PreLoad(Key music);

  BgmMaster master;
  std::string PlayingBgmName;  // empty if there is none
};

class SEPlayer : public CuePlayer {
 public:
  using Key = std::variant<SEType, MasterSeCueId, std::string>;

  SEPlayer();
  void Play(const Key& effect, bool isAutoLoad = true) { PlaySE(effect, false, isAutoLoad); }
  void PlayLoop(const Key& effect, bool isAutoLoad = true) { PlaySE(effect, true, isAutoLoad); }
  void PlaySE(const Key& effect, bool isLoop, bool isAutoLoad = true);
  void PlayFade(const std::string& seName, float fadeInTime, float fadeOutTime, bool isAutoLoad = true);  // loops, on a source of its own

  void Stop() { player.Stop(); }
  void Stop(const std::string& seName);  // all playbacks of this effect
  void StopFade() { fadePlayer.Stop(); }
  void StopFade(float fadeTime);

  void ChangeVolumeScale(float volume, float fadeTime = 0);  // both of the following
  void ChangeVolumeScaleNormal(float volume, float fadeTime = 0) { player.ChangeVolumeScale(volume, fadeTime); }
  void ChangeVolumeScaleFade(float volume, float fadeTime = 0) { fadePlayer.ChangeVolumeScale(volume, fadeTime); }
  void ResetVolumeScale() { ChangeVolumeScale(1); }

  Task<> PreLoad(Key effect);
  Task<> LoadCommonCueSheet();
  void UnloadUnusedAll();

  SeMaster master;

 private:
  SoundPlayer fadePlayer;
};

class VoicePlayer : public CuePlayer {
 public:
  VoicePlayer() : CuePlayer(CategoryVoice, "Voice/") {}
  // Does nothing if the character has no voice.
  void Play(MasterCharacterId id, VoiceSuffix suffix = VoiceSuffix::None, bool isAutoLoad = true);
  void Stop();
  Task<> PreLoad(MasterCharacterId id);

 private:
  std::string Select(MasterCharacterId id);
};

}  // namespace Velnor
