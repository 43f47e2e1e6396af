#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/named_enum.h"

namespace Engine {

NAMED_ENUM(Weight, Regular, Bold)

// What stands for one or more characters. Lengths are parts of the font size.
struct Shape {
  uint32_t glyph;
  int character;  // the first that it stands for
  float advance;
  Vec2 offset;
};

// Appends the shapes of the characters from `first` to `end`, in order.
void ShapeText(std::u32string_view text, size_t first, size_t end, Weight weight, std::vector<Shape>& shapes);

// The pixels of one shape, a byte each, the top row first.
struct GlyphPicture {
  int width = 0, height = 0;
  int left = 0, top = 0;  // of its upper left corner, from the pen: right and up
  std::vector<uint8_t> pixels;
};

// At `size` pixels, fattened by `outline` pixels all round.
GlyphPicture DrawGlyph(uint32_t glyph, Weight weight, int size, float outline = 0);

}  // namespace Engine
