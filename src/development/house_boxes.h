#pragma once
#include "housing/info.h"

// Player housing as boxes. Their coordinates start at 0 in the room's corner, those of cells at 1. The game uses cells, see housing.h.
namespace Velnor::Vuvo2 {

struct Box {
  CellAddress min, max;  // max is exclusive
  bool operator==(const Box&) const = default;
  bool IsGround() const { return min.y <= 0 && max.y >= 0; }
  bool Intersect(const Box& other) const;  // false if they only touch
  bool PutAny(const Box& other) const;     // this box is directly on top of the other
};

Box CreateRoomBox(int width, int length);
Box CreateBox(const InteriorUnit& unit, const Box& room);

// The six boxes that enclose the room; or the garden, with the room itself as the seventh.
std::vector<Box> CreateOuterWalls(int width, int length);
std::vector<Box> CreateOutdoorOuterWalls(int width, int length);

// Cells that can't be walked on.
class Obstacles {
 public:
  Obstacles(int width, int height, std::vector<Box> boxes);
  bool HasObstacle(int x, int z) const;

 private:
  int width, height;
  std::vector<Box> obstacles;
};

}  // namespace Velnor::Vuvo2
