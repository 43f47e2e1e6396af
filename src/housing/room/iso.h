#pragma once
#include <array>

#include "housing/info.h"

// Where the cells of a room are seen. All is measured from the back corner: of the floor, of the ceiling, and of the walls' foot.
namespace Velnor::Vuvo2 {

inline constexpr float CellWidth = 0.46f, CellHeight = 0.19f, RowHeight = 0.45f;

// The front corner of a cell. Further ones lie to the lower left in x, to the lower right in z.
inline Engine::Vec2 FloorCell(int x, int z) {
  return {CellWidth * static_cast<float>(z - x), -CellHeight * static_cast<float>(x + z)};
}
// The lower outer corner of a wall's cell, the so many'th from the back.
inline Engine::Vec2 WallCell(int along, int row, bool isRight) {
  const float side = CellWidth * static_cast<float>(along);
  return {isRight ? side : -side, RowHeight * static_cast<float>(row) - CellHeight * static_cast<float>(along)};
}

// The outline of so many cells from their front corner: that one, then right, back and left.
inline std::array<Engine::Vec2, 4> Diamond(Engine::Vec2 front, Size size) {
  const Engine::Vec2 x = FloorCell(size.X, 0), z = FloorCell(0, size.Z);
  return {front, front - x, front - x - z, front - z};
}
// The same on a wall, from their lower outer corner: upwards, then inwards.
inline std::array<Engine::Vec2, 4> Parallelogram(Engine::Vec2 corner, int width, int height, bool isRight) {
  const Engine::Vec2 up{0, RowHeight * static_cast<float>(height)}, inwards = WallCell(-width, 0, isRight);
  return {corner, corner + up, corner + up + inwards, corner + inwards};
}

// What somebody points at: column and row, from 1 on when it lies on the surface.
struct GridPlace {
  int column = 0, row = 0;
};
inline GridPlace FloorPlace(Engine::Vec2 point) {
  const float side = point.x / CellWidth, down = -point.y / CellHeight;
  return {Engine::FloorToInt((down - side) / 2) + 1, Engine::FloorToInt((down + side) / 2) + 1};
}
inline GridPlace WallPlace(Engine::Vec2 point) {
  const float along = std::abs(point.x) / CellWidth;
  return {Engine::FloorToInt(along) + 1, Engine::FloorToInt((point.y + CellHeight * along) / RowHeight)};
}

// The surface that something belongs to, its place there, and the first and the last of the cells that it covers.
inline DetectorCategory SurfaceOf(SubCategory category, Direction direction) {
  using enum DetectorCategory;
  if (category == SubCategory::Wall) return DirectionExtensions::IsRight(direction) ? WallLeft : WallRight;
  return category == SubCategory::Ceiling ? Ceiling : category == SubCategory::Outdoors ? Outdoor : Floor;
}
inline bool IsWall(DetectorCategory surface) { return surface == DetectorCategory::WallLeft || surface == DetectorCategory::WallRight; }
inline std::vector<CellAddress> CornersOf(const OrnamentArgument& interior) {
  const auto& [cell, direction] = interior.Coordinate;
  const Size size = interior.Size.Turned(direction);
  return {cell, {cell.x + size.X - 1, cell.y, cell.z + size.Z - 1}};
}
inline Engine::Vec2 PositionOf(const OrnamentArgument& interior) {
  const auto& [cell, direction] = interior.Coordinate;
  if (interior.ArrangementCategory() == SubCategory::Wall)
    return WallCell((cell.x ? cell.x : cell.z) + interior.Size.X - 1, cell.y, !DirectionExtensions::IsRight(direction));
  const CellAddress front = CornersOf(interior)[1];
  return FloorCell(front.x, front.z);
}

}  // namespace Velnor::Vuvo2
