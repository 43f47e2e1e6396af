#pragma once
#include "framework/singleton.h"
#include "media/cue_player.h"

namespace Velnor {

// The player's volumes, from 0 to 1.
struct SoundVolumeScaleData {
  float VolumeScaleBGM = 1, VolumeScaleSE = 1, VolumeScaleVoice = 1;
  auto SavedFields() { return std::tie(VolumeScaleBGM, VolumeScaleSE, VolumeScaleVoice); }
};

// All that sounds:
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
  void LoadLocalSoundMaster();   // when the shipped tables are there
  void LoadRemoteSoundMaster();  // after each download of the others
  void UnloadUnused();           // the cue sheets that nothing plays from

  void SaveVolumeScale(const SoundVolumeScaleData& volumeScale);
  SoundVolumeScaleData LoadVolumeScale();

 private:
  bool isInit = false;
};

// For whatever can be pressed. Silent until the manager is ready.
void PlaySE(const SEPlayer::Key& effect);

}  // namespace Velnor
