#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>

namespace Engine {

class CueSheet;

// One sound that has been started. Using one that has ended does nothing.
struct Playback {
  std::uint32_t id = 0;

  void Stop() const;
  void Pause() const;
  void Resume() const;
  bool IsPaused() const;
  bool IsRemoved() const;             // it has ended or never began
  std::int64_t Milliseconds() const;  // how far it has been heard
};

// Plays cues that share loop flag, volume and fades. Its sounds end with it.
class AudioSource {
 public:
  explicit AudioSource(int category) : category(category) {}
  AudioSource(const AudioSource&) = delete;
  ~AudioSource();

  Playback Play(const std::string& sheet, const std::string& cue);
  void Stop();
  void Pause();
  void Resume();
  bool IsPlaying() const;  // a paused sound is not

  // With a fader a new sound takes over from the one before, and a stopped one dies away. 0 ms: at once.
  struct Fader {
    int inMilliseconds = 0, outMilliseconds = 0;
  };
  std::optional<Fader> fader;
  const int category;
  float volume = 1;
  bool isLoop = false;
};

// The one mixer. It runs apart from the main thread, which only tells it what to play.
namespace Sound {

enum class Output {
  Device,  // what the machine has; without one as Frames
  Frames,  // silent, and time passes only in Update
};
void Start(Output output);
void End();
void Update(float seconds);  // once a frame, with the real time that has passed
int CountVoices();           // what sounds, waits or dies away

void SetCategoryVolume(int category, float volume);
// Reads the balance between the categories: lines of "category NUMBER GAIN".
void LoadProject(const std::string& file);

// Sheets are known by name; the last one added under a name is played. Throws when the file can't be read.
std::shared_ptr<CueSheet> ReadSheet(const std::string& name, const std::string& file, const std::string& streamFile);
void AddSheet(const std::shared_ptr<CueSheet>& sheet);
void RemoveSheet(const std::shared_ptr<CueSheet>& sheet);  // what plays from it plays on

inline constexpr int sampleRate = 48000;
// With Output::Frames: hears what a player would, in stereo.
extern std::function<void(std::span<const float> samples)> listener;

}  // namespace Sound
}  // namespace Engine
