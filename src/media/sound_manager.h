#pragma once
#include "framework/singleton.h"
#include "media/cue_player.h"

namespace Velnor {

// Volume settings of the player, 0 to 1.
struct SoundVolumeScaleData {
  float VolumeScaleBGM = 1, VolumeScaleSE = 1, VolumeScaleVoice = 1;
  auto SavedFields() { return std::tie(VolumeScaleBGM, VolumeScaleSE, VolumeScaleVoice); }
};

// Plays music, effects and voices:
//   SoundManager::Instance()->BGM->Play(BGMType::BgmHome, 0.25f);
//   SoundManager::Instance()->SE->Play(SEType::SeDialogOpen);
class SoundManager : public Singleton<SoundManager> {
 public:
  Ref<BGMPlayer> BGM;
  Ref<SEPlayer> SE;
  Ref<VoicePlayer> Voice;

  void OnCreate() override;
  Task<> Initialize();  // once, before anything plays
  bool IsInitialized() const { return isInit; }
  void LoadLocalSoundMaster();   // when the shipped tables are loaded
  void LoadRemoteSoundMaster();  // whenever the downloaded tables are loaded
  void UnloadUnused();           // cue sheets that aren't playing

  void SaveVolumeScale(const SoundVolumeScaleData& volumeScale);
  SoundVolumeScaleData LoadVolumeScale();

 private:
  bool isInit = false;
};

// Plays the effect of a button or another control. Does nothing until SoundManager is initialized.
void PlaySE(const SEPlayer::Key& effect);

}  // namespace Velnor
