#pragma once
#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/sound.h"

// One voice of an instrument. Times are in seconds, frequencies in Hz, intervals in semitones.
struct Layer {
  enum Wave { Sine, Triangle, Saw, Square, Noise, Bell } wave = Sine;  // a bell is a sine whose phase another one shakes
  float gain = 1, transpose = 0;
  float voices = 1, detune = 0, width = 0;  // several at once, up to so many cents apart, and spread over the room
  float attack = 0.002f, decay = 0.2f, sustain = 0, release = 0.05f;
  float bend = 0, bendTime = 0.05f;                     // begins so far away from its pitch
  float low = 0, band = 0, high = 0, resonance = 0.2f;  // what each filter lets pass; 0: there is none
  float sweep = 0, sweepTime = 0.1f;                    // the filters begin so many octaves higher
  float ratio = 1, depth = 1, depthTime = 0.3f;         // what shakes the bell
  float vibrato = 0;                                    // once the note has stood for a while
  float drive = 0;                                      // how hot it runs
};

struct Instrument {
  std::vector<Layer> layers;
  float gain = 1, pan = 0, reverb = 0, delay = 0;
  float duck = 0;    // gives way to the kick by this share
  float kick = 0;    // 1: it is the kick
  float pitch = 60;  // of a hit without a note's name
};

struct Note {
  const Instrument* instrument;
  double start, length;
  float pitch, velocity;
};

// What a score says, ready to be played.
struct Piece {
  std::string name;
  bool isMusic;  // streamed, and its end leads back to its start
  double length = 0;
  float tempo = 120;     // four beats are a bar
  float swing = 0;       // every second step comes later by this share of a step
  float loudness = -18;  // LUFS
  float room = 1.6f;     // seconds until an echo has died away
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

// Plays a note alone, from its start until it has died away.
Wave PlayNote(const Note& note, unsigned seed);

Wave Perform(const Piece& piece);         // the finished recording
float MeasureLoudness(const Wave& wave);  // LUFS of its louder passages
