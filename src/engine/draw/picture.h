#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Engine {

// Pixels in memory: red, green, blue and alpha a byte each, the top row first, alpha multiplied in.
struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  Picture() = default;
  Picture(int width, int height) : width(width), height(height), pixels(size_t{4} * width * height) {}
  const uint8_t* At(int x, int y) const { return &pixels[4 * (size_t(y) * width + x)]; }
  uint8_t* At(int x, int y) { return &pixels[4 * (size_t(y) * width + x)]; }
};

Picture Halved(int width, int height, const void* pixels);  // each pixel is the mean of four

// Where a packed picture lies on its page, in pixels. Each folder of pictures has one index, a line for each picture.
struct PackedPicture {
  std::string name;  // without folder and ending
  int page = 0, x = 0, y = 0, width = 0, height = 0;
  int scale = 1;                                 // pixels in one unit
  int left = 0, top = 0, right = 0, bottom = 0;  // borders that keep their size when it is stretched, in units
  int64_t stamp = 0;                             // of the file that it was made from
};
std::vector<PackedPicture> ReadIndex(const std::string& path);  // none without the file
void WriteIndex(const std::vector<PackedPicture>& pictures, const std::string& path);

// Both raise a ContentError. Files hold colours without alpha multiplied in: these functions convert.
Picture ReadPicture(std::span<const uint8_t> file);  // PNG or JPEG
void WritePng(const Picture& picture, const std::string& path);

// A page of packed pictures: quick to read. Raises a ContentError too.
Picture ReadPage(const std::string& path);
void WritePage(const Picture& picture, const std::string& path);

}  // namespace Engine
