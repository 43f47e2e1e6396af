/*
 * Turns a key for music, an effect or a character's voice into a file and cue name, and hands
 * these to a SoundPlayer. Music and effects go through Find(), which accepts an enum member, a
 * typed id or a name; voices go through Select(), which reads the character table. The sound
 * players of one CuePlayer share its playing list and sheet loader, so playback, loading and
 * unloading deal with the same sheets. If no entry is found, the call ends and leaves the sound
 * player as it is.
 */
#include "media/cue_player.h"

#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"

namespace Velnor {

static const std::string commonCueSheet = "internal_se";  // never unloaded

static void LogUnknown(const std::string& cue) {
  LogError("[" + cue +
           "] 該当する情報が見つかりませんでした。マスター情報に含まれていないか、もしくは読み込まれていない可能性があります");
}

// Names of the key types, for log messages.
struct KeyNames {
  const char *type, *id, *name;
};

// Returns the entry for a key. Null for `None`; unknown keys are also logged.
template <class Type, class Id>
static const SoundData* Find(const SoundMaster& master, const std::variant<Type, Id, std::string>& key, KeyNames names) {
  if (const Id* id = std::get_if<Id>(&key)) {
    const SoundData* data = master.TryGetData(id->Value);
    if (!data) LogUnknown(std::string(names.id) + ": " + id->ToString());
    return data;
  }
  std::string name;
  if (const Type* type = std::get_if<Type>(&key)) {
    if (*type == Type::None) return nullptr;
    // An enum can hold a number that has no member, for example after a cast; such a value has no
    // name from which a label could be made.
    if (!IsDefined(*type)) {
      LogError("[" + std::string(names.type) + " num=" + std::to_string(static_cast<int>(*type)) + "] 指定された" + names.type +
               "が不正な値です");
      return nullptr;
    }
    // Members are looked up by label, not by number: BGMType::BgmHome searches for "bgm_home",
    // just as if the caller had passed that string.
    name = GetLabel(*type);
  } else {
    name = std::get<std::string>(key);
  }
  const SoundData* data = master.TryGetData(name);
  if (!data) LogUnknown(std::string(names.name) + ": " + name);
  return data;
}

// ---------------------------------------------------------------- music

static constexpr KeyNames musicNames{"BGMType", "MasterBgmCueID", "BgmName"};

BGMPlayer::BGMPlayer() : CuePlayer(CategoryBGM, "BGM/") { player.AttachFader(); }

void BGMPlayer::Play(const Key& music, FadeTimes fade, bool isAutoLoad, bool isForce) {
  const SoundData* data = Find(master, music, musicNames);
  // Compares the entry's name rather than the key, so music that was started by type is also
  // recognised when it is requested by id or name.
  if (!data || (!isForce && data->Name == PlayingBgmName)) return;
  const auto* id = std::get_if<MasterBgmCueId>(&music);
  LogInfo("[PlayBGM] " + (id ? "id=" + id->ToString() : "bgmName=" + data->Name) + ", fileName=" + data->FileName +
          ", cueName=" + data->CueName);
  // Play() takes no fade times, so they are set on the player beforehand, on each call; otherwise
  // those of an earlier call would remain.
  player.SetFadeInTime(fade.in);
  player.SetFadeOutTime(fade.out);
  PlayingBgmName = data->Name;
  // Music always loops and is streamed; PreLoad() passes the same streaming flag to the loader.
  player.Play(data->FileName, data->CueName, true, isAutoLoad, true);
}

void BGMPlayer::Stop(float fadeTime) {
  player.SetFadeOutTime(fadeTime);
  // Without this, Play() would take the stopped music for the current one and ignore a request to
  // start it again.
  PlayingBgmName.clear();
  player.Stop();
}

Task<> BGMPlayer::PreLoad(Key music) {
  const SoundData* data = Find(master, music, musicNames);
  if (data && !sheetLoader.IsLoaded(data->FileName)) co_await sheetLoader.LoadAsync(data->FileName, true);
}

// ---------------------------------------------------------------- effects

static constexpr KeyNames effectNames{"SEType", "MasterSeCueId", "seName"};

// The second player has its own fades and volume scale, but uses the base's playing list and
// loader. Base members are constructed first, so both exist by the time they are passed here.
SEPlayer::SEPlayer() : CuePlayer(CategorySE, "SE/"), fadePlayer(CategorySE, playingList, sheetLoader) {
  fadePlayer.AttachFader();
}

void SEPlayer::PlaySE(const Key& effect, bool isLoop, bool isAutoLoad) {
  if (const SoundData* data = Find(master, effect, effectNames))
    player.Play(data->FileName, data->CueName, isLoop, isAutoLoad, data->IsStream);
}

void SEPlayer::PlayFade(const std::string& seName, float fadeInTime, float fadeOutTime, bool isAutoLoad) {
  const SoundData* data = Find(master, Key(seName), effectNames);
  if (!data) return;
  LogInfo("[PlaySE] seName=" + seName + ", fileName=" + data->FileName + ", cueName=" + data->CueName);
  fadePlayer.SetFadeInTime(fadeInTime);
  fadePlayer.SetFadeOutTime(fadeOutTime);
  fadePlayer.Play(data->FileName, data->CueName, true, isAutoLoad, data->IsStream);
}

void SEPlayer::Stop(const std::string& seName) {
  if (const SoundData* data = Find(master, Key(seName), effectNames)) player.Stop(data->FileName, data->CueName);
}
void SEPlayer::StopFade(float fadeTime) {
  fadePlayer.SetFadeOutTime(fadeTime);
  fadePlayer.Stop();
}

void SEPlayer::ChangeVolumeScale(float volume, float fadeTime) {
  ChangeVolumeScaleNormal(volume, fadeTime);
  ChangeVolumeScaleFade(volume, fadeTime);
}

Task<> SEPlayer::PreLoad(Key effect) {
  const SoundData* data = Find(master, effect, effectNames);
  if (data && !sheetLoader.IsLoaded(data->FileName)) co_await sheetLoader.LoadAsync(data->FileName, data->IsStream);
}
Task<> SEPlayer::LoadCommonCueSheet() { return sheetLoader.LoadAsync(commonCueSheet, false); }
// One call covers both players, because they share the playing list. The common sheet is passed
// along as an exception, whether or not it is playing.
void SEPlayer::UnloadUnusedAll() { sheetLoader.UnloadUnusedAll(playingList, commonCueSheet); }

// ---------------------------------------------------------------- voices

// Selects the folder of a character's voice, and returns its cue sheet. Empty if the character has no voice.
std::string VoicePlayer::Select(MasterCharacterId id) {
  const auto character = MasterDataManager::Get<MasterData::Characters>().ListByKey(id.Value);
  if (!character) return LogUnknown("MasterCharacterId: " + id.ToString()), "";
  // The loader has a single folder for all voices, so it must be set before each IsLoaded(),
  // LoadAsync() or Play() for a character. That is why Play() and PreLoad() begin with Select().
  sheetLoader.folder = "Voice/" + id.ToString() + "/";
  return character->VoiceName;
}

void VoicePlayer::Play(MasterCharacterId id, VoiceSuffix suffix, bool isAutoLoad) {
  const std::string sheet = Select(id);
  if (sheet.empty()) return;
  LogInfo("[PlayVoice] MasterCharacterId=" + id.ToString() + ", fileName=" + sheet + ", cueName=" + sheet + GetLabel(suffix));
  // The cue is named after the sheet: a VoiceName of "abc" plays cue "abc", or "abc_common" with
  // VoiceSuffix::Common, once and streamed.
  player.Play(sheet, sheet + GetLabel(suffix), false, isAutoLoad, true);
}

void VoicePlayer::Stop() {
  player.Stop();
  playingList.UpdateData();
}

Task<> VoicePlayer::PreLoad(MasterCharacterId id) {
  const std::string sheet = Select(id);
  if (!sheet.empty() && !sheetLoader.IsLoaded(sheet)) co_await sheetLoader.LoadAsync(sheet, true);
}

}  // namespace Velnor
