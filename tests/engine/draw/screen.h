#pragma once
#include <gtest/gtest.h>

#include "engine/draw/graphics.h"

// Offscreen renderer for one test. All tests share one device, since opening it takes long.
class ScreenTest : public testing::Test {
 protected:
  ScreenTest(int width, int height) {
    if (!device) device = Engine::OpenOffscreen(width, height);
    std::swap(device, Engine::graphics);
    Engine::graphics->Resize(width, height);
  }
  ~ScreenTest() override { std::swap(device, Engine::graphics); }

  // Returns one line per row, from the top, with a letter per pixel for the channels above 50 %: r is red, p (pink) red and blue.
  static std::string Letters(const Engine::Bitmap& image) {
    std::string text;
    for (int y = 0; y < image.height; ++y, text += '\n') {
      for (int x = 0; x < image.width; ++x) {
        const uint8_t* pixel = image.At(x, y);
        text += ".rgybpcw"[(pixel[0] > 127) + 2 * (pixel[1] > 127) + 4 * (pixel[2] > 127)];
      }
    }
    return text;
  }

 private:
  static inline auto& device = *new std::unique_ptr<Engine::Graphics>;
};
