#pragma once
#include <array>

#include "housing/info.h"

// Isometric projection of a room's cells. The origin is the room's back corner, at floor level; for the ceiling, at ceiling level.
namespace Velnor::Vuvo2 {

inline constexpr float CellWidth = 0.46f, CellHeight = 0.19f, RowHeight = 0.45f;

// Front corner of a cell. x increases to the lower left, z to the lower right.
inline Engine::Vec2 FloorCell(int x, int z) {
  return {CellWidth * static_cast<float>(z - x), -CellHeight * static_cast<float>(x + z)};
}
// Lower outer corner of a wall cell. `along` counts cells from the back corner, starting at 1.
inline Engine::Vec2 WallCell(int along, int row, bool isRight) {
  const float side = CellWidth * static_cast<float>(along);
  return {isRight ? side : -side, RowHeight * static_cast<float>(row) - CellHeight * static_cast<float>(along)};
}

// Corners of an area of floor cells: front, right, back, left.
inline std::array<Engine::Vec2, 4> Diamond(Engine::Vec2 front, Size size) {
  const Engine::Vec2 x = FloorCell(size.X, 0), z = FloorCell(0, size.Z);
  return {front, front - x, front - x - z, front - z};
}
// Corners of an area of wall cells: lower outer, upper outer, upper inner, lower inner.
inline std::array<Engine::Vec2, 4> Parallelogram(Engine::Vec2 corner, int width, int height, bool isRight) {
  const Engine::Vec2 up{0, RowHeight * static_cast<float>(height)}, inwards = WallCell(-width, 0, isRight);
  return {corner, corner + up, corner + up + inwards, corner + inwards};
}

// Cell at a point: column and row, starting at 1. Outside the surface they are smaller, or larger than its size.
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

// Surface on which an item is placed.
inline DetectorCategory SurfaceOf(SubCategory category, Direction direction) {
  using enum DetectorCategory;
  if (category == SubCategory::Wall) return DirectionExtensions::IsRight(direction) ? WallLeft : WallRight;
  return category == SubCategory::Ceiling ? Ceiling : category == SubCategory::Outdoors ? Outdoor : Floor;
}
inline bool IsWall(DetectorCategory surface) { return surface == DetectorCategory::WallLeft || surface == DetectorCategory::WallRight; }
// First and last cell that an item covers.
inline std::vector<CellAddress> CornersOf(const OrnamentArgument& interior) {
  const auto& [cell, direction] = interior.Coordinate;
  const Size size = interior.Size.Turned(direction);
  return {cell, {cell.x + size.X - 1, cell.y, cell.z + size.Z - 1}};
}
// Position of an item relative to the back corner.
inline Engine::Vec2 PositionOf(const OrnamentArgument& interior) {
  const auto& [cell, direction] = interior.Coordinate;
  if (interior.ArrangementCategory() == SubCategory::Wall)
    return WallCell((cell.x ? cell.x : cell.z) + interior.Size.X - 1, cell.y, !DirectionExtensions::IsRight(direction));
  const CellAddress front = CornersOf(interior)[1];
  return FloorCell(front.x, front.z);
}

}  // namespace Velnor::Vuvo2
