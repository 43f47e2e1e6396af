/*
 * Plays generated sine waves through the sound engine and measures what comes out. In most tests
 * no device is involved: Run() calls Sound::Update() in steps of 1/60 s, and a listener collects
 * the left channel in `heard`. Level() then tells how loud one frequency was at the end, which
 * separates sounds that play together because the tones differ in pitch. The device test runs in
 * real time instead, without Sound::Update().
 */
#include "engine/sound/sound.h"

#include <SDL_audio.h>
#include <gmock/gmock.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <thread>

#include <unistd.h>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/math.h"
#include "engine/sound/cue_sheet.h"
#include "engine/sound/sheet_writer.h"

namespace Engine {
namespace {

// Stereo sine wave. With a whole number of hertz, one second of it loops without a click.
std::vector<float> Tone(float frequency, float seconds = 1) {
  std::vector<float> samples;
  // i counts pairs of samples, so the result has two equal values, left and right, for each step.
  for (int i = 0; i < ToInt(seconds * Sound::sampleRate); ++i)
    samples.insert(samples.end(), 2, 0.5f * std::sin(2 * std::numbers::pi_v<float> * frequency * i / Sound::sampleRate));
  return samples;
}

struct SoundTest : testing::Test {
  // The process id keeps test processes that run at the same time from overwriting each other's
  // files.
  const std::string path = testing::TempDir() + "sound_test" + std::to_string(getpid());
  std::vector<float> heard;  // samples of the left channel
  std::vector<std::string> log;
  // Set before the constructor's body replaces the handler, so the destructor can put the old one
  // back.
  LogHandler before = logHandler;

  SoundTest() {
    Sound::Start(Sound::Output::Frames);
    Sound::listener = [this](std::span<const float> samples) {
      for (std::size_t i = 0; i < samples.size(); i += 2) heard.push_back(samples[i]);
    };
    logHandler = [this](LogType, const std::string& text) { log.push_back(text); };
    WriteSheet({{"short", false, Tone(1000, 0.25f)}, {"low", true, Tone(200)}, {"high", true, Tone(3000)}}, path + ".acb",
               path + ".awb");
    Sound::AddSheet(Sound::ReadSheet("tones", path + ".acb", path + ".awb"));
  }
  // The listener and the log handler both capture this fixture, so neither may stay in place after
  // it.
  ~SoundTest() {
    Sound::End();
    Sound::listener = nullptr;
    logHandler = before;
    std::filesystem::remove(path + ".acb");
    std::filesystem::remove(path + ".awb");
  }

