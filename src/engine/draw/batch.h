#pragma once
#include <cmath>
#include <span>

#include "engine/draw/graphics.h"

namespace Engine {

// Collects what a frame draws. What shares a paint goes out in one call, unless something that came between covers it.
class Batch {
 public:
  void Clear();  // keeps the memory
  void BeginPass(const Texture* target, std::optional<Color> clear, const Projection& projection);

  // What holds for the shapes that follow.
  Matrix matrix;  // from their space to the world
  Color tint;
  PixelRect clip;
  float pixelsPerUnit = 1;  // how large a unit of their space is on the screen

  void Use(const Texture* texture, const Material* material = nullptr, const Properties* overrides = nullptr) {
    paint = {texture, material, overrides, {}};
  }
  Color32 Tint(const Color& color) const { return Color32(color * tint); }
  // A rectangle of the texture, measured from its upper left corner in parts of its size.
  void Quad(const Rect& place, const Rect& uv, Color32 color);
  void Quad(const Vertex (&corners)[4]);  // around it
  void SoftenEdge(const Rect& place, const Rect& uv, Color32 color);  // of what was drawn there, if it is turned: else it has stairs
  void Triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices);

  // The first gets what has been drawn so far, each next one what the one before it shows, softened.
  void Blur(std::span<const std::unique_ptr<Texture>> copies);

  const DrawList& List();

 private:
  struct Area {  // an upright rectangle of the world
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    void Add(const Area& other);
    bool Covers(const Area& other) const;
  };
  struct Run {  // of indices that came one after another
    uint32_t call, count;
  };
  uint32_t CallFor(const Area& area);

  DrawList list;
  Paint paint;
  std::vector<Area> areas;      // of each call
  std::vector<uint32_t> drawn;  // all indices as they came
  std::vector<Run> runs;
};

}  // namespace Engine
