/*
 * Mixes sounds with an OpenAL loopback device, which renders into memory, and hands the result to
 * SDL or to a listener. Each started sound is a Voice in the single Mixer; AudioSource and
 * Playback reach their voices there by owner or id, under its mutex. Whole cues are queued once,
 * while streams are refilled chunk by chunk, by the player thread or, with Output::Frames, by
 * Update(). Update() also applies fades and volumes and removes ended voices, so it has to be
 * called every frame.
 */
#include "engine/sound/sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <SDL_audio.h>

#include <algorithm>
#include <condition_variable>
#include <fstream>
#include <map>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/math.h"
#include "engine/sound/cue_sheet.h"

namespace Engine {
namespace {

constexpr int chunk = Sound::sampleRate / 10;  // streams are decoded in pieces of this many samples
// Fifteen chunks of a tenth of a second are 1.5 seconds of sound.
constexpr int chunksAhead = 15;                // buffered per stream, so that there are no gaps on a busy machine

// Started sound: an OpenAL source that plays one buffer or the chunks of a stream.
struct Voice {
  std::uint32_t id = 0;
  const AudioSource* owner;  // null once it is destroyed
  // Initialized from `owner`, so these must be declared after it. The copies remain usable when
  // the source is destroyed and `owner` becomes null.
  const int category = owner->category;
  const bool isLoop = owner->isLoop;
  float volume = owner->volume;
  // Keeps `cue` valid even if the sheet is removed from the mixer while the sound plays.
  std::shared_ptr<CueSheet> sheet;
  const CueSheet::Cue* cue;
  std::unique_ptr<WaveReader> stream;
  ALuint source = 0;
  bool isNew = true;  // started in this frame
  std::int64_t heardBefore = 0;  // samples in the chunks that have been played and removed
  bool hasStreamEnded = false;
  bool isPaused = false;
  float level = 1, levelPerSecond = 0;  // for fading
  bool isEnding = false;
  float rest = 0.05f;  // seconds for which a stopped sound is kept while the mixer lowers its volume: an abrupt end would click

  Voice(const AudioSource* owner, std::shared_ptr<CueSheet> sheet, const CueSheet::Cue* cue)
      : owner(owner), sheet(std::move(sheet)), cue(cue) {
    // If OpenAL has no source left, `source` stays 0, which Mixer::Play() checks.
    alGenSources(1, &source);
    alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);  // stereo, without spatial effects
  }
  ~Voice() {
    // Must come first: a source that is still playing gives back only the buffers it has finished.
    alSourceStop(source);
    TakeBack(AL_BUFFERS_QUEUED);
    alDeleteSources(1, &source);
  }

  int Get(ALenum what) const {
    ALint value = 0;
    alGetSourcei(source, what, &value);
    return value;
  }

  void Queue(const std::int16_t* samples, std::int64_t frames, int channels) {
    ALuint buffer;
    alGenBuffers(1, &buffer);
    // OpenAL copies the samples, so the caller can reuse its memory at once. 4800 stereo frames
    // are 4800 * 2 * 2 = 19200 bytes.
    alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples,
                 static_cast<ALsizei>(frames * channels * sizeof *samples), Sound::sampleRate);
    alSourceQueueBuffers(source, 1, &buffer);
  }
  // Removes and deletes all buffers, or only the processed ones, and returns their number.
  std::int64_t TakeBack(ALenum which) {
    std::vector<ALuint> buffers(Get(which));
    const auto count = static_cast<ALsizei>(buffers.size());
    // A buffer can't be deleted while it is attached to a source.
    alSourceUnqueueBuffers(source, count, buffers.data());
    alDeleteBuffers(count, buffers.data());
    return count;
  }

