/*
 * Lets libsndfile decode a sound that is only one part of a larger file. The constructor checks
 * the data and its format and throws ContentError on a mismatch. Afterwards Read and Rewind drive
 * the decoder, which fetches its input through the callbacks of Bytes, with positions counted from
 * the start of the part.
 */
#include "engine/sound/wave_reader.h"

#include <sndfile.h>

#include <algorithm>

#include "engine/base/error.h"
#include "engine/sound/sound.h"

namespace Engine {

// Part of the file that the decoder reads as if it were a whole file.
struct WaveReader::Bytes {
  std::shared_ptr<std::istream> file;
  std::int64_t start, size, position = 0;

  static Bytes& Of(void* data) { return *static_cast<Bytes*>(data); }
  static sf_count_t Length(void* data) { return Of(data).size; }
  static sf_count_t Tell(void* data) { return Of(data).position; }
  static sf_count_t Seek(sf_count_t offset, int whence, void* data) {
    Bytes& bytes = Of(data);
    const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? bytes.position : bytes.size;
    return bytes.position = std::clamp<sf_count_t>(from + offset, 0, bytes.size);
  }
  static sf_count_t Read(void* target, sf_count_t count, void* data) {
    Bytes& bytes = Of(data);
    // A read that hit the end leaves the stream in a failed state, in which seekg has no effect.
    // The stream can have other users that move its position, so each read seeks again.
    bytes.file->clear();
    bytes.file->seekg(bytes.start + bytes.position);
    bytes.file->read(static_cast<char*>(target), std::min(count, bytes.size - bytes.position));
    bytes.position += bytes.file->gcount();
    return bytes.file->gcount();
  }
};

WaveReader::WaveReader(std::shared_ptr<std::istream> file, std::int64_t offset, std::int64_t size, const std::string& name)
    : bytes(new Bytes{std::move(file), offset, size}) {
  char mark[4] = {};
  if (Bytes::Read(mark, 4, bytes.get()) != 4 || std::string_view(mark, 4) != "OggS") throw ContentError(name + ": expected Ogg Vorbis");
  // The check moved the position by 4 bytes, but the decoder must see the mark too.
  Bytes::Seek(0, SEEK_SET, bytes.get());
  SF_VIRTUAL_IO access{Bytes::Length, Bytes::Seek, Bytes::Read, nullptr, Bytes::Tell};
  SF_INFO info{};
  decoder = sf_open_virtual(&access, SFM_READ, &info, bytes.get());
  if (!decoder) throw ContentError(name + ": expected Ogg Vorbis: " + sf_strerror(nullptr));
  channels = info.channels;
  frames = info.frames;
  if (channels <= 2 && frames > 0 && info.samplerate == Sound::sampleRate) return;
  // The destructor doesn't run if the constructor throws, so the decoder is closed here.
  sf_close(decoder);
  throw ContentError(name + ": expected one or two channels at " + std::to_string(Sound::sampleRate) + " Hz, found " +
                     std::to_string(channels) + " at " + std::to_string(info.samplerate) + " Hz with " +
                     std::to_string(frames) + " samples");
}
WaveReader::~WaveReader() { sf_close(decoder); }

// Counts frames, not single values: 100 stereo frames fill 200 elements.
std::int64_t WaveReader::Read(std::int16_t* samples, std::int64_t count) { return sf_readf_short(decoder, samples, count); }
void WaveReader::Rewind() { sf_seek(decoder, 0, SEEK_SET); }

}  // namespace Engine
