#pragma once
#include <string>
#include <vector>

namespace Engine {

struct CueSamples {
  std::string name;
  bool isStream;
  std::vector<float> samples;  // stereo at Sound::sampleRate, from -1 to 1
};

// Writes the cue sheet and, if any cue is a stream, the stream file.
void WriteSheet(const std::vector<CueSamples>& cues, const std::string& file, const std::string& streamFile);

}  // namespace Engine
