/*
 * Plays music and effects through SoundManager and judges them by the loudness of the produced
 * samples, the number of voices and the log. The fixture starts the sound output, fills the cue
 * tables by hand and then advances the game frame by frame, so time passes only while Run is
 * called. The listener and the log handler are global and write into the fixture, which therefore
 * has to remove them at its end.
 */
#include "media/sound_manager.h"

#include <gmock/gmock.h>

#include "engine/base/settings.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "framework/files/save_utility.h"
#include "framework/orsik_framework.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/media.h"
#include "own_data_folder.h"
#include "ui/velnor_button.h"

namespace Velnor {
namespace {

using namespace Engine;

// Plays the game's own sounds and records how loud they are.
struct SoundManagerTest : testing::Test {
  // Declared first and so destroyed last, when the manager reference is already gone.
  OwnDataFolder data;
  std::vector<std::string> log;
  const Engine::LogHandler logBefore = logHandler;
  float loudest = 0;
  Ref<SoundManager> manager;

  SoundManagerTest() {
    isDriven = true;
    Settings::Load("settings.local");
    Sound::Start(Sound::Output::Frames);
    Sound::listener = [this](std::span<const float> samples) {
      for (float sample : samples) loudest = std::max(loudest, std::abs(sample));
    };
    logHandler = [this](LogType type, const std::string& text) {
      // Keeps warnings and errors, and of the plain messages just those about starting a sound or
      // releasing a cue sheet.
      if (type != LogType::Info || text.starts_with("[Play") || text.find("Release") != text.npos) log.push_back(text);
    };
    manager = SoundManager::Instance();
    manager->Initialize().Forget();
    manager->BGM->master.SetLocalMaster({{101, "internal_bgm_title", "internal_bgm_title", "internal_bgm_title"}});
    // The second row names a cue sheet outside the content folder, for the test of unknown sounds.
    manager->BGM->master.SetRemoteMaster(
        {{1000, "bgm_home", "internal_bgm_home", "bgm_home"}, {7, "bgm_lost", "../../lost", "lost"}});
    manager->SE->master.SetLocalMaster(
        {{100, "se_ok", "internal_se", "se_ok", false},
         {101, "se_ng", "internal_se", "se_ng", false},
         {102, "se_dialog_open", "internal_se", "se_dialog_open", false}});
    // Initialize wasn't awaited; these frames let it proceed before a test begins.
    Run(0.1f);
  }
  ~SoundManagerTest() {
    // The manager goes while frames can still run, then the sound output ends, and after that the
    // listener, which points to this object, is removed.
    manager->object->Destroy();
    Run(0.02f);
    Sound::End();
    Sound::listener = nullptr;
    logHandler = logBefore;
    isDriven = false;
  }

