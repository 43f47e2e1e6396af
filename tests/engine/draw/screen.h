#pragma once
#include <gtest/gtest.h>

#include "engine/draw/graphics.h"

// A screen without a display, for as long as a test runs. All tests share one device, since opening it takes long.
class ScreenTest : public testing::Test {
 protected:
  ScreenTest(int width, int height) {
    if (!device) device = Engine::OpenOffscreen(width, height);
    std::swap(device, Engine::graphics);
    Engine::graphics->Resize(width, height);
  }
  ~ScreenTest() override { std::swap(device, Engine::graphics); }

 private:
  static inline auto& device = *new std::unique_ptr<Engine::Graphics>;
};
