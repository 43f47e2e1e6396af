/*
 * Turns shapes into world-space vertices and as few draw calls as their overlaps allow. All shapes
 * pass through Triangles(), which appends the indices to `drawn`, lets CallFor() choose the call
 * and notes the choice in `runs`; List() finally groups the indices by call. A pass must be open
 * before the first shape, and the matrix, clip and paint in force when a shape is added are the
 * ones it gets.
 */
#include "engine/draw/batch.h"

namespace Engine {

void Batch::Clear() {
  list.vertices.clear();
  list.indices.clear();
  list.calls.clear();
  list.passes.clear();
  areas.clear();
  drawn.clear();
  runs.clear();
}

void Batch::BeginPass(const Texture* target, std::optional<Color> clear, const Projection& projection) {
  // The pass starts at the next new call. CallFor() doesn't search below firstCall, so shapes
  // never join a call of an earlier pass.
  list.passes.push_back({target, clear, projection, static_cast<uint32_t>(list.calls.size()), 0, {}});
}

void Batch::Blur(std::span<const std::unique_ptr<Texture>> copies) {
  static constexpr Projection whole{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
  // Four quads of a quarter each add up to full brightness, which is why the target is first
  // cleared to black.
  Color32 quarter({0.25f, 0.25f, 0.25f, 1});
  quarter.a = 0;  // additive blending
  // A copy, because BeginPass() adds to `passes` and may move its elements.
  const DrawList::Pass here = list.passes.back();
  // The quads below span -1 to 1 and fill the target, so the caller's matrix and clip are set
  // aside until the end.
  const Matrix outer = std::exchange(matrix, {});
  const PixelRect window = std::exchange(clip, {});
  const Texture* from = nullptr;
  for (auto& copy : copies) {
    BeginPass(copy.get(), from ? std::optional(Color{0, 0, 0, 1}) : std::nullopt, whole);
    if (from) {  // averages diagonally shifted copies; a single one would break thin lines into dots
      Use(from);
      const float x = 1.0f / from->width, y = 1.0f / from->height;
      for (const Vec2 side : {Vec2(-x, -y), Vec2(x, -y), Vec2(-x, y), Vec2(x, y)}) Quad({-1, -1, 2, 2}, {side.x, side.y, 1, 1}, quarter);
    } else {
      list.passes.back().copied = here.target;
    }
    from = copy.get();
  }
  // Reopens the interrupted target without clearing it, so that later shapes go on top of what is
  // already there.
  BeginPass(here.target, {}, here.projection);
  matrix = outer;
  clip = window;
}

void Batch::Area::Add(const Area& other) {
  low = {std::min(low.x, other.low.x), std::min(low.y, other.low.y)};
  high = {std::max(high.x, other.high.x), std::max(high.y, other.high.y)};
}
bool Batch::Area::Overlaps(const Area& other) const {
  // Strict comparisons: shapes that merely share an edge, like adjacent rows, don't overlap and
  // can still be merged.
  return low.x < other.high.x && other.low.x < high.x && low.y < other.high.y && other.low.y < high.y;
}

// Returns the index of the draw call for a shape: an earlier one with the same state, if nothing drawn since overlaps the shape. A list
// whose rows have a background, an icon and a caption thus takes three calls in total, not three per row.
uint32_t Batch::CallFor(const Area& area) {
  // Use() resets the clip in `paint`, so it is filled in here, before the comparison with earlier
  // calls.
  paint.clip = clip;
  auto& pass = list.passes.back();
  const auto& p = pass.projection;
  // Otherwise bounds in world x and y don't tell what overlaps on the screen, and only the latest
  // call may be extended.
  const bool isFlat = p[8] == 0 && p[9] == 0 && p[11] == 0;  // the screen position doesn't depend on z
  const auto end = static_cast<uint32_t>(list.calls.size());
  // Walks back over at most 16 calls. The paint is compared before the overlap, since a shape may
  // cover others of its own call: its indices come after theirs.
  for (uint32_t call = end, tries = isFlat ? 16 : 1; tries && call > pass.firstCall; --tries) {
    --call;
    if (list.calls[call].paint == paint) {
      areas[call].Add(area);
      return call;
    }
    if (areas[call].Overlaps(area)) break;
  }
  list.calls.push_back({paint, 0, 0});
  areas.push_back(area);
  ++pass.callCount;
  return end;
}

// A counting sort that keeps the drawing order within a call. The first loop turns the counts into
// start positions and zeroes them, the second counts up again while copying. With runs of 6
// indices for calls 0, 1 and 0, the calls start at 0 and 12, and the last run lands at 6.
const DrawList& Batch::List() {
  uint32_t place = 0;
  for (auto& call : list.calls) {
    call.firstIndex = place;
    place += std::exchange(call.indexCount, 0);
  }
  list.indices.resize(place);
  const uint32_t* next = drawn.data();
  for (const auto& [index, count] : runs) {
    auto& call = list.calls[index];
    std::copy_n(next, count, &list.indices[call.firstIndex + call.indexCount]);
    call.indexCount += count;
    next += count;
  }
  return list;
}

void Batch::Quad(const Vertex (&corners)[4]) {
  static constexpr uint16_t around[] = {0, 1, 2, 0, 2, 3};
  Triangles(corners, around);
}

void Batch::Quad(const Rect& place, const Rect& uv, Color32 color) {
  const float right = place.x + place.width, top = place.y + place.height;
  const float uvRight = uv.x + uv.width, uvBottom = uv.y + uv.height;
  // Local y points up but `uv` y points down, so the lower corners take uvBottom.
  Quad({{{place.x, place.y}, {uv.x, uvBottom}, color},
        {{place.x, top}, {uv.x, uv.y}, color},
        {{right, top}, {uvRight, uv.y}, color},
        {{right, place.y}, {uvRight, uvBottom}, color}});
}

void Batch::SoftenEdge(const Rect& place, const Rect& uv, Color32 color) {
  if (matrix.x.y == 0) return;
  static constexpr Vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  // Two triangles per side, between inner corners 0 to 3 and their outer partners 4 to 7. The left
  // side, for example, is 0, 1, 5 and 0, 5, 4.
  static constexpr uint16_t strips[] = {0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7};
  const float pixel = 1 / pixelsPerUnit;
  Vertex rim[8];  // the edge, and a transparent one a pixel further out
  for (int i = 0; i < 4; ++i) {
    const auto [x, y] = corners[i];
    const Vec3 at(place.x + x * place.width, place.y + y * place.height);
    const Vec2 part(uv.x + x * uv.width, uv.y + (1 - y) * uv.height);
    rim[i] = {at, part, color};
    // 2 * x - 1 turns 0 and 1 into -1 and 1, which moves each corner away from the center.
    rim[i + 4] = {at + Vec3((2 * x - 1) * pixel, (2 * y - 1) * pixel), part, Color32({0, 0, 0, 0})};
  }
  Triangles(rim, strips);
}

void Batch::Triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
  const auto first = static_cast<uint32_t>(list.vertices.size());
  Area area;
  for (const Vertex& vertex : vertices) {
    const Vec3 place = matrix.Point(vertex.position);
    list.vertices.push_back({place, vertex.uv, vertex.color});
    area.Add({place.XY(), place.XY()});
  }
  // The given indices count from the shape's own first vertex, so they are shifted to its place in
  // the shared list.
  for (const uint16_t index : indices) drawn.push_back(first + index);
  const uint32_t call = CallFor(area), count = static_cast<uint32_t>(indices.size());
  list.calls[call].indexCount += count;
  if (runs.empty() || runs.back().call != call) runs.push_back({call, 0});
  runs.back().count += count;
}

}  // namespace Engine
