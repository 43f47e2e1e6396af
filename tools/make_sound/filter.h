/*
 * Splits a stereo signal into low, band and high parts by means of two state values per channel.
 * Set() changes only the coefficients, so the sound continues without a break. Low(), Band() and
 * High() each advance the state: call just one of them per sample.
 */
#pragma once
#include <numbers>

#include "piece.h"

// State-variable filter. Stays stable while its frequency changes.
class StereoFilter {
 public:
  StereoFilter() = default;
  StereoFilter(float frequency, float resonance = 0.3f) { Set(frequency, resonance); }

  void Set(float frequency, float resonance) {
    // The tangent grows without bound towards half the sample rate; the clamp keeps g finite.
    const float g = std::tan(std::numbers::pi_v<float> * std::clamp(frequency, 20.0f, rate * 0.45f) / rate);
    // Resonance 0 gives k = 2 and resonance 1 gives k = 0.1, so some damping remains.
    k = 2 - 1.9f * resonance;
    a = 1 / (1 + g * (g + k));
    b = g * a;
    c = g * b;
  }
  Stereo Low(Stereo input) { return Step(input), low; }
  Stereo Band(Stereo input) { return Step(input), band * k; }
  Stereo High(Stereo input) { return Step(input), input - band * k - low; }

 private:
  void Step(Stereo input) {
    const Stereo rest = input - second;
    band = first * a + rest * b;
    low = second + first * b + rest * c;
    first = band * 2 - first;
    second = low * 2 - second;
  }
  float k = 2, a = 0, b = 0, c = 0;
  Stereo first, second, band, low;
};
