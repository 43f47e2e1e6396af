#pragma once
#include <cmath>
#include <span>

#include "engine/draw/graphics.h"

namespace Engine {

// Builds the DrawList of a frame. Shapes with the same texture, material and clip share a draw call, unless a shape drawn in
// between overlaps them.
class Batch {
 public:
  void Clear();  // keeps the allocated memory for the next frame
  void BeginPass(const Texture* target, std::optional<Color> clear, const Projection& projection);

  // State that applies to the shapes added next.
  Matrix matrix;  // from local space to the world
  Color tint;
  PixelRect clip;
  float pixelsPerUnit = 1;  // screen pixels per local unit

  void Use(const Texture* texture, const Material* material = nullptr, const Properties* overrides = nullptr) {
    paint = {texture, material, overrides, {}};
  }
  Color32 Tint(const Color& color) const { return Color32(color * tint); }
  // `uv`: region of the texture, from its upper left corner, 0 to 1.
  void Quad(const Rect& place, const Rect& uv, Color32 color);
  void Quad(const Vertex (&corners)[4]);  // in order around the shape
  void SoftenEdge(const Rect& place, const Rect& uv, Color32 color);  // antialiases a rotated image; call it after its Quad()
  void Triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices);

  // Copies what has been drawn so far into the first texture, and a softened version of each texture into the next.
  void Blur(std::span<const std::unique_ptr<Texture>> copies);

  const DrawList& List();

 private:
  struct Area {  // axis-aligned bounds, in the world
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    void Add(const Area& other);
    bool Overlaps(const Area& other) const;
  };
  struct Run {  // consecutive indices that belong to the same call
    uint32_t call, count;
  };
  uint32_t CallFor(const Area& area);

  DrawList list;
  Paint paint;
  std::vector<Area> areas;      // bounds of each call
  std::vector<uint32_t> drawn;  // all indices in the order of drawing; List() groups them by call
  std::vector<Run> runs;
};

}  // namespace Engine
