/*
 * Renders one note as stereo samples. PlayNote() allocates the wave and lets PlayLayer() add each
 * layer of the instrument to it. Within a layer, the oscillators are summed, then filtered,
 * distorted and scaled by the envelope. Pitch, filters and target volume are recalculated only
 * every few samples, as they change slowly and are costly.
 */
#include <numbers>
#include <random>

#include "filter.h"

namespace {

constexpr float turn = 2 * std::numbers::pi_v<float>;  // a full turn in radians; phases are fractions of it

// Correction that smooths the step of a saw or square wave, to reduce aliasing (PolyBLEP).
float Smooth(float phase, float advance) {
  // Just after the jump the result rises from -1 to 0, just before it from 0 to 1. At phase 0 a
  // saw thus gives -1 + 1 = 0, the middle of its jump.
  if (phase < advance) {
    phase /= advance;
    return phase + phase - phase * phase - 1;
  }
  if (phase > 1 - advance) {
    phase = (phase - 1) / advance;
    return phase * phase + phase + phase + 1;
  }
  return 0;
}

// One voice of a layer: `tune` multiplies the note's frequency, `left` and `right` are its
// volumes.
struct Oscillator {
  float phase, tune, left, right;
  float modulatorPhase = 0;

  float Step(const Layer& layer, float frequency, float depth) {
    // Below half a turn per sample, the two ranges in Smooth() can't overlap.
    const float advance = std::min(frequency * tune / rate, 0.45f);
    phase += advance;
    phase -= std::floor(phase);
    switch (layer.wave) {
      case Layer::Sine:
        return std::sin(turn * phase);
      case Layer::Triangle:
        return 1 - 4 * std::abs(phase - 0.5f);
      case Layer::Saw:
        return 2 * phase - 1 - Smooth(phase, advance);
      case Layer::Square:
        // The wave jumps up at phase 0 and down at 0.5, hence two corrections with opposite signs.
        return (phase < 0.5f ? 1 : -1) + Smooth(phase, advance) - Smooth(std::fmod(phase + 0.5f, 1.0f), advance);
      case Layer::Bell:
        modulatorPhase += advance * layer.ratio;
        modulatorPhase -= std::floor(modulatorPhase);
        return std::sin(turn * phase + depth * std::sin(turn * modulatorPhase));
      case Layer::Noise:
        break;
    }
    return 0;
  }
};

// Volume of a note, from 0 to 1, `time` seconds after its start.
float Envelope(const Layer& layer, float time, float length) {
  // After `decay` seconds, exp(-3), about 5 %, of the way down to `sustain` remains.
  const auto held = [&](float at) {
    return at < layer.attack ? at / layer.attack
                             : layer.sustain + (1 - layer.sustain) * std::exp((layer.attack - at) * 3 / layer.decay);
  };
  // The release starts from the volume reached at the end of the note, so a note that ends during
  // its attack doesn't jump.
  return time < length ? held(time) : held(length) * std::exp((length - time) * 5 / layer.release);
}

void PlayLayer(const Layer& layer, const Note& note, unsigned seed, Wave& wave) {
  std::minstd_rand random(seed);
  std::uniform_real_distribution<float> chance(0, 1);
  std::vector<Oscillator> oscillators;
  for (int i = 0; i < layer.voices; ++i) {
    // Spreads the voices evenly from -1 to 1: three get -1, 0 and 1. A single voice stays in the
    // centre.
    const float place = layer.voices > 1 ? 2 * i / (layer.voices - 1) - 1 : 0, side = place * layer.width;
    // Several voices start at random phases, so that they don't begin as one loud peak. The square
    // roots keep left² + right² at 1 for every position.
    oscillators.push_back({layer.voices > 1 ? chance(random) : 0, std::exp2(place * layer.detune / 1200),
                           std::sqrt((1 - side) / 2), std::sqrt((1 + side) / 2)});
  }

  // Velocity counts squared: 0.5 gives a quarter of the amplitude. Detuned voices add up in power,
  // hence the root of their number.
  const float level = layer.gain * note.velocity * note.velocity / std::sqrt(layer.voices);
  const float length = static_cast<float>(note.length);
  StereoFilter low, band, high;
  constexpr int updateInterval = 16;  // samples between two updates of pitch, envelope and filters
  float frequency = 0, depth = 0, loudness = 0, rise = 0;
  for (std::size_t i = 0; i < wave.size(); ++i) {
    if (i % updateInterval == 0) {
      const float time = i / rate;
      const float shake = layer.vibrato * std::clamp(time * 3 - 0.6f, 0.0f, 1.0f) * std::sin(turn * 5.2f * time);
      const float pitch = note.pitch + layer.transpose + shake + layer.bend * std::exp(-time * 3 / layer.bendTime);
      frequency = 440 * std::exp2((pitch - 69) / 12);
      depth = layer.depth * std::exp(-time * 3 / layer.depthTime);
      // Heads for the envelope's value at the next update, starting from the present loudness, so
      // the volume moves in ramps without clicks.
      rise = (level * Envelope(layer, time + updateInterval / rate, length) - loudness) / updateInterval;
      const float open = std::exp2(layer.sweep * std::exp(-time * 3 / layer.sweepTime));
      if (layer.low) low.Set(layer.low * open, layer.resonance);
      if (layer.band) band.Set(layer.band * open, layer.resonance);
      if (layer.high) high.Set(layer.high * open, layer.resonance);
    }
    loudness += rise;

    Stereo sample;
    for (Oscillator& one : oscillators) {
      if (layer.wave == Layer::Noise) {
        sample += {chance(random) - 0.5f, chance(random) - 0.5f};
      } else {
        const float value = one.Step(layer, frequency, depth);
        sample += {value * one.left, value * one.right};
      }
    }
    if (layer.low) sample = low.Low(sample);
    if (layer.band) sample = band.Band(sample);
    if (layer.high) sample = high.High(sample);
    // Comes before the volume, so soft notes and fading ends are distorted as much as loud ones.
    if (layer.drive) sample = {std::tanh(sample.left * layer.drive), std::tanh(sample.right * layer.drive)};
    wave[i] += sample * loudness;
  }
}

}  // namespace

Wave PlayNote(const Note& note, unsigned seed) {
  float rest = 0;
  for (const Layer& layer : note.instrument->layers) rest = std::max(rest, layer.release);
  // At 1.4 times the longest release, its envelope has fallen to exp(-7), about 0.1 %, so the cut
  // isn't noticeable.
  Wave wave(static_cast<std::size_t>((note.length + rest * 1.4f) * rate));
  // Each layer has its own seed. Perform() moves on by 16 per note, so up to 16 layers don't share
  // seeds with the next note.
  for (const Layer& layer : note.instrument->layers) PlayLayer(layer, note, seed++, wave);
  return wave;
}
