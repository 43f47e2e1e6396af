#pragma once
#include <istream>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/wave_reader.h"

namespace Engine {

// File of named sounds (cues). It begins with text: "cues 1", one line "name offset size" for each cue, and an empty line. The Ogg Vorbis
// data of the cues follows. A cue whose line ends with "stream" is stored in a separate stream file instead.
class CueSheet {
 public:
  struct Cue {
    std::string name;
    std::int64_t offset, size;
    bool isStream;
    int channels = 0;
    std::vector<std::int16_t> samples;  // decoded; empty for a stream
  };

  // Reads the file and decodes all cues except streams. Can be called on any thread.
  CueSheet(std::string name, std::shared_ptr<std::istream> file, std::string streamFile);

  const Cue* Find(const std::string& cue) const;
  std::unique_ptr<WaveReader> OpenStream(const Cue& cue) const;

  const std::string name;
  std::vector<Cue> cues;

 private:
  std::string streamFile;
};

}  // namespace Engine
