#pragma once
#include <cstdint>
#include <istream>
#include <memory>
#include <string>

struct sf_private_tag;

namespace Engine {

// Decodes Ogg Vorbis data inside a file into interleaved 16-bit samples.
class WaveReader {
 public:
  WaveReader(std::shared_ptr<std::istream> file, std::int64_t offset, std::int64_t size, const std::string& name);
  WaveReader(const WaveReader&) = delete;
  ~WaveReader();

  std::int64_t Read(std::int16_t* samples, std::int64_t frames);  // returns the number read, which is lower at the end
  void Rewind();

  int channels = 0;
  std::int64_t frames = 0;  // length in samples per channel

 private:
  struct Bytes;
  std::unique_ptr<Bytes> bytes;
  sf_private_tag* decoder;
};

}  // namespace Engine
