/*
 * Converts between PNG data and pictures with libpng's simplified interface. Reading multiplies
 * alpha into the colors, and writing divides it out of a copy, so the caller's picture stays as it
 * is. Both throw a ContentError on failure.
 */
#include "engine/draw/picture.h"

#include <png.h>

#include "engine/base/error.h"

namespace Engine {

static png_image Header() {
  png_image header{};
  header.version = PNG_IMAGE_VERSION;
  return header;
}

Picture ReadPng(std::span<const uint8_t> file) {
  constexpr uint32_t largest = 8192;  // on each side, so that a few bytes from outside can't ask for all memory
  png_image header = Header();
  const auto fail = [&](const std::string& reason) {
    png_image_free(&header);
    throw ContentError("the picture is no readable PNG: " + reason);
  };
  if (!png_image_begin_read_from_memory(&header, file.data(), file.size())) fail(header.message);
  // Checked before the pixels are allocated: the largest picture takes 8192 x 8192 x 4 bytes, 256
  // MiB.
  if (header.width > largest || header.height > largest) {
    fail(std::to_string(header.width) + " x " + std::to_string(header.height) + " pixels are too many");
  }
  header.format = PNG_FORMAT_RGBA;
  Picture picture(static_cast<int>(header.width), static_cast<int>(header.height));
  if (!png_image_finish_read(&header, nullptr, picture.pixels.data(), 0, nullptr)) fail(header.message);
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    const int alpha = picture.pixels[i + 3];
    // Adding 127 rounds to the nearest: 200 at alpha 128 becomes 100.
    for (size_t c = i; c < i + 3; ++c) picture.pixels[c] = static_cast<uint8_t>((picture.pixels[c] * alpha + 127) / 255);
  }
  return picture;
}

void WritePng(const Picture& picture, const std::filesystem::path& path) {
  std::vector<uint8_t> straight = picture.pixels;
  for (size_t i = 0; i < straight.size(); i += 4) {
    const int alpha = straight[i + 3];
    // With alpha 0 nothing is divided and the color stays as stored. The limit catches colors
    // above their alpha. 100 at alpha 128 gives 199, so a round trip can lose a little.
    for (size_t c = i; c < i + 3 && alpha; ++c) straight[c] = static_cast<uint8_t>(std::min(255, (straight[c] * 255 + alpha / 2) / alpha));
  }
  png_image header = Header();
  header.width = static_cast<uint32_t>(picture.width);
  header.height = static_cast<uint32_t>(picture.height);
  header.format = PNG_FORMAT_RGBA;
  if (!png_image_write_to_file(&header, path.c_str(), 0, straight.data(), 0, nullptr)) {
    throw ContentError(path.string() + " can't be written: " + header.message);
  }
}

}  // namespace Engine
