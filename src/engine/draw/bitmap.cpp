/*
 * Converts images between files and premultiplied pixels in memory, and stores atlas pages with
 * their index. The readers check the dimensions before they allocate pixels, so a bad header ends
 * in a ContentError instead of a huge allocation. PNG files are converted to and from straight
 * alpha, while pages keep the premultiplied bytes as they are. ReadPage() and WritePage() share
 * one layout, as do ReadIndex() and WriteIndex(), so each pair must change together.
 */
#include "engine/draw/bitmap.h"

#include <png.h>
#include <turbojpeg.h>
#include <zstd.h>

#include <cstring>
#include <fstream>
#include <sstream>

#include "engine/base/error.h"
#include "engine/base/files.h"

namespace Engine {

static constexpr int largest = 8192;  // pixels per side; limits the memory that a malformed download can request

static png_image Header() {
  png_image header{};
  header.version = PNG_IMAGE_VERSION;
  return header;
}

// Takes 64-bit values so that a huge unsigned width from a PNG header doesn't wrap to a negative
// or small one. At the limit, 8192 x 8192 pixels take 256 MiB.
static bool HasFittingSize(int64_t width, int64_t height) {
  return std::min(width, height) >= 1 && std::max(width, height) <= largest;
}
static void CheckSize(int64_t width, int64_t height) {
  if (!HasFittingSize(width, height)) {
    throw ContentError("invalid image size: " + std::to_string(width) + " x " + std::to_string(height) + " pixels");
  }
}

static Bitmap ReadJpeg(std::span<const uint8_t> file) {
  // The deleter also frees the decompressor when a check throws.
  const std::unique_ptr<void, int (*)(void*)> reader(tjInitDecompress(), tjDestroy);
  const auto check = [&](int failure) {
    if (failure) throw ContentError(std::string("invalid JPEG image: ") + tjGetErrorStr2(reader.get()));
  };
  int width = 0, height = 0, sampling = 0, colors = 0;
  check(tjDecompressHeader3(reader.get(), file.data(), file.size(), &width, &height, &sampling, &colors));
  CheckSize(width, height);
  Bitmap bitmap(width, height);
  // A pitch of 0 means rows without padding, as Bitmap stores them. Alpha is filled with 255, so
  // the result needs no premultiplying. The flag makes damaged data fail instead of yielding a
  // partly decoded image.
  check(tjDecompress2(reader.get(), file.data(), file.size(), bitmap.pixels.data(), width, 0, height, TJPF_RGBA,
                      TJFLAG_STOPONWARNING));
  return bitmap;
}

Bitmap ReadBitmap(std::span<const uint8_t> file) {
  // What doesn't start like a JPEG is read as PNG, so files of other formats are reported as
  // invalid PNG images.
  if (file.size() > 2 && file[0] == 0xFF && file[1] == 0xD8) return ReadJpeg(file);
  png_image header = Header();
  const std::unique_ptr<png_image, void (*)(png_image*)> end(&header, png_image_free);
  const auto check = [&](int isGood) {
    if (!isGood) throw ContentError(std::string("invalid PNG image: ") + header.message);
  };
  check(png_image_begin_read_from_memory(&header, file.data(), file.size()));
  CheckSize(header.width, header.height);
  header.format = PNG_FORMAT_RGBA;
  Bitmap bitmap(static_cast<int>(header.width), static_cast<int>(header.height));
  check(png_image_finish_read(&header, nullptr, bitmap.pixels.data(), 0, nullptr));
  for (size_t i = 0; i < bitmap.pixels.size(); i += 4) {
    const int alpha = bitmap.pixels[i + 3];
    // Adding 127 rounds to the nearest value: 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
    for (size_t c = i; c < i + 3; ++c) bitmap.pixels[c] = static_cast<uint8_t>((bitmap.pixels[c] * alpha + 127) / 255);
  }
  return bitmap;
}

Bitmap Halved(int width, int height, const void* pixels) {
  // Each channel gets 16 bits of room, and four values plus rounding reach at most 4 * 255 + 2 =
  // 1022, so no sum spills into its neighbor. For 10, 20, 30 and 41 the result is (101 + 2) >> 2 =
  // 25.
  constexpr uint32_t even = 0x00FF00FF, rounding = 0x00020002;  // sums two of the four channels at a time
  const auto read = [](const uint8_t* from) {
    uint32_t pixel;
    std::memcpy(&pixel, from, sizeof pixel);
    return pixel;
  };
  // Odd sizes round down: of 5 columns, the last one is ignored.
  Bitmap smaller(width / 2, height / 2);
  uint8_t* to = smaller.pixels.data();
  for (int y = 0; y < smaller.height; ++y) {
    // Each step of y skips two source rows of 4 * width bytes.
    const uint8_t *above = static_cast<const uint8_t*>(pixels) + size_t{8} * width * y, *below = above + size_t{4} * width;
    for (int x = 0; x < smaller.width; ++x, above += 8, below += 8, to += 4) {
      const uint32_t a = read(above), b = read(above + 4), c = read(below), d = read(below + 4);
      const uint32_t low = (a & even) + (b & even) + (c & even) + (d & even) + rounding;
      const uint32_t high = (a >> 8 & even) + (b >> 8 & even) + (c >> 8 & even) + (d >> 8 & even) + rounding;
      // The shift moves low bits of the upper sum into the lower one's field; the mask removes
      // them.
      const uint32_t mean = (low >> 2 & even) | (high >> 2 & even) << 8;
      std::memcpy(to, &mean, sizeof mean);
    }
  }
  return smaller;
}

void WritePng(const Bitmap& bitmap, const std::string& path) {
  // Works on a copy, since the bitmap stays premultiplied.
  std::vector<uint8_t> straight = bitmap.pixels;
  for (size_t i = 0; i < straight.size(); i += 4) {
    const int alpha = straight[i + 3];
    // Fully transparent pixels are left alone, which avoids a division by zero. The limit of 255
    // matters where a color exceeds its alpha, as additive images may have. Rounding can lose a
    // step: 100 at alpha 128 gives 199, though ReadBitmap() makes 100 from 200.
    for (size_t c = i; c < i + 3 && alpha; ++c)
      straight[c] = static_cast<uint8_t>(std::min(255, (straight[c] * 255 + alpha / 2) / alpha));
  }
  png_image header = Header();
  header.width = static_cast<uint32_t>(bitmap.width);
  header.height = static_cast<uint32_t>(bitmap.height);
  header.format = PNG_FORMAT_RGBA;
  if (!png_image_write_to_file(&header, path.c_str(), 0, straight.data(), 0, nullptr)) {
    throw ContentError(path + " can't be written: " + header.message);
  }
}

// Page format: width and height as 32-bit integers, then the pixels, compressed with zstd.
Bitmap ReadPage(const std::string& path) {
  const std::string file = ReadFile(path);
  int32_t size[2] = {};
  // A file too short for a header leaves the size at 0 x 0, which fails the check below.
  if (file.size() > sizeof size) std::memcpy(size, file.data(), sizeof size);
  if (HasFittingSize(size[0], size[1])) {
    Bitmap page(size[0], size[1]);
    const size_t length = ZSTD_decompress(page.pixels.data(), page.pixels.size(), &file[sizeof size], file.size() - sizeof size);
    // zstd reports errors as very large lengths, so this one comparison catches both corrupt data
    // and a page of the wrong size.
    if (length == page.pixels.size()) return page;
  }
  throw ContentError(path + " is damaged");
}

void WritePage(const Bitmap& page, const std::string& path) {
  const int32_t size[] = {page.width, page.height};
  // Has room for the worst case of the compression; the unused rest is cut off on writing.
  std::string file(sizeof size + ZSTD_compressBound(page.pixels.size()), 0);
  std::memcpy(file.data(), size, sizeof size);
  const size_t length = ZSTD_compress(&file[sizeof size], file.size() - sizeof size, page.pixels.data(), page.pixels.size(), 3);
  WriteFile(path, std::string_view(file).substr(0, sizeof size + length));
}

std::vector<PackedImage> ReadIndex(const std::string& path) {
  std::vector<PackedImage> images;
  std::ifstream in(path);
  // Stops at the first line whose numbers can't be read, and at once if the file couldn't be
  // opened.
  for (PackedImage p; in >> p.page >> p.x >> p.y >> p.width >> p.height >> p.scale >> p.left >> p.top >> p.right;) {
    in >> p.bottom >> p.stamp >> std::ws;
    // The name comes last and extends to the end of the line, so it may contain spaces.
    std::getline(in, p.name);
    images.push_back(p);
  }
  return images;
}

void WriteIndex(const std::vector<PackedImage>& images, const std::string& path) {
  std::ostringstream out;
  for (const PackedImage& p : images) {
    // The order must match ReadIndex(). The 64-bit stamp can't be part of this list of int.
    for (const int number : {p.page, p.x, p.y, p.width, p.height, p.scale, p.left, p.top, p.right}) out << number << ' ';
    out << p.bottom << ' ' << p.stamp << ' ' << p.name << '\n';
  }
  WriteFile(path, out.str());
}

}  // namespace Engine
