/*
 * Describes rooms, furniture and walls as boxes of whole cells and tests them against each other.
 * A box includes its min and excludes its max, so neighbours that merely touch don't overlap.
 * Obstacles keeps the ground boxes and answers for single cells whether they are blocked.
 */
#include "development/house_boxes.h"

#include "housing/model/housing.h"

namespace Velnor::Vuvo2 {

static constexpr int WallHeight = VuvoHousingLayout::WallHeight, OutdoorSize = VuvoHousingLayout::OutdoorSize;

// The comparisons are strict: 0 to 2 and 2 to 4 share an edge but don't overlap.
static bool OverlapsHorizontally(const Box& one, const Box& other) {
  return one.min.x < other.max.x && other.min.x < one.max.x && one.min.z < other.max.z && other.min.z < one.max.z;
}
bool Box::Intersect(const Box& other) const { return OverlapsHorizontally(*this, other) && min.y < other.max.y && other.min.y < max.y; }
// True if this box rests directly on the other, its bottom level with the other's top.
bool Box::PutAny(const Box& other) const { return OverlapsHorizontally(*this, other) && min.y == other.max.y; }

Box CreateRoomBox(int width, int length) { return {{}, {width, WallHeight, length}}; }

Box CreateBox(const InteriorUnit& unit, const Box& room) {
  if (IsExterior(unit.ArrangementCategory())) return {{-1, -1, -1}, {}};  // outside of the room, so that it intersects no furniture
  // Coordinates count from 1 and boxes from 0. Both 0 and 1 become 0.
  const auto start = [](int cell) { return std::max(0, cell - 1); };
  const auto [cell, direction] = unit.Coordinate;
  const Size size = unit.Size.Turned(direction);
  // Ceiling units hang down from the top of the room, whatever their y coordinate.
  const int bottom = unit.ArrangementCategory() == SubCategory::Ceiling ? room.max.y - unit.Height : start(cell.y);
  const CellAddress min{start(cell.x), bottom, start(cell.z)};
  // A unit at x 3 that is 2 cells wide reaches from 2 to 4.
  return {min, {min.x + size.X, min.y + unit.Height, min.z + size.Z}};
}

// Each wall is one cell thick and lies just outside the room. Furniture flush with a side fits,
// while one cell further intersects the wall.
std::vector<Box> CreateOuterWalls(int width, int length) {
  const int w = width, h = WallHeight, l = length;
  return {{{-1, -1, -1}, {w + 1, 0, l + 1}}, {{-1, h, -1}, {w + 1, h + 1, l + 1}},   // floor and ceiling
          {{-1, -1, -1}, {0, h + 1, l + 1}}, {{w, -1, -1}, {w + 1, h + 1, l + 1}},   // both ends of x
          {{-1, -1, -1}, {w + 1, h + 1, 0}}, {{-1, -1, l}, {w + 1, h + 1, l + 1}}};  // both ends of z
}

std::vector<Box> CreateOutdoorOuterWalls(int width, int length) {
  std::vector<Box> walls = CreateOuterWalls(width + OutdoorSize, length + OutdoorSize);
  // Outdoors the house itself is an obstacle too, and is the first box in the list.
  walls.insert(walls.begin(), CreateRoomBox(width, length));
  return walls;
}

Obstacles::Obstacles(int width, int height, std::vector<Box> boxes) : width(width), height(height), obstacles(std::move(boxes)) {
  // Filters the member, since the parameter has already been moved from.
  std::erase_if(obstacles, [](auto& box) { return !box.IsGround(); });
}

bool Obstacles::HasObstacle(int x, int z) const {
  // A person takes up one cell on the floor and is one cell high. Cells outside the area count as
  // blocked: with a width of 4, x may be 0 to 3.
  const Box person{{x, 0, z}, {x + 1, 1, z + 1}};
  return x < 0 || z < 0 || x >= width || z >= height ||
         std::ranges::any_of(obstacles, [&](auto& box) { return box.Intersect(person); });
}

}  // namespace Velnor::Vuvo2
