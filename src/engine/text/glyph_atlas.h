#pragma once
#include "engine/draw/graphics.h"
#include "engine/text/font.h"

namespace Engine {

// A shape at one size in pixels, ready to be drawn as long as the atlas has room for it.
struct AtlasGlyph {
  uint32_t index;
  Weight weight;
  int size;
  float outline;

  const Texture* texture = nullptr;  // none: it is not in the atlas
  Rect place = {};                   // in pixels, from the pen
  Rect uv = {};
  double lastUse = 0;
};

// The one of its kind. It keeps its address.
AtlasGlyph& FindGlyph(uint32_t index, Weight weight, int size, float outline);

// Puts it into the atlas, unless it is there. False when this frame has drawn enough new ones: it is for the next.
bool UseGlyph(AtlasGlyph& glyph);

}  // namespace Engine
