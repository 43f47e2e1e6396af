#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>

namespace Engine {

class CueSheet;

// Handle of a started sound. Once the sound has ended, calls have no effect.
struct Playback {
  std::uint32_t id = 0;

  void Stop() const;
  void Pause() const;
  void Resume() const;
  bool IsPaused() const;
  bool IsRemoved() const;             // it has ended or has never started
  std::int64_t Milliseconds() const;  // position in the mix, which the device plays slightly later
};

// Plays cues with the same loop flag, volume and fades. Destroying it stops its sounds.
class AudioSource {
 public:
  explicit AudioSource(int category) : category(category) {}
  AudioSource(const AudioSource&) = delete;
  ~AudioSource();

  Playback Play(const std::string& sheet, const std::string& cue);
  void Stop();
  void Pause();
  void Resume();
  bool IsPlaying() const;  // false if all are paused

  // With a fader, a new sound crossfades with the previous one, and a stopped sound fades out. 0 ms: immediately.
  struct Fader {
    int inMilliseconds = 0, outMilliseconds = 0;
  };
  std::optional<Fader> fader;
  const int category;
  float volume = 1;
  bool isLoop = false;
};

// The audio mixer, called on the main thread. Decoding and mixing for a device run on other threads.
namespace Sound {

enum class Output {
  Device,  // the default sound device; silent while there is none
  Frames,  // silent; Update() mixes the samples for `listener`
};
void Start(Output output);
void End();
void Update(float seconds);  // once per frame, with the real time since the last call
int CountVoices();           // sounds that are playing, paused or fading out

void SetCategoryVolume(int category, float volume);
// Reads the gain of each category, a second factor beside its volume, from lines of the form "category NUMBER GAIN".
void LoadProject(const std::string& file);

// Cue sheets are registered by name; a later one replaces an earlier one. ReadSheet throws ContentError if the file can't be read.
std::shared_ptr<CueSheet> ReadSheet(const std::string& name, const std::string& file, const std::string& streamFile);
void AddSheet(const std::shared_ptr<CueSheet>& sheet);
void RemoveSheet(const std::shared_ptr<CueSheet>& sheet);  // its playing sounds continue

inline constexpr int sampleRate = 48000;
// With Output::Frames: receives the mixed samples, in stereo.
extern std::function<void(std::span<const float> samples)> listener;

}  // namespace Sound
}  // namespace Engine
