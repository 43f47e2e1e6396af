#include "engine/draw/batch.h"

namespace Engine {

void Batch::Clear() {
  list.vertices.clear();
  list.indices.clear();
  list.calls.clear();
  list.passes.clear();
}

void Batch::BeginPass(const Texture* target, std::optional<Color> clear, const Projection& projection) {
  list.passes.push_back({target, clear, projection, static_cast<uint32_t>(list.calls.size()), 0, {}});
}

void Batch::Blur(std::span<const std::unique_ptr<Texture>> copies) {
  static constexpr Projection whole{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
  Color32 quarter({0.25f, 0.25f, 0.25f, 1});
  quarter.a = 0;  // it is added
  const DrawList::Pass here = list.passes.back();
  const Matrix outer = std::exchange(matrix, {});
  const PixelRect window = std::exchange(clip, {});
  const Texture* from = nullptr;
  for (auto& copy : copies) {
    BeginPass(copy.get(), from ? std::optional(Color{0, 0, 0, 1}) : std::nullopt, whole);
    if (from) {  // each pixel takes from all sides, or thin lines would break into beads
      Use(from);
      const float x = 1.0f / from->width, y = 1.0f / from->height;
      for (const Vec2 side : {Vec2(-x, -y), Vec2(x, -y), Vec2(-x, y), Vec2(x, y)}) Quad({-1, -1, 2, 2}, {side.x, side.y, 1, 1}, quarter);
    } else {
      list.passes.back().copied = here.target;
    }
    from = copy.get();
  }
  BeginPass(here.target, {}, here.projection);
  matrix = outer;
  clip = window;
}

Vertex* Batch::Extend(size_t vertices, std::span<const uint16_t> indices) {
  paint.clip = clip;
  auto& pass = list.passes.back();
  if (pass.callCount == 0 || list.calls.back().paint != paint) {
    list.calls.push_back({paint, static_cast<uint32_t>(list.indices.size()), 0});
    ++pass.callCount;
  }
  list.calls.back().indexCount += static_cast<uint32_t>(indices.size());
  const size_t first = list.vertices.size();
  for (const uint16_t index : indices) list.indices.push_back(static_cast<uint32_t>(first + index));
  list.vertices.resize(first + vertices);
  return &list.vertices[first];
}

void Batch::Quad(const Vertex (&corners)[4]) {
  static constexpr uint16_t around[] = {0, 1, 2, 0, 2, 3};
  Triangles(corners, around);
}

void Batch::Quad(const Rect& place, const Rect& uv, Color32 color) {
  const float right = place.x + place.width, top = place.y + place.height;
  const float uvRight = uv.x + uv.width, uvBottom = uv.y + uv.height;
  Quad({{{place.x, place.y}, {uv.x, uvBottom}, color},
        {{place.x, top}, {uv.x, uv.y}, color},
        {{right, top}, {uvRight, uv.y}, color},
        {{right, place.y}, {uvRight, uvBottom}, color}});
}

void Batch::Triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
  Vertex* next = Extend(vertices.size(), indices);
  for (const Vertex& vertex : vertices) *next++ = {matrix.Point(vertex.position), vertex.uv, vertex.color};
}

}  // namespace Engine
