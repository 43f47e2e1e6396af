/*
 * Reads the text index of a sheet and decodes the unstreamed cues behind it, so that playing them
 * later needs no file access. A stream is only noted here; each playback opens the stream file for
 * itself and thus has its own position. Errors in the index or data surface as exceptions while
 * the sheet is being constructed.
 */
#include "engine/sound/cue_sheet.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "engine/base/error.h"
#include "engine/sound/sound.h"

namespace Engine {

static constexpr std::int64_t longest = 600 * Sound::sampleRate;  // samples of an unstreamed cue; a damaged file may claim any length

CueSheet::CueSheet(std::string name, std::shared_ptr<std::istream> file, std::string streamFile)
    : name(std::move(name)), streamFile(std::move(streamFile)) {
  std::string line;
  if (!std::getline(*file, line) || line != "cues 1")
    throw ContentError(this->name + ": expected a cue sheet, found \"" + line.substr(0, 20) + "\"");
  while (std::getline(*file, line) && !line.empty()) {
    std::istringstream fields(line);
    Cue cue;
    if (!(fields >> cue.name >> cue.offset >> cue.size) || cue.offset < 0 || cue.size <= 0)
      throw ContentError(this->name + ": expected \"name offset size\", found \"" + line + "\"");
    std::string kind;
    // Without a further word the extraction fails, and the cue counts as unstreamed.
    cue.isStream = fields >> kind && kind == "stream";
    cues.push_back(cue);
  }

  // The loop has consumed the empty line, so offsets count from here: with a start of 40, offset
  // 100 is byte 140.
  const std::int64_t start = file->tellg();
  for (Cue& cue : cues) {
    if (cue.isStream) continue;
    WaveReader wave(file, start + cue.offset, cue.size, this->name + "/" + cue.name);
    if (wave.frames > longest) throw ContentError(this->name + "/" + cue.name + ": expected at most ten minutes, or a stream");
    cue.channels = wave.channels;
    cue.samples.resize(wave.frames * wave.channels);
    // Drops the unused end if fewer frames could be decoded than the header announced.
    cue.samples.resize(wave.Read(cue.samples.data(), wave.frames) * wave.channels);
  }
}

const CueSheet::Cue* CueSheet::Find(const std::string& cue) const {
  const auto found = std::ranges::find(cues, cue, &Cue::name);
  // Points into `cues`, so it is valid only while the sheet lives and the vector stays unchanged.
  return found == cues.end() ? nullptr : &*found;
}

std::unique_ptr<WaveReader> CueSheet::OpenStream(const Cue& cue) const {
  auto file = std::make_shared<std::ifstream>(streamFile, std::ios::binary);
  if (!*file) throw ContentError(name + "/" + cue.name + ": can't open the stream file \"" + streamFile + "\"");
  return std::make_unique<WaveReader>(file, cue.offset, cue.size, name + "/" + cue.name);
}

}  // namespace Engine
