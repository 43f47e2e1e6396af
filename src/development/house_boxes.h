#pragma once
#include "housing/info.h"

// Furniture and walls of player housing as boxes, whose coordinates start at 0 in a corner of the room. The game itself uses cells, whose
// coordinates start at 1, see housing.h.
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

std::vector<Box> CreateOuterWalls(int width, int length);         // the six boxes that enclose the room
std::vector<Box> CreateOutdoorOuterWalls(int width, int length);  // the room itself, then the six boxes that enclose the garden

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
