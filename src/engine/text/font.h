#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/named_enum.h"

namespace Engine {

NAMED_ENUM(Weight, Regular, Bold)

// Glyph for one or more characters. Lengths are relative to the font size.
struct Shape {
  uint32_t glyph;
  int character;  // index of the first character that it represents
  float advance;
  Vec2 offset;
};

// Appends the glyphs of the characters from `first` up to, but not including, `end`.
void ShapeText(std::u32string_view text, size_t first, size_t end, Weight weight, std::vector<Shape>& shapes);

// Image of a glyph: one byte per pixel, top row first.
struct GlyphBitmap {
  int width = 0, height = 0;
  int left = 0, top = 0;  // upper left corner, relative to the pen; positive: right and up
  std::vector<uint8_t> pixels;
};

// Renders a glyph with a font size of `size` pixels, widened by `outline` pixels on all sides.
GlyphBitmap DrawGlyph(uint32_t glyph, Weight weight, int size, float outline = 0);

}  // namespace Engine
