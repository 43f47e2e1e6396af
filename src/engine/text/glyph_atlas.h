#pragma once
#include "engine/draw/graphics.h"
#include "engine/text/font.h"

namespace Engine {

// Glyph at one size in pixels, with its position in the atlas.
struct AtlasGlyph {
  uint32_t index;
  Weight weight;
  int size;
  float outline;

  const Texture* texture = nullptr;  // null: not in the atlas
  Rect place = {};                   // in pixels, relative to the pen
  Rect uv = {};
  double lastUse = 0;
};

// Returns the only instance for these values. Its address never changes.
AtlasGlyph& FindGlyph(uint32_t index, Weight weight, int size, float outline);

// Adds the glyph to the atlas, unless it is there. Returns false if this frame's time for new glyphs is used up; try again in the next.
bool UseGlyph(AtlasGlyph& glyph);

}  // namespace Engine