  // Decodes at most two chunks, to hold the lock only briefly.
  void Feed() {
    if (!stream) return;
    heardBefore += TakeBack(AL_BUFFERS_PROCESSED) * chunk;

    std::vector<std::int16_t> samples(chunk * stream->channels);
    // Two chunks are 0.2 seconds of sound, and the player thread calls this about 20 times a
    // second, so the queue fills faster than it is played.
    for (int i = 0; i < 2 && !hasStreamEnded && Get(AL_BUFFERS_QUEUED) < chunksAhead; ++i) {
      std::int64_t frames = stream->Read(samples.data(), chunk);
      // Fills the chunk across the seam of the loop, so that no gap is heard. A loop shorter than
      // a chunk is rewound several times.
      while (frames < chunk && isLoop) {
        stream->Rewind();
        const std::int64_t more = stream->Read(samples.data() + frames * stream->channels, chunk - frames);
        // A stream that yields nothing even after rewinding would keep this loop running forever.
        if (more <= 0) break;
        frames += more;
      }
      hasStreamEnded = frames < chunk;
      // Happens if the length is a multiple of the chunk: after exactly three chunks, the fourth
      // read returns 0.
      if (frames == 0) break;
      Queue(samples.data(), frames, stream->channels);
    }
    // Starts a new stream, and also restarts one that stopped because its queue ran empty. Without
    // an unplayed buffer it stays stopped, as playing would repeat the old ones.
    if (!isPaused && Get(AL_SOURCE_STATE) != AL_PLAYING && Get(AL_BUFFERS_QUEUED) > Get(AL_BUFFERS_PROCESSED))
      alSourcePlay(source);
  }

  bool HasEnded() const {
    // A stopped sound that is paused can't be heard, so it needn't finish its fade.
    if (isEnding && (isPaused || level <= 0)) return true;
    // A stream may stop just because decoding fell behind; it has ended only if there is nothing
    // left to decode.
    return !isPaused && Get(AL_SOURCE_STATE) != AL_PLAYING && (!stream || hasStreamEnded);
  }

  void Pause() {
    isPaused = true;
    alSourcePause(source);
  }
  void Resume() {
    // Only resumes after a pause, since alSourcePlay() would restart a playing source from its
    // beginning.
    if (std::exchange(isPaused, false)) alSourcePlay(source);
  }

  // OpenAL counts from the first buffer still in the queue, so the removed chunks are added: 20
  // chunks and half a second give 2500. A looping stream keeps counting, while a looping buffer
  // starts again at 0.
  std::int64_t Milliseconds() const { return (heardBefore + Get(AL_SAMPLE_OFFSET)) * 1000 / Sound::sampleRate; }

  // Fades out over this time; 0: ends immediately.
  void End(int milliseconds) {
    isEnding = true;
    // 500 milliseconds give -2 per second. A sound that is only at level 0.5 by then is silent
    // after half the time.
    if (milliseconds > 0)
      levelPerSecond = -1000.0f / milliseconds;
    else
      level = levelPerSecond = 0;  // stops a fade-in
  }
};

// Mixes with OpenAL and plays the result through SDL: if no sound server runs when OpenAL starts, it never looks for one again.
struct Mixer {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  LPALCRENDERSAMPLESSOFT render = nullptr;
  SDL_AudioDeviceID output = 0;  // 0: none
  double due = 0;                // Output::Frames: samples that are still to be rendered

  std::mutex mutex;  // guards the voices
  std::vector<std::unique_ptr<Voice>> voices;
  // The first id is 1, so 0 can mean that no sound was started.
  std::uint32_t lastId = 0;
  std::map<std::string, std::shared_ptr<CueSheet>> sheets;
  std::map<int, float> volumes, gains;  // by category: from SetCategoryVolume(), from LoadProject()
  // The _any variant is needed because it can wait with a stop token. Nothing notifies it: a wait
  // ends by timeout or by the stop request.
  std::condition_variable_any wake;
  std::jthread player;  // not running with Output::Frames

  explicit Mixer(Sound::Output kind) {
    const auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    render = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    device = open(nullptr);
    // Pairs of attribute and value, ended by 0. The buffers passed to `render` must match them:
    // interleaved stereo floats.
    const ALCint format[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, Sound::sampleRate, 0};
    context = alcCreateContext(device, format);
    if (!context || !alcMakeContextCurrent(context)) throw InvalidOperation("OpenAL can't create a context");
    if (kind == Sound::Output::Frames) return;
    OpenOutput();
    if (!output) LogInfo("No sound device: the game is silent until there is one");
    // Comes last, since the thread uses the device, `render` and `output` at once.
    player = std::jthread([this](std::stop_token stop) { Play(stop); });
  }
  ~Mixer() {
    // Requests the stop and joins the thread, which closes the SDL device at its end. After that,
    // no callback can render from the device destroyed below.
    player = {};
    // Voices delete their OpenAL sources, so they must go while the context still exists.
    voices.clear();
    sheets.clear();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
  }

