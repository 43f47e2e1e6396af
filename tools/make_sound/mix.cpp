#include <array>
#include <numeric>
#include <utility>

#include "filter.h"

namespace {

// Applies an effect to all samples. Music is processed twice and the second result kept: when it loops, the echoes of its end continue
// at its start.
void Run(Wave& wave, bool isMusic, auto step) {
  if (isMusic)
    for (Stereo sample : wave) step(sample);
  for (Stereo& sample : wave) sample = step(sample);
}

// Ping-pong delay, in time with the music.
class Delay {
 public:
  explicit Delay(double seconds) : line(static_cast<std::size_t>(seconds * rate)) {}
  Stereo operator()(Stereo input) {
    Stereo& place = line[next];
    next = (next + 1) % line.size();
    const Stereo output = low.Low(high.High(place));
    place = Stereo{input.left + input.right, 0} * 0.7f + Stereo{output.right, output.left} * 0.45f;
    return output;
  }

 private:
  Wave line;
  std::size_t next = 0;
  StereoFilter low{3800}, high{280};
};

// Reverb: a feedback delay network with eight lines.
class Reverb {
 public:
  explicit Reverb(float seconds) {
    for (std::size_t i = 0; i < lines.size(); ++i) {
      lines[i].resize(lengths[i]);
      decay[i] = std::pow(10.0f, -3.0f * lengths[i] / (seconds * rate));
    }
  }
  Stereo operator()(Stereo input) {
    input = high.High(input);
    const Stereo delayed = std::exchange(preDelay[next % preDelay.size()], input);
    std::array<float, 8> heard;
    for (std::size_t i = 0; i < lines.size(); ++i) {
      damped[i] += 0.55f * (lines[i][next % lengths[i]] - damped[i]);
      heard[i] = damped[i] * decay[i];
    }
    const float shared = std::accumulate(heard.begin(), heard.end(), 0.0f) / 4;
    for (std::size_t i = 0; i < lines.size(); ++i)
      lines[i][next % lengths[i]] = heard[i] - shared + (i % 2 ? delayed.right : delayed.left) * (i % 4 < 2 ? 0.5f : -0.5f);
    ++next;
    return {heard[0] - heard[2] + heard[4] - heard[6], heard[1] - heard[3] + heard[5] - heard[7]};
  }

 private:
  static constexpr std::array<std::size_t, 8> lengths{1031, 1327, 1523, 1871, 2053, 2311, 2503, 2797};
  std::array<std::vector<float>, 8> lines;
  std::array<float, 8> decay, damped{};
  Wave preDelay = Wave(900);
  std::size_t next = 0;
  StereoFilter high{220};
};

// Compressor: lowers the volume of loud passages slightly.
class Compressor {
 public:
  Stereo operator()(Stereo input) {
    const float power = input.Power();
    level += (power - level) * (power > level ? 0.001f : 0.0001f);
    return input * std::pow(std::max(level / threshold, 1.0f), -0.25f);
  }

 private:
  static constexpr float threshold = 0.03f;
  float level = 0;
};

// Limiter: lowers the volume around each peak above the ceiling, with a gradual start and end.
void Limit(Wave& wave) {
  constexpr int reach = 300;
  constexpr float ceiling = 0.84f;  // headroom, since the codec can raise peaks
  const int count = static_cast<int>(wave.size());
  const auto at = [&](int i) { return (i % count + count) % count; };
  std::vector<float> gains(count, 1);
  for (int i = 0; i < count; ++i)
    if (const float peak = wave[i].Peak(); peak > ceiling)
      for (int near = i - reach; near <= i + reach; ++near) gains[at(near)] = std::min(gains[at(near)], ceiling / peak);
  double sum = 0;
  for (int i = -reach; i < reach; ++i) sum += gains[at(i)];
  for (int i = 0; i < count; ++i) {
    sum += gains[at(i + reach)];
    wave[i] = wave[i] * static_cast<float>(sum / (2 * reach + 1));
    sum -= gains[at(i - reach)];
  }
}

struct Biquad {
  float b0, b1, b2, a1, a2;
  Stereo s1, s2;
  Stereo operator()(Stereo input) {
    const Stereo output = input * b0 + s1;
    s1 = input * b1 - output * a1 + s2;
    s2 = input * b2 - output * a2;
    return output;
  }
};

void SetLoudness(Wave& wave, float loudness) {
  const float gain = std::pow(10.0f, (loudness - MeasureLoudness(wave)) / 20);
  for (Stereo& sample : wave) sample = sample * gain;
}

// Removes the inaudible end of a sound effect.
void Trim(Wave& wave) {
  while (!wave.empty() && wave.back().Peak() < 0.0006f) wave.pop_back();
  const std::size_t fade = std::min<std::size_t>(wave.size(), 480);
  for (std::size_t i = 0; i < fade; ++i) wave[wave.size() - 1 - i] = wave[wave.size() - 1 - i] * (i / 480.0f);
}

}  // namespace