  // The time is rounded to whole frames of 1/60 s: 0.02 s is one frame, 0.1 s is six.
  float Run(float seconds) {  // returns the highest level during this time
    loudest = 0;
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) RunFrame(1 / 60.0f);
    return loudest;
  }
};

TEST_F(SoundManagerTest, MusicChangesAndIsNotStartedTwice) {
  const auto bgm = manager->BGM;
  bgm->Play(BGMType::InternalBgmTitle);
  EXPECT_GT(Run(1), 0.05f);
  // The same piece requested by name or by id, and a request for None, neither restart nor stop
  // the music, so the log keeps its single entry.
  bgm->Play("internal_bgm_title", 0.25f);
  bgm->Play(MasterBgmCueId(101));
  bgm->Play(BGMType::None, 0.5f);
  EXPECT_THAT(log, testing::SizeIs(1));
  EXPECT_EQ(bgm->PlayingBgmName, "internal_bgm_title");

  bgm->Play(BGMType::BgmHome, 0.5f);
  Run(0.2f);
  manager->UnloadUnused();  // cross-fade: both are still playing
  // Two entries for the two starts, and none for a release, because 0.2 s into a fade of 0.5 s the
  // old sheet is still in use.
  EXPECT_THAT(log, testing::SizeIs(2));
  Run(0.5f);
  manager->UnloadUnused();
  EXPECT_EQ(log.back(), "[Sound.UnloadUnusedAll] Release cuesheet : internal_bgm_title");

  bgm->Stop(0.5f);
  // The fade-out lasts 0.5 s: after 0.2 s there is still sound, after 0.7 s there must be none.
  EXPECT_GT(Run(0.2f), 0.02f);
  Run(0.5f);
  EXPECT_EQ(Run(0.2f), 0);
  bgm->Play(BGMType::BgmHome);
  EXPECT_GT(Run(1), 0.05f);
  bgm->Stop();
  Run(0.02f);
  EXPECT_EQ(Run(0.2f), 0);
}

TEST_F(SoundManagerTest, VolumeScaleMovesUntilTheNextChange) {
  manager->BGM->Play(BGMType::InternalBgmTitle);
  // Moves the scale to 0 within a second. The level is measured from 0.5 to 0.7 s, when it is
  // still audible, and again from 1.2 s on, when it is silent.
  manager->BGM->ChangeVolumeScale(0, 1);
  Run(0.5f);
  EXPECT_GT(Run(0.2f), 0.01f);
  Run(0.5f);
  EXPECT_EQ(Run(0.5f), 0);
  manager->BGM->ChangeVolumeScale(0.3f, 2);
  Run(0.1f);
  // Comes 0.1 s into a move that would take two seconds, so it must replace a running change.
  manager->BGM->ResetVolumeScale();
  EXPECT_GT(Run(3), 0.2f);
}

TEST_F(SoundManagerTest, RemembersThePlayersVolumes) {
  // Nothing has been saved yet, which gives full volume.
  EXPECT_EQ(manager->LoadVolumeScale().VolumeScaleSE, 1);
  manager->SaveVolumeScale({.VolumeScaleBGM = 0, .VolumeScaleSE = 0.5f});
  EXPECT_EQ(manager->LoadVolumeScale().VolumeScaleSE, 0.5f);
  manager->object->Destroy();
  Run(0.02f);

  // A new manager has to read the saved volumes by itself. Its cue tables start afresh, so the row
  // is set again below.
  manager = SoundManager::Instance();
  manager->Initialize().Forget();
  Run(0.1f);
  manager->BGM->master.SetLocalMaster({{101, "internal_bgm_title", "internal_bgm_title", "internal_bgm_title"}});
  manager->BGM->Play(BGMType::InternalBgmTitle);
  // The music plays, but with the saved volume of 0; raising the volume makes it audible without
  // another Play.
  EXPECT_EQ(Run(1), 0);
  manager->BGM->ChangeVolume(1);
  EXPECT_GT(Run(1), 0.05f);

  // A file that can't be read counts like a missing one.
  WriteFile(VelnorSaveUtility::GetEncryptSavePath("SoundVolumeScale"), "damaged");
  EXPECT_EQ(manager->LoadVolumeScale().VolumeScaleSE, 1);
}

TEST_F(SoundManagerTest, EffectsPlayImmediatelyAndKeepTheirSheet) {
  PlaySE(SEType::SeOk);
  EXPECT_GT(Run(0.1f), 0.05f);
  manager->SE->PlayFade("se_dialog_open", 0, 0.1f);
  Run(2);
  EXPECT_GT(Run(1), 0.02f);  // it loops
  manager->SE->Stop("se_dialog_open");
  Run(0.2f);
  EXPECT_EQ(Run(1), 0);
  manager->UnloadUnused();
  // The exact match also shows that the first effect, started with PlaySE, logged no such line,
  // and that UnloadUnused released no sheet although both effects were over.
  EXPECT_THAT(log, testing::ElementsAre("[PlaySE] seName=se_dialog_open, fileName=internal_se, cueName=se_dialog_open"));
}

TEST_F(SoundManagerTest, TapSoundContinuesWhenEffectsAreStopped) {
  manager->SE->PlayLoop(SEType::SeDialogOpen);
  Run(0.5f);
  Object& button = Object::Create("skip", manager->object.Get());
  button.Add<SelectableClickSound>().OnPointerClick({});
  // Without a name, this ends the looping effect but not the tap sound. If the loop went on, the
  // count of voices below wouldn't reach 0.
  manager->SE->Stop();
  EXPECT_GT(Run(0.1f), 0.05f);
  Run(1);
  EXPECT_EQ(Sound::CountVoices(), 0);
}

TEST_F(SoundManagerTest, GrayedOutButtonPlaysTheErrorSound) {
  Object& object = Object::Create("grey", manager->object.Get());
  auto& sound = object.Add<SelectableClickSound>();
  auto& button = object.Add<VelnorButton>();
  Run(0.1f);
  for (const bool isGrey : {false, true}) {
    button.SetGrayout(isGrey);
    sound.OnPointerClick({});
    Run(0.05f);
    // Stopping se_ng by name reveals which sound the click started: the error sound disappears,
    // while the normal tap sound keeps its voice.
    manager->SE->Stop("se_ng");
    Run(0.1f);
    EXPECT_EQ(Sound::CountVoices(), isGrey ? 0 : 1);
    manager->SE->Stop();
    Run(0.1f);
  }
}

TEST_F(SoundManagerTest, EveryShippedCueHasItsNameAndItsSound) {
  FrameworkSettings::Object().LocalMasters = {"local_bgm_cues", "local_se_cues"};
  MasterDataManager::LoadLocalAsync().Forget();
  Run(0.1f);
  // Asserted, as the loops below would pass without checking anything if the tables were empty.
  ASSERT_EQ(MasterDataManager::Get<MasterData::LocalSeCues>().ListLength(), 22);
  manager->LoadLocalSoundMaster();
  for (auto& row : MasterDataManager::Get<MasterData::LocalSeCues>()) {
    EXPECT_EQ(row.SeName, GetLabel(static_cast<SEType>(row.Id)));
    manager->SE->Play(MasterSeCueId(row.Id));
    EXPECT_GT(Run(0.1f), 0.02f) << row.SeName;
    // Otherwise the previous effect could still be heard and hide a silent one.
    manager->SE->Stop();
  }
  for (auto& row : MasterDataManager::Get<MasterData::LocalBgmCues>()) {
    EXPECT_EQ(row.BgmName, GetLabel(static_cast<BGMType>(row.Id)));
    manager->BGM->Play(MasterBgmCueId(row.Id));
    EXPECT_GT(Run(1), 0.02f) << row.BgmName;
  }
}

TEST_F(SoundManagerTest, UnknownSoundsAreLogged) {
  // None is ignored without a message. 99 is no known effect, se_condensing is one but has no row
  // in the tables, and 5 is an id without a row; each case has its own text.
  manager->SE->Play(SEType::None);
  manager->SE->Play(static_cast<SEType>(99));
  manager->SE->Play(SEType::SeCondensing);
  manager->SE->Play(MasterSeCueId(5));
  manager->BGM->Play("bgm_lost");  // the path of its cue sheet leaves the content folder
  const std::string reason =
      "] 該当する情報が見つかりませんでした。マスター情報に含まれていないか、もしくは読み込まれていない可能性があります";
  EXPECT_THAT(log, testing::ElementsAre("[SEType num=99] 指定されたSETypeが不正な値です", "[seName: se_condensing" + reason,
                                        "[MasterSeCueId: 5" + reason, testing::StartsWith("[PlayBGM]"),
                                        testing::HasSubstr("lost"), testing::HasSubstr("lost")));
  EXPECT_EQ(Run(0.2f), 0);
}

}  // namespace
}  // namespace Velnor