  void OpenOutput() {
    SDL_AudioInit(nullptr);                      // looks for a sound server
    if (!SDL_GetNumAudioDevices(false)) return;  // trying to open one would print errors
    const SDL_AudioSpec format{.freq = Sound::sampleRate, .format = AUDIO_F32SYS, .channels = 2, .samples = 1024,
                               .callback = [](void* self, Uint8* samples, int bytes) {
                                 const Mixer& mixer = *static_cast<Mixer*>(self);
                                 // A frame is two floats, so a request for 8192 bytes renders 1024
                                 // frames.
                                 mixer.render(mixer.device, samples, bytes / static_cast<int>(2 * sizeof(float)));
                               },
                               .userdata = this};
    // With 0 as the last argument, SDL converts to whatever the hardware needs, so the callback
    // can rely on the requested format. On failure the result is 0, which means no output.
    output = SDL_OpenAudioDevice(nullptr, false, &format, nullptr, 0);
    SDL_PauseAudioDevice(output, false);
  }

  // Decodes streams for the device, on its own thread. Opens the device when a sound server has been started or restarted. Until then, the
  // sounds continue silently.
  void Play(std::stop_token stop) {
    constexpr int perSecond = 20;
    std::vector<float> unheard(2 * Sound::sampleRate / perSecond);
    for (int round = 1; !stop.stop_requested(); ++round) {
      if (output && SDL_GetAudioDeviceStatus(output) == SDL_AUDIO_STOPPED) {
        SDL_AudioQuit();  // closes the disconnected device
        output = 0;
      }
      // Tries again every 60 rounds, or about three seconds. The mutex isn't held yet, so a slow
      // attempt doesn't block the game.
      if (!output && round % (3 * perSecond) == 0) OpenOutput();
      std::unique_lock lock(mutex);
      for (auto& voice : voices) voice->Feed();
      // Renders as much as one round lasts and discards it, so that sounds advance and end at
      // about their normal time.
      if (!output) render(device, unheard.data(), Sound::sampleRate / perSecond);
      // Releases the lock while waiting, which is when the game can reach the voices.
      wake.wait_for(lock, stop, std::chrono::milliseconds(1000 / perSecond), [] { return false; });
    }
    SDL_AudioQuit();
  }

  void Update(float seconds) {
    std::scoped_lock lock(mutex);
    for (auto& voice : voices) {
      // The fade of a paused sound stands still, and continues when it is resumed.
      if (!voice->isPaused) voice->level = Clamp01(voice->level + voice->levelPerSecond * seconds);
      // Once the source is destroyed, the voice keeps its last volume.
      if (voice->owner) voice->volume = voice->owner->volume;
      voice->isNew = false;
      SetGain(*voice);
    }
    // Without a player thread, time passes for the sounds only here.
    if (!player.joinable() && !voices.empty()) Render(seconds);
    // A sound that ended by itself goes at once. A stopped one first uses up its `rest` after
    // falling silent: with frames of 0.02 seconds, 0.05 becomes 0.03, 0.01 and -0.01, so the third
    // update removes it.
    std::erase_if(voices, [&](auto& voice) { return voice->HasEnded() && (!voice->isEnding || (voice->rest -= seconds) <= 0); });
  }

  void Render(float seconds) {
    // Renders at most one chunk per round, with a Feed() before each, so that a long frame doesn't
    // exhaust the streams. A remainder below one sample is kept for the next call.
    for (due += seconds * Sound::sampleRate; due >= 1;) {
      for (auto& voice : voices) voice->Feed();
      const int frames = std::min(ToInt(due), chunk);
      std::vector<float> samples(frames * 2);
      render(device, samples.data(), frames);
      if (Sound::listener) Sound::listener(samples);
      due -= frames;
    }
  }

  void SetGain(const Voice& voice) {
    // A category without an entry counts as 1.
    const auto factor = [&](auto& all) { return all.contains(voice.category) ? all.at(voice.category) : 1.0f; };
    // For example, level 0.5, volume 0.8, category volume 0.5 and gain 1 give 0.2.
    alSourcef(voice.source, AL_GAIN, voice.level * voice.volume * factor(volumes) * factor(gains));
  }

