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

// Categories of the mixer. Each has the volume that the player has chosen.
enum SoundCategory { CategoryBGM, CategorySE, CategoryVoice };

// What music, effects and voices have in common. A cue that nobody knows is told in the log, and nothing else happens.
class CuePlayer : public VorbexBase {
 public:
  CuePlayer(SoundCategory category, std::string folder)
      : sheetLoader(std::move(folder)), player(category, playingList, sheetLoader), category(category) {}

  void ChangeVolume(float volume) { Sound::SetCategoryVolume(category, volume); }  // the player's own setting
  void ChangeVolumeScale(float volume, float fadeTime = 0) {
    player.ChangeVolumeScale(volume, fadeTime);
  }  // a screen's, for a while
  void ResetVolumeScale() { player.ResetVolumeScale(); }
  void UnloadUnusedAll() { sheetLoader.UnloadUnusedAll(playingList); }

 protected:
  SoundPlayingList playingList;
  SoundSheetLoader sheetLoader;
  SoundPlayer player;

 private:
  const SoundCategory category;
};

// Fades are in seconds; none below 0.
struct FadeTimes {
  float in = -1, out = -1;
  FadeTimes() = default;
  FadeTimes(float both) : in(both), out(both) {}
  FadeTimes(float in, float out) : in(in), out(out) {}
};

class BGMPlayer : public CuePlayer {
 public:
  using Key = std::variant<BGMType, MasterBgmCueId, std::string>;  // its type, its id, or its name

  BGMPlayer();
  // Music that plays already goes on unbroken, unless it is forced to start again. `None` changes nothing.
  void Play(const Key& music, FadeTimes fade = {}, bool isAutoLoad = true, bool isForce = false);
  void Stop(float fadeTime = -1);
  void Pause() { player.Pause(); }
  void Resume() { player.Resume(); }
  Task<> PreLoad(Key music);

  BgmMaster master;
  std::string PlayingBgmName;  // empty when there is none
};

class SEPlayer : public CuePlayer {
 public:
  using Key = std::variant<SEType, MasterSeCueId, std::string>;

  SEPlayer();
  void Play(const Key& effect, bool isAutoLoad = true) { PlaySE(effect, false, isAutoLoad); }
  void PlayLoop(const Key& effect, bool isAutoLoad = true) { PlaySE(effect, true, isAutoLoad); }
  void PlaySE(const Key& effect, bool isLoop, bool isAutoLoad = true);
  void PlayFade(const std::string& seName, float fadeInTime, float fadeOutTime, bool isAutoLoad = true);  // a loop of its own

  void Stop() { player.Stop(); }
  void Stop(const std::string& seName);  // however it was started
  void StopFade() { fadePlayer.Stop(); }
  void StopFade(float fadeTime);

  void ChangeVolumeScale(float volume, float fadeTime = 0);  // of all effects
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
  void Play(MasterCharacterId id, VoiceSuffix suffix = VoiceSuffix::None,
            bool isAutoLoad = true);  // nothing for one without a voice
  void Stop();
  Task<> PreLoad(MasterCharacterId id);

 private:
  std::string Select(MasterCharacterId id);
};

}  // namespace Velnor
