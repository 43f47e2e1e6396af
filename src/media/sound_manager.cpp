/*
 * Owns the music, effect and voice players as components of one singleton object and gives them
 * what they need: sound tables, the mixer project and the stored volumes. OnCreate adds the
 * players, which the other methods use, so it has to run first. Initialize then loads the project
 * and the common effects, applies the stored volumes and lets PlaySE through. The cue tables are
 * filled separately, from master data.
 */
#include "media/sound_manager.h"

#include "common/storage_key.h"
#include "framework/files/save_utility.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/media.h"

namespace Velnor {

void SoundManager::OnCreate() {
  Singleton::OnCreate();
  BGM = &object->Add<BGMPlayer>();
  SE = &object->Add<SEPlayer>();
  Voice = &object->Add<VoicePlayer>();
}

Task<> SoundManager::Initialize() {
  if (isInit) co_return;
  const std::string project = contentFolder + "/Sound/velnor_sound.acf";
  LogInfo("ACFfilePath: " + project);
  try {
    Sound::LoadProject(project);
  } catch (const ContentError& failure) {  // sounds still play, but without the mixer's settings
    LogError(failure.what());
  }
  co_await SE->LoadCommonCueSheet();

  const SoundVolumeScaleData volumes = LoadVolumeScale();
  BGM->ChangeVolume(volumes.VolumeScaleBGM);
  SE->ChangeVolume(volumes.VolumeScaleSE);
  Voice->ChangeVolume(volumes.VolumeScaleVoice);
  // Set last, so PlaySE stays silent until the common effects are loaded and the stored volumes
  // are applied.
  isInit = true;
}

template <class Table>
static std::vector<SoundData> ReadCues() {
  std::vector<SoundData> cues;
  for (auto& row : MasterDataManager::Get<Table>()) {
    // The columns of the table decide at compile time: rows with a BgmName are music and marked as
    // streamed, other rows bring their own IsStream.
    if constexpr (requires { row.BgmName; })
      cues.push_back({row.Id, row.BgmName, row.FileName, row.CueName, true});
    else
      cues.push_back({row.Id, row.SeName, row.FileName, row.CueName, row.IsStream});
  }
  return cues;
}
void SoundManager::LoadLocalSoundMaster() {
  BGM->master.SetLocalMaster(ReadCues<MasterData::LocalBgmCues>());
  SE->master.SetLocalMaster(ReadCues<MasterData::LocalSeCues>());
}
void SoundManager::LoadRemoteSoundMaster() {
  BGM->master.SetRemoteMaster(ReadCues<MasterData::BgmCues>());
  SE->master.SetRemoteMaster(ReadCues<MasterData::SeCues>());
}

void SoundManager::UnloadUnused() {
  BGM->UnloadUnusedAll();
  SE->UnloadUnusedAll();
  Voice->UnloadUnusedAll();
}

// Only stores the values. The players keep their volume until ChangeVolume is called on them.
void SoundManager::SaveVolumeScale(const SoundVolumeScaleData& volumeScale) {
  VelnorSaveUtility::Save(StorageKey::SoundVolumeScaleKey, volumeScale);
}

SoundVolumeScaleData SoundManager::LoadVolumeScale() {
  return VelnorSaveUtility::LoadOrDefault<SoundVolumeScaleData>(StorageKey::SoundVolumeScaleKey);
}

void PlaySE(const SEPlayer::Key& effect) {
  const auto manager = SoundManager::Instance();
  if (manager->IsInitialized()) manager->SE->Play(effect);
}

}  // namespace Velnor