  // Returns the id of the sound if this source has already started the cue in this frame, else 0. Many hits can coincide: playing their
  // sound several times would only make it louder, and clip.
  std::uint32_t FindTwin(const AudioSource& owner, const CueSheet::Cue* cue) {
    std::scoped_lock lock(mutex);
    const auto twin = std::ranges::find_if(voices, [&](auto& voice) {
      return voice->isNew && voice->cue == cue && voice->owner == &owner && !voice->isLoop && !owner.isLoop && !voice->isEnding;
    });
    return twin == voices.end() ? 0 : (*twin)->id;
  }

  // Returns the id of the started voice or of its twin, or 0 if nothing could be started, which is
  // logged instead of thrown.
  std::uint32_t Play(const AudioSource& owner, const std::string& sheetName, const std::string& cueName) {
    const auto sheet = sheets.find(sheetName);
    if (sheet == sheets.end()) return LogErrorOnce("Sound: there is no cue sheet \"" + sheetName + "\""), 0;
    const CueSheet::Cue* cue = sheet->second->Find(cueName);
    if (!cue) return LogErrorOnce("Sound: the cue sheet \"" + sheetName + "\" has no cue \"" + cueName + "\""), 0;

    // Must precede the lock below: FindTwin() locks the same mutex, which isn't recursive.
    if (const std::uint32_t twin = FindTwin(owner, cue)) return twin;

    auto voice = std::make_unique<Voice>(&owner, sheet->second, cue);
    if (!voice->source) return LogErrorOnce("Sound: too many simultaneous sounds"), 0;
    try {
      // Opens the file before taking the lock, so that the player thread needn't wait for it.
      if (cue->isStream) voice->stream = sheet->second->OpenStream(*cue);
    } catch (const ContentError& failure) {
      return LogErrorOnce(std::string("Sound: ") + failure.what()), 0;
    }
    std::scoped_lock lock(mutex);
    // A source with a fader cross-fades: its earlier sounds fade out while the new one fades in.
    // Those already ending keep their own fade.
    if (owner.fader) {
      for (auto& before : voices)
        if (before->owner == &owner && !before->isEnding) before->End(owner.fader->outMilliseconds);
      if (owner.fader->inMilliseconds > 0) voice->level = 0, voice->levelPerSecond = 1000.0f / owner.fader->inMilliseconds;
    }
    // Without this, the sound would start at full gain and be corrected only by the next Update().
    SetGain(*voice);
    if (voice->stream) {
      // Queues the first chunks and starts the source.
      voice->Feed();
    } else {
      voice->Queue(cue->samples.data(), cue->samples.size() / cue->channels, cue->channels);
      // OpenAL can repeat a single buffer itself. For a stream it would repeat the queued chunks,
      // so Feed() does the looping there.
      alSourcei(voice->source, AL_LOOPING, voice->isLoop);
      alSourcePlay(voice->source);
    }
    voice->id = ++lastId;
    voices.push_back(std::move(voice));
    return lastId;
  }

  // Calls the action for each matching voice.
  void ForEach(auto fits, auto action) {
    // The lock is held during the action, which therefore must not call anything that locks the
    // mixer again.
    std::scoped_lock lock(mutex);
    for (auto& voice : voices)
      if (fits(*voice)) action(*voice);
  }
};

std::unique_ptr<Mixer> mixer;

// Returns the mixer. Before Sound::Start(), creates a silent one.
Mixer& TheMixer() {
  if (!mixer) mixer = std::make_unique<Mixer>(Sound::Output::Frames);
  return *mixer;
}

void Stop(Voice& voice) {
  // A second stop doesn't restart a fade that is already running.
  if (!voice.isEnding) voice.End(voice.owner && voice.owner->fader ? voice.owner->fader->outMilliseconds : 0);
}

void ForOne(Playback playback, auto action) {
  // An id of 0, or one whose voice is gone, matches nothing, so old handles do no harm.
  if (mixer) mixer->ForEach([&](Voice& voice) { return voice.id == playback.id; }, action);
}
void ForAll(const AudioSource* owner, auto action) {
  if (mixer) mixer->ForEach([&](Voice& voice) { return voice.owner == owner; }, action);
}

}  // namespace

