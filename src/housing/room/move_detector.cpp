/*
 * Shows the cells of one surface as a grid and lets the player drag an item over them. A pointer
 * position is turned into a cell, shifted by the grip, kept within the grid's size and turned into
 * a room address; dragging moves the item and tells subscribers only when its cell or direction
 * changes. Initialize has to come first, as it lists the cells, then SetDefaultPosition, which
 * supplies the item that MoveTo moves. Drawing colors the cells under the item by `canPlace`.
 */
#include "housing/room/move_detector.h"

#include "housing/room/display_sort_order.h"
#include "housing/room/iso.h"

namespace Velnor::Vuvo2 {

using Layout = VuvoHousingLayout;

void MoveDetector::Initialize(SubCategory surface, int roomSize) {
  category = surface;
  const bool isWall = category == SubCategory::Wall, isOutside = category == SubCategory::Outdoors;
  width = height = roomSize + (isOutside ? Layout::OutdoorSize : 0);
  if (isWall) height = Layout::WallHeight;
  // The room itself is left out of the outdoor grid: for a room size of 8, IsOn refuses cell 8, 8
  // and accepts 9, 1.
  if (isOutside) inside = roomSize;
  sortingOrder = category == SubCategory::Ceiling ? VuvoDisplaySortOrder::CeilingGrid : VuvoDisplaySortOrder::Grid;
  const std::string kind = isWall ? "Vuvo/wall_" : "Vuvo/floor_";
  free = Sprite::Find(kind + "white");
  covered = Sprite::Find(kind + "green");
  refused = Sprite::Find(kind + "red");
  object->SetSize({50, 50});  // larger than any room; IsHit() limits it to the cells
  for (const bool isRight : {false, true})
    for (int row = 1; row <= height; ++row)
      for (int column = 1; column <= width; ++column)
        if (const Place place{isRight, column, row}; (isWall || !isRight) && IsOn(place)) {
          places.push_back(place);
          const std::string name = (isWall ? isRight ? "right_" : "left_" : "cell_") + std::to_string(column) + "_" + std::to_string(row);
          const auto outline = isWall ? Parallelogram(WallCell(column, row, isRight), 1, 1, isRight) : Diamond(FloorCell(column, row), {});
          Object& cell = Object::Create(name, object.Get());
          cell.layer = object->layer;
          cell.transform.position = (outline[0] + outline[2]) * 0.5f;
        }
}

// ---------------------------------------------------------------- cells

MoveDetector::Place MoveDetector::PlaceAt(Vec2 point) const {
  const bool isWall = category == SubCategory::Wall;
  // The floor point 0, -0.5 is about 2.6 cell heights down, which gives column 2, row 2. Points
  // outside give cells outside, which Follow clamps.
  const GridPlace at = isWall ? WallPlace(point) : FloorPlace(point);
  return {isWall && point.x >= 0, at.column, at.row};
}
MoveDetector::Place MoveDetector::PlaceOf(const MoveToResult& moveTo) const {
  const CellAddress& at = moveTo.Cell;
  if (category != SubCategory::Wall) return {false, at.x, at.z};
  // A wall cell has its column in x or in z and 0 in the other, as AddressOf writes it. The side
  // comes from the direction alone, so cell and direction have to change together.
  return {!DirectionExtensions::IsRight(moveTo.Direction), at.x ? at.x : at.z, at.y};
}
CellAddress MoveDetector::AddressOf(const Place& place) const {
  const auto& [isRight, column, row] = place;
  if (category == SubCategory::Wall) return isRight ? CellAddress{0, row, column} : CellAddress{column, row, 0};
  return {column, category == SubCategory::Ceiling ? Layout::WallHeight : 0, row};
}
bool MoveDetector::IsOn(const Place& place) const {
  const auto& [_, column, row] = place;
  return column >= 1 && column <= width && row >= 1 && row <= height && (column > inside || row > inside);
}
MoveDetector::Area MoveDetector::Covered(const MoveToResult& moveTo) const {
  if (!view) return {};
  const OrnamentArgument& interior = view->GetOrnamentArgument();
  const Size size = interior.Size.Turned(moveTo.Direction);
  const bool isWall = category == SubCategory::Wall;
  return {PlaceOf(moveTo), isWall ? interior.Size.X : size.X, isWall ? interior.Height : size.Z};
}
bool MoveDetector::Area::Has(const Place& place) const {
  return place.isRight == first.isRight && place.column >= first.column && place.column < first.column + columns &&
         place.row >= first.row && place.row < first.row + rows;
}

// ---------------------------------------------------------------- moving

void MoveDetector::SetDefaultPosition(const MoveToResult& moveTo, Ref<IInteriorView> moved) {
  view = moved;
  // Drawn above rugs, which would hide the cells, but below an item that is flat itself.
  const bool isFlat = VuvoDisplaySortOrder::SortingOrder(view->GetOrnamentArgument().Category) == VuvoDisplaySortOrder::Flat;
  if (category != SubCategory::Ceiling) sortingOrder = isFlat ? VuvoDisplaySortOrder::Grid : VuvoDisplaySortOrder::Flat;
  MoveTo(moveTo);
}

void MoveDetector::MoveTo(const MoveToResult& moveTo) {
  position = moveTo;
  view->Move(position);
  OnMoveTo.Send(position);
}

// A second touch starts moving the camera, so the item returns to where it was before the first touch.
void MoveDetector::OnPointerDown(const Pointer& pointer) {
  const auto& touches = Input::Pointers();
  // The list doesn't hold the new pointer yet, so it is empty for a first touch. A second touch
  // turns isHeld false, which makes Follow return early.
  isHeld = touches.empty();
  if (isHeld) {
    before = position;
    Follow(pointer, true);
  } else if (touches[0].target == object && !touches[0].isDragging) {
    MoveTo(before);
  }
}

// The item jumps to the touched cell. If the touch began on the item, it keeps its offset from the pointer. It always stays on its surface.
void MoveDetector::Follow(const Pointer& pointer, bool isPress) {
  const auto point = ToLocal(*object, pointer.position);
  if (!view || !point || !isHeld) return;
  Place to = PlaceAt(*point);
  if (isPress) {
    // Pressing column 4 of an item that starts at column 3 gives a grip of 1, so dragging to
    // column 7 puts its start at column 6. A press beside the item gives 0.
    const Area now = Covered(position);
    gripColumn = now.Has(to) ? to.column - now.first.column : 0;
    gripRow = now.Has(to) ? to.row - now.first.row : 0;
  }
  MoveToResult next = position;
  if (category == SubCategory::Wall) next.Direction = to.isRight ? Direction::LeftDown : Direction::RightDown;
  const auto [_, columns, rows] = Covered(next);
  // With a width of 10, an item of 3 columns can start at 1 to 8. The inner max is for items wider
  // than the surface: std::clamp needs an upper limit that isn't below the lower one.
  to.column = std::clamp(to.column - gripColumn, 1, std::max(1, width - columns + 1));
  to.row = std::clamp(to.row - gripRow, 1, std::max(1, height - rows + 1));
  next.Cell = AddressOf(to);
  if (next.Cell != position.Cell || next.Direction != position.Direction) MoveTo(next);
}

void MoveDetector::Draw(Batch& batch, const Rect&) {
  const bool isWall = category == SubCategory::Wall;
  const Area under = Covered(position);
  for (const Place& place : places) {
    const Sprite* image = (!under.Has(place) ? free : canPlace ? covered : refused).get();
    if (!image) continue;
    const Vec2 corner = isWall ? WallCell(place.column, place.row, place.isRight) : FloorCell(place.column, place.row);
    // From the corner to the middle of the cell. On a wall that is half a CellWidth inwards, 0.23,
    // and up by half a RowHeight plus half a CellHeight, 0.225 + 0.095 = 0.32.
    const Vec2 middle = corner + (isWall ? Vec2(place.isRight ? -0.23f : 0.23f, 0.32f) : Vec2(0, CellHeight));
    // A negative width mirrors the image, so one serves both walls.
    const Vec2 size = image->size * 0.01f * Vec2(place.isRight ? -1.0f : 1.0f, 1);
    Use(batch, image->texture.get());
    batch.Quad({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, image->uv, batch.Tint(color));
  }
}

}  // namespace Velnor::Vuvo2
