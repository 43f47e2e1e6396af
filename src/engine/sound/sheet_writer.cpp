/*
 * Encodes cues as Ogg Vorbis and writes them in the format that CueSheet reads. Each encoded cue
 * is appended to the data of the sheet or to that of the stream file, and its index line records
 * where it begins there. Both files are composed in memory first, so a failing encoder leaves
 * existing files untouched.
 */
#include "engine/sound/sheet_writer.h"

#include <sndfile.h>

#include <algorithm>
#include <fstream>

#include "engine/base/error.h"
#include "engine/sound/sound.h"

namespace Engine {

static std::string Encode(const std::vector<float>& samples) {
  std::string bytes;
  // In order: length, seek, read, write and tell. The encoder only appends, so length and position
  // are both the size of the string.
  SF_VIRTUAL_IO access{[](void* data) { return static_cast<sf_count_t>(static_cast<std::string*>(data)->size()); },
                       [](sf_count_t, int, void*) { return sf_count_t(0); },
                       [](void*, sf_count_t, void*) { return sf_count_t(0); },
                       [](const void* source, sf_count_t count, void* data) {
                         static_cast<std::string*>(data)->append(static_cast<const char*>(source), count);
                         return count;
                       },
                       [](void* data) { return static_cast<sf_count_t>(static_cast<std::string*>(data)->size()); }};
  SF_INFO info{};
  info.samplerate = Sound::sampleRate;
  info.channels = 2;
  info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
  SNDFILE* encoder = sf_open_virtual(&access, SFM_WRITE, &info, &bytes);
  if (!encoder) throw InvalidOperation(std::string("Ogg Vorbis: ") + sf_strerror(nullptr));
  double quality = 0.5;
  // Has an effect only before the first samples are written.
  sf_command(encoder, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
  const sf_count_t frames = samples.size() / 2;
  for (sf_count_t i = 0; i < frames; i += 4096)  // in blocks, since the library copies each to the stack
    sf_writef_float(encoder, samples.data() + i * 2, std::min<sf_count_t>(4096, frames - i));
  // Writes the last pages into `bytes`, so it must come before the return.
  sf_close(encoder);
  return bytes;
}

void WriteSheet(const std::vector<CueSamples>& cues, const std::string& file, const std::string& streamFile) {
  std::string index = "cues 1\n", held, streamed;
  for (const CueSamples& cue : cues) {
    const std::string wave = Encode(cue.samples);
    std::string& target = cue.isStream ? streamed : held;
    // The size before appending is the offset: two held cues of 1000 and 500 bytes get "0 1000"
    // and "1000 500".
    index += cue.name + " " + std::to_string(target.size()) + " " + std::to_string(wave.size()) +
             (cue.isStream ? " stream\n" : "\n");
    target += wave;
  }
  const auto write = [](const std::string& path, const std::string& bytes) {
    std::ofstream output(path, std::ios::binary);
    // Flushes here, since an error while the destructor writes would go unnoticed.
    if (!(output << bytes << std::flush)) throw ContentError(path + ": can't be written");
  };
  write(file, index + "\n" + held);
  if (!streamed.empty()) write(streamFile, streamed);
}

}  // namespace Engine
