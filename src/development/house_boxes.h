#pragma once
#include "housing/info.h"

// The room as solid bodies: measured from its corner, where cells count from 1. In the game the cells decide, see housing.h.
namespace Velnor::Vuvo2 {

struct Box {
  CellAddress min, max;  // max lies outside
  bool operator==(const Box&) const = default;
  bool IsGround() const { return min.y <= 0 && max.y >= 0; }
  bool Intersect(const Box& other) const;  // not when they only touch
  bool PutAny(const Box& other) const;     // whether this one stands on the other
};

Box CreateRoomBox(int width, int length);
Box CreateBox(const InteriorUnit& unit, const Box& room);

// What closes the room, on six sides; and the garden, where the room itself is one more.
std::vector<Box> CreateOuterWalls(int width, int length);
std::vector<Box> CreateOutdoorOuterWalls(int width, int length);

// Where nobody can walk.
class Obstacles {
 public:
  Obstacles(int width, int height, std::vector<Box> boxes);
  bool HasObstacle(int x, int z) const;

 private:
  int width, height;
  std::vector<Box> obstacles;
};

}  // namespace Velnor::Vuvo2
