#pragma once
#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/sound.h"

// Synthesizer layer: oscillator, filters and envelope. An instrument plays all its layers simultaneously. Times are in seconds,
// frequencies in Hz, intervals in semitones.
struct Layer {
  enum Wave { Sine, Triangle, Saw, Square, Noise, Bell } wave = Sine;  // Bell: a sine, phase-modulated by another one
  float gain = 1, transpose = 0;
  float voices = 1, detune = 0, width = 0;  // unison: number of oscillators, detuned by up to +-`detune` cents; stereo width, 0 to 1
  float attack = 0.002f, decay = 0.2f, sustain = 0, release = 0.05f;
  float bend = 0, bendTime = 0.05f;                     // initial distance from the note's pitch, and the time to reach it
  float low = 0, band = 0, high = 0, resonance = 0.2f;  // frequencies of low-pass, band-pass and high-pass filter; 0: no filter
  float sweep = 0, sweepTime = 0.1f;                    // initial shift of the filters in octaves, and the time to reach 0
  float ratio = 1, depth = 1, depthTime = 0.3f;         // Bell: frequency ratio and depth of the modulation
  float vibrato = 0;                                    // depth; begins 0.2 s after the start of the note
  float drive = 0;                                      // distortion; 0: none
};

struct Instrument {
  std::vector<Layer> layers;
  float gain = 1, pan = 0, reverb = 0, delay = 0;
  float duck = 0;    // 0 to 1: how much each kick lowers its volume
  float kick = 0;    // 1: this is the kick drum
  float pitch = 60;  // MIDI note that it plays for "x" in a score
};

struct Note {
  const Instrument* instrument;
  double start, length;
  float pitch, velocity;
};

// Music or sound effect, as read from a score.
struct Piece {
  std::string name;
  bool isMusic;  // streamed and looped
  double length = 0;
  float tempo = 120;     // beats per minute, four to a bar
  float swing = 0;       // delay of every second step, as a fraction of a step
  float loudness = -18;  // LUFS
  float room = 1.6f;     // reverb time in seconds
  std::vector<Note> notes;
};

struct Score {
  std::vector<std::unique_ptr<Instrument>> instruments;
  std::vector<Piece> pieces;
};
Score ReadScore(const std::string& instruments, const std::string& pieces);

struct Stereo {
  float left = 0, right = 0;
  friend Stereo operator+(Stereo a, Stereo b) { return {a.left + b.left, a.right + b.right}; }
  friend Stereo operator-(Stereo a, Stereo b) { return {a.left - b.left, a.right - b.right}; }
  friend Stereo operator*(Stereo a, float f) { return {a.left * f, a.right * f}; }
  Stereo& operator+=(Stereo b) { return *this = *this + b; }
  float Peak() const { return std::max(std::abs(left), std::abs(right)); }
  float Power() const { return left * left + right * right; }
};
using Wave = std::vector<Stereo>;
inline constexpr float rate = Engine::Sound::sampleRate;

// Renders a single note, including its release.
Wave PlayNote(const Note& note, unsigned seed);

Wave Perform(const Piece& piece);         // renders the final mix
float MeasureLoudness(const Wave& wave);  // LUFS, without quiet passages
