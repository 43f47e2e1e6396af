#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Engine {

// Image in memory: 8-bit RGBA with premultiplied alpha, top row first.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  Bitmap() = default;
  Bitmap(int width, int height) : width(width), height(height), pixels(size_t{4} * width * height) {}
  const uint8_t* At(int x, int y) const { return &pixels[4 * (size_t(y) * width + x)]; }
  uint8_t* At(int x, int y) { return &pixels[4 * (size_t(y) * width + x)]; }
};

Bitmap Halved(int width, int height, const void* pixels);  // half as wide and high; averages 2 x 2 pixels

// Position of an image on its atlas page, in pixels. Each folder of images has an index file with one line per image.
struct PackedImage {
  std::string name;  // file name without extension
  int page = 0, x = 0, y = 0, width = 0, height = 0;
  int scale = 1;                                 // pixels per unit
  int left = 0, top = 0, right = 0, bottom = 0;  // nine-slice borders, in units
  int64_t stamp = 0;                             // version of the source file and the packer; if it changes, the image is packed again
};
std::vector<PackedImage> ReadIndex(const std::string& path);  // empty if the file doesn't exist
void WriteIndex(const std::vector<PackedImage>& images, const std::string& path);

// Both throw ContentError. They convert between the straight alpha of image files and premultiplied alpha.
Bitmap ReadBitmap(std::span<const uint8_t> file);  // PNG or JPEG
void WritePng(const Bitmap& bitmap, const std::string& path);

// Atlas page in a format that is fast to decompress. ReadPage throws ContentError if the file is damaged.
Bitmap ReadPage(const std::string& path);
void WritePage(const Bitmap& bitmap, const std::string& path);

}  // namespace Engine