  // Rounds to whole frames: 0.2 s are 12 updates, 0.25 s are 15.
  void Run(float seconds) {
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) Sound::Update(1 / 60.0f);
  }
  // Amplitude of one frequency in the last tenth of a second. Tone() has 0.5.
  float Level(float frequency) const {
    // Compares the samples with a sine and a cosine; hypot() joins the two, so the phase of the
    // tone doesn't matter. A wave of amplitude 0.5 adds up to 0.5 * count / 2, which the last line
    // turns back into 0.5. The tones of 200, 1000 and 3000 Hz have whole numbers of waves in a
    // tenth of a second, so they don't disturb each other. At least that much must have been
    // heard, or the start index would wrap around.
    double sine = 0, cosine = 0;
    const std::size_t count = Sound::sampleRate / 10;
    for (std::size_t i = heard.size() - count; i < heard.size(); ++i) {
      const double angle = 2 * std::numbers::pi * frequency * i / Sound::sampleRate;
      sine += heard[i] * std::sin(angle), cosine += heard[i] * std::cos(angle);
    }
    return std::hypot(sine, cosine) * 2 / count;
  }
};

TEST_F(SoundTest, PlaysToTheEndAndReportsItsPosition) {
  AudioSource source(1);
  const Playback once = source.Play("tones", "short"), music = source.Play("tones", "low");
  Run(0.2f);
  EXPECT_NEAR(Level(1000), 0.5f, 0.03f);
  EXPECT_NEAR(Level(200), 0.5f, 0.03f);
  EXPECT_NEAR(once.Milliseconds(), 200, 2);
  // Now at 0.4 s, the short sound of 0.25 s is over, while the other, from the same source, goes
  // on.
  Run(0.2f);
  EXPECT_NEAR(Level(1000), 0, 0.01f);
  EXPECT_TRUE(once.IsRemoved());
  EXPECT_FALSE(music.IsRemoved());
  EXPECT_NEAR(music.Milliseconds(), 400, 2);

  music.Pause();
  Run(0.5f);
  EXPECT_NEAR(Level(200), 0, 0.01f);
  EXPECT_TRUE(music.IsPaused() && !music.IsRemoved() && !source.IsPlaying());
  // The position stands still during the pause. After Resume(), 0.2 s lead to 600 ms, and another
  // 0.5 s go past the end at 1000 ms.
  EXPECT_NEAR(music.Milliseconds(), 400, 2);
  music.Resume();
  Run(0.2f);
  EXPECT_NEAR(Level(200), 0.5f, 0.03f);
  Run(0.5f);
  EXPECT_TRUE(music.IsRemoved() && !source.IsPlaying());
}

TEST_F(SoundTest, SoundStartedTwiceInOneFramePlaysOnce) {
  AudioSource source(1);
  const Playback first = source.Play("tones", "short");
  source.Play("tones", "short");
  source.Play("tones", "short");
  Run(0.1f);
  // Three copies in step would add up to 1.5.
  EXPECT_NEAR(Level(1000), 0.5f, 0.03f);
  source.Stop();
  EXPECT_TRUE(first.IsRemoved());
  source.Play("tones", "short");  // a stopped sound doesn't count as a duplicate
  Run(0.2f);
  EXPECT_NEAR(Level(1000), 0.5f, 0.03f);
}

TEST_F(SoundTest, StoppedSoundDoesNotClick) {
  AudioSource source(1), other(0);
  other.volume = 0;
  other.Play("tones", "high");
  const Playback music = source.Play("tones", "low");
  // 31/60 s of 200 Hz are about 103.3 waves, so the sound is near 0.43 when it stops. Cutting it
  // off there would be a step far above the limit of 0.03.
  Run(31 / 60.0f);  // stops in the middle of a wave
  const std::size_t end = heard.size();
  source.Stop();
  EXPECT_TRUE(music.IsRemoved());
  Sound::Update(0);  // a frame in which the device hasn't played anything yet
  Run(0.1f);
  float steepest = 0;
  // Begins with the step from the last sample before Stop() to the first one after it, where a
  // click would be.
  for (std::size_t i = end; i < heard.size(); ++i) steepest = std::max(steepest, std::abs(heard[i] - heard[i - 1]));
  EXPECT_LT(steepest, 0.03f);
}

TEST_F(SoundTest, LoopsWithoutASeam) {
  AudioSource source(0);
  source.isLoop = true;
  const Playback music = source.Play("tones", "low");
  Run(3.2f);
  // The position goes on counting over the loops; it doesn't return to 0 after each second.
  EXPECT_NEAR(music.Milliseconds(), 3200, 3);
  float steepest = 0;
  for (std::size_t i = 5000; i < heard.size(); ++i) steepest = std::max(steepest, std::abs(heard[i] - heard[i - 1]));
  // The steepest slope of the sine itself, with 30% to spare. A jump where the end meets the
  // beginning, passed three times here, would exceed it.
  EXPECT_LT(steepest, 0.5f * 2 * std::numbers::pi_v<float> * 200 / Sound::sampleRate * 1.3f);
}

TEST_F(SoundTest, FaderCrossFades) {
  AudioSource source(0);
  source.isLoop = true;
  source.fader = AudioSource::Fader{};
  const Playback first = source.Play("tones", "low");
  Run(0.5f);
  source.fader = AudioSource::Fader{500, 500};
  // With a fader, a new sound replaces the previous one of its source; without one, both would go
  // on. Halfway through the 500 ms, each has half of its amplitude of 0.5.
  const Playback second = source.Play("tones", "high");
  Run(0.3f);  // Level() measures the last 0.1 s; at its middle, half of the fade is over
  EXPECT_NEAR(Level(200), 0.25f, 0.04f);
  EXPECT_NEAR(Level(3000), 0.25f, 0.04f);
  EXPECT_FALSE(first.IsRemoved());
  Run(0.4f);
  EXPECT_NEAR(Level(200), 0, 0.01f);
  EXPECT_NEAR(Level(3000), 0.5f, 0.03f);
  EXPECT_TRUE(first.IsRemoved());

  source.fader = AudioSource::Fader{0, 0};
  source.Stop();
  // With times of 0, the sound is removed within Stop(), before another update.
  EXPECT_TRUE(second.IsRemoved());
}

TEST_F(SoundTest, StopsImmediatelyWithoutAFadeOut) {
  AudioSource source(0);
  source.isLoop = true;
  // If the 500 ms applied to stopping too, a voice would still be counted 0.1 s after Stop().
  source.fader = AudioSource::Fader{500, 0};
  const Playback music = source.Play("tones", "low");
  Run(1);
  source.Stop();
  Run(0.1f);
  EXPECT_TRUE(music.IsRemoved());
  EXPECT_EQ(Sound::CountVoices(), 0);
}

TEST_F(SoundTest, SoundsContinueWithoutADeviceAndUseOneThatAppearsLater) {
  // SDL has no driver of this name, so opening a device fails.
  setenv("SDL_AUDIODRIVER", "none", true);
  Sound::Start(Sound::Output::Device);
  EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("No sound device")));
  Sound::AddSheet(Sound::ReadSheet("tones", path + ".acb", path + ".awb"));
  AudioSource source(0);
  const Playback music = source.Play("tones", "low");
  // Waits 10 s at most, so a sound that never ends fails the test instead of blocking it.
  for (int i = 0; i < 1000 && !music.IsRemoved(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(music.IsRemoved()) << "it plays to the end even while the main thread is busy: without Sound::Update()";

  // SDL's dummy driver accepts sound and discards it. Nothing restarts the engine here: it has to
  // find the device by itself, which the next loop waits for.
  setenv("SDL_AUDIODRIVER", "dummy", true);
  for (int i = 0; i < 1000 && !SDL_GetCurrentAudioDriver(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  ASSERT_TRUE(SDL_GetCurrentAudioDriver());
  const Playback again = source.Play("tones", "low");
  for (int i = 0; i < 1000 && !again.IsRemoved(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(again.IsRemoved());
}

TEST_F(SoundTest, VolumesMultiply) {
  std::ofstream(path + ".acf") << "category 0 0.5\ncategory 1 1\n";
  Sound::LoadProject(path + ".acf");
  std::filesystem::remove(path + ".acf");
  AudioSource music(0), effects(1);
  music.isLoop = effects.isLoop = true;
  music.volume = 0.5f;
  Sound::SetCategoryVolume(0, 0.8f);
  music.Play("tones", "low");
  effects.Play("tones", "short");
  Run(0.5f);
  // Project 0.5, category 0.8 and source 0.5 make 0.2, times the tone's amplitude of 0.5. The
  // other category stays at full volume.
  EXPECT_NEAR(Level(200), 0.1f, 0.01f);
  EXPECT_NEAR(Level(1000), 0.5f, 0.03f);
}

TEST_F(SoundTest, MissingAndInvalidSoundsAreReported) {
  AudioSource source(1);
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(source.Play("tones", "nothing").IsRemoved());
    EXPECT_TRUE(source.Play("nothing", "short").IsRemoved());
  }
  // Three rounds with two missing sounds give two messages, so a repeated one isn't logged again.
  EXPECT_THAT(log, testing::SizeIs(2));

  // "low" is read from this file only when it is played, so the damage shows up in Play(), which
  // logs it and returns a removed playback. A broken .acb already makes ReadSheet() throw.
  std::ofstream(path + ".awb") << "no music";
  EXPECT_TRUE(source.Play("tones", "low").IsRemoved());
  EXPECT_THAT(log.back(), testing::HasSubstr("tones/low"));
  // No header, fewer cues than announced, a missing number, a size beyond the end of the data, and
  // a negative size.
  for (const char* broken :
       {"", "cues 2\n\n", "cues 1\nshort 0\n\n", "cues 1\nshort 0 99999\n\nOggS", "cues 1\nshort 5 -1\n\n"}) {
    std::ofstream(path + ".acb") << broken;
    EXPECT_THROW(Sound::ReadSheet("tones", path + ".acb", ""), ContentError) << broken;
  }
}

TEST_F(SoundTest, RemovedSheetStaysWhileItPlays) {
  AudioSource source(1);
  auto sheet = Sound::ReadSheet("other", path + ".acb", path + ".awb");
  Sound::AddSheet(sheet);
  source.Play("other", "short");
  Sound::RemoveSheet(sheet);
  // Drops the test's own reference, so the playing sound must keep its data alive by itself. 0.15
  // s is still within its 0.25 s.
  sheet.reset();
  Run(0.15f);
  EXPECT_NEAR(Level(1000), 0.5f, 0.03f);
  EXPECT_TRUE(source.Play("other", "short").IsRemoved());
}

}  // namespace
}  // namespace Engine
