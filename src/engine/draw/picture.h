#pragma once
#include <cstdint>
#include <filesystem>
#include <span>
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

// Both raise a ContentError. PNG files hold colours without alpha multiplied in: these functions convert.
Picture ReadPng(std::span<const uint8_t> file);
void WritePng(const Picture& picture, const std::filesystem::path& path);

}  // namespace Engine