void Playback::Stop() const { ForOne(*this, Engine::Stop); }
void Playback::Pause() const {
  ForOne(*this, [](Voice& voice) { voice.Pause(); });
}
void Playback::Resume() const {
  ForOne(*this, [](Voice& voice) { voice.Resume(); });
}
bool Playback::IsPaused() const {
  bool result = false;
  ForOne(*this, [&](Voice& voice) { result = voice.isPaused; });
  return result;
}
bool Playback::IsRemoved() const {
  // Stays true if the voice is no longer in the list. One that has ended but is still kept for its
  // `rest` counts as removed too.
  bool result = true;
  ForOne(*this, [&](Voice& voice) { result = voice.HasEnded(); });
  return result;
}
std::int64_t Playback::Milliseconds() const {
  std::int64_t result = 0;
  ForOne(*this, [&](Voice& voice) { result = voice.Milliseconds(); });
  return result;
}

AudioSource::~AudioSource() {
  ForAll(this, [](Voice& voice) {
    // Must be cleared, since the voice outlives the source by a few frames and Update() reads the
    // volume through this pointer.
    voice.owner = nullptr;
    voice.End(0);
  });
}
Playback AudioSource::Play(const std::string& sheet, const std::string& cue) { return {TheMixer().Play(*this, sheet, cue)}; }
void AudioSource::Stop() { ForAll(this, Engine::Stop); }
void AudioSource::Pause() {
  ForAll(this, [](Voice& voice) { voice.Pause(); });
}
void AudioSource::Resume() {
  ForAll(this, [](Voice& voice) { voice.Resume(); });
}
bool AudioSource::IsPlaying() const {
  bool result = false;
  // A stopped sound counts as playing until its fade is over.
  ForAll(this, [&](Voice& voice) { result |= !voice.isPaused && !voice.HasEnded(); });
  return result;
}

namespace Sound {

std::function<void(std::span<const float>)> listener;

void Start(Output output) {
  // The old mixer must be gone before the new one exists, since its destructor resets the current
  // OpenAL context. Sheets, gains and category volumes go with it and have to be set again.
  End();
  mixer = std::make_unique<Mixer>(output);
}
void End() { mixer.reset(); }
void Update(float seconds) {
  if (mixer) mixer->Update(seconds);
}

int CountVoices() {
  int count = 0;
  // Includes paused sounds, and stopped ones that haven't been removed yet.
  if (mixer) mixer->ForEach([](auto&) { return true; }, [&](auto&) { ++count; });
  return count;
}

// Sounds that are already playing follow at the next Update().
void SetCategoryVolume(int category, float volume) { TheMixer().volumes[category] = Clamp01(volume); }

void LoadProject(const std::string& file) {
  std::ifstream lines(file);
  if (!lines) throw ContentError(file + ": can't open the sound project");
  std::map<int, float> gains;
  for (std::string word; lines >> word;) {
    int category;
    float gain;
    if (word != "category" || !(lines >> category >> gain))
      throw ContentError(file + ": expected \"category NUMBER GAIN\" at \"" + word + "\"");
    gains[category] = Clamp01(gain);
  }
  // Assigned only after the whole file was read, so an invalid one leaves the previous gains in
  // place.
  TheMixer().gains = gains;
}

std::shared_ptr<CueSheet> ReadSheet(const std::string& name, const std::string& file, const std::string& streamFile) {
  auto bytes = std::make_shared<std::ifstream>(file, std::ios::binary);
  if (!*bytes) throw ContentError(name + ": can't open the cue sheet \"" + file + "\"");
  return std::make_shared<CueSheet>(name, bytes, streamFile);
}
// Replaces a sheet of the same name; voices that still play from the old one keep it alive.
void AddSheet(const std::shared_ptr<CueSheet>& sheet) { TheMixer().sheets[sheet->name] = sheet; }
void RemoveSheet(const std::shared_ptr<CueSheet>& sheet) {
  const auto found = TheMixer().sheets.find(sheet->name);
  // Compares the sheet as well as the name, so that removing an old sheet doesn't remove its
  // replacement.
  if (found != mixer->sheets.end() && found->second == sheet) mixer->sheets.erase(found);
}

}  // namespace Sound
}  // namespace Engine