Wave Perform(const Piece& piece) {
  const double rest = piece.isMusic ? 0 : piece.room + 2;
  const std::size_t count = std::lround((piece.length + rest) * rate);
  Wave dry(count), toReverb(count), toDelay(count);

  std::vector<float> kick(count);  // envelope of all kick drum notes, from 0 to 1; it lowers the volume of instruments with `duck`
  for (const Note& note : piece.notes) {
    if (!note.instrument->kick) continue;
    const std::size_t start = std::lround(note.start * rate);
    for (std::size_t i = 0; i < rate / 4; ++i) {
      float& value = kick[(start + i) % count];
      value = std::max(value, std::min(i / 240.0f, 1.0f) * std::exp(-16.0f * i / rate));
    }
  }

  unsigned seed = 1;  // differs between pieces: identical noise in two simultaneous effects would add up
  for (const char letter : piece.name) seed = seed * 31 + letter;
  for (const Note& note : piece.notes) {
    const Instrument& instrument = *note.instrument;
    const Wave wave = PlayNote(note, seed += 16);
    const std::size_t start = std::lround(note.start * rate);
    const float left = instrument.gain * std::min(1 - instrument.pan, 1.0f),
                right = instrument.gain * std::min(1 + instrument.pan, 1.0f);
    for (std::size_t i = 0; i < wave.size(); ++i) {
      const std::size_t place = (start + i) % count;
      const Stereo sample = Stereo{wave[i].left * left, wave[i].right * right} * (1 - instrument.duck * kick[place]);
      dry[place] += sample;
      toReverb[place] += sample * instrument.reverb;
      toDelay[place] += sample * instrument.delay;
    }
  }

  Run(toDelay, piece.isMusic, Delay(45 / piece.tempo));
  for (std::size_t i = 0; i < count; ++i) toReverb[i] += toDelay[i] * 0.3f;
  Run(toReverb, piece.isMusic, Reverb(piece.room));
  for (std::size_t i = 0; i < count; ++i) dry[i] += toDelay[i] + toReverb[i];
  Run(dry, piece.isMusic, [deep = StereoFilter(28)](Stereo sample) mutable { return deep.High(sample); });

  SetLoudness(dry, -14);
  if (piece.isMusic) Run(dry, true, Compressor());
  SetLoudness(dry, piece.loudness);
  Limit(dry);
  if (!piece.isMusic) Trim(dry);
  return dry;
}

// Follows ITU-R BS.1770: K-weighted power, without passages that are much quieter than the rest.
float MeasureLoudness(const Wave& wave) {
  // The two filters of the K-weighting: a high shelf for the effect of the head, and a high-pass.
  Biquad head{1.5351249f, -2.6916962f, 1.1983928f, -1.6906593f, 0.7324808f, {}, {}},
      ear{1, -2, 1, -1.9900475f, 0.9900723f, {}, {}};
  constexpr std::size_t block = 4800;
  std::vector<float> powers(wave.size() / block + 1);
  for (std::size_t i = 0; i < wave.size(); ++i) {
    powers[i / block] += ear(head(wave[i])).Power() / block;
  }
  const auto mean = [&](float floor) {
    float sum = 0;
    int count = 0;
    for (float power : powers)
      if (power > floor) sum += power, ++count;
    return count ? sum / count : 1e-10f;
  };
  return -0.69f + 10 * std::log10(mean(mean(1e-7f) / 10));
}
