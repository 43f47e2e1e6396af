#include "datastore/game_tables.h"
#include "housing/model/housing.h"

using namespace Velnor::Vuvo2;

namespace {

class HousingGrid : public GameTables {
 protected:
  HousingGrid() {
    for (auto& unit : {Unit(rug, {4, 0, 4}), Unit(table, {5, 0, 5}), Unit(bunkBed, {1, 0, 1}), Unit(shelf, {8, 3, 0})}) room.Place(unit);
  }
  // Whoever has a number has that setting.
  static InteriorUnit Unit(int interior, CellAddress at, Direction direction = Direction::RightDown, int setting = 0) {
    return CreateInteriorUnit({.interiorId = UserInteriorId(interior), .SettingId = setting ? setting : interior, .MasterId = interior}, {at, direction});
  }

  static constexpr int rug = 101, cushion = 105, table = 201, crate = 202, bunkBed = 207, cat = 401, poster = 501, shelf = 601, bulb = 701,
                       mirrorBall = 703, pole = 802, grill = 803;
  VuvoHousing room{1, "", 1};  // 12 by 12
};

TEST_F(HousingGrid, TakesWhatFits) {
  using enum Direction;
  const struct { const char* what; int interior; CellAddress at; Direction direction; bool fits; } cases[] = {
      {"rug on a rug", cushion, {5, 0, 5}, RightDown, false},
      {"rug under a table", cushion, {2, 0, 2}, RightDown, true},
      {"table on a rug", crate, {4, 0, 4}, RightDown, true},
      {"table on a table", crate, {5, 0, 5}, RightDown, false},
      {"ornament on a table", cat, {5, 1, 5}, RightDown, false},
      {"its own old place", table, {6, 0, 5}, RightDown, true},
      {"turned, beside the table", 204, {8, 0, 4}, LeftDown, true},
      {"at the far corner", table, {10, 0, 11}, RightDown, true},
      {"over the edge", table, {11, 0, 11}, RightDown, false},
      {"over the edge, turned", table, {11, 0, 11}, LeftDown, false},
      {"at the far corner, turned", table, {11, 0, 10}, LeftDown, true},
      {"outdoors, from inside", crate, {13, 0, 2}, RightDown, false},
      {"inside, from outdoors", grill, {10, 0, 10}, RightDown, false},
      {"outdoors", grill, {13, 0, 2}, RightDown, true},
      {"beyond the garden", pole, {13, 0, 2}, RightDown, false},
      {"along the garden", pole, {13, 0, 2}, LeftDown, true},
      {"one wall", poster, {3, 2, 0}, RightDown, true},
      {"the other wall", poster, {0, 2, 3}, LeftDown, true},
      {"a wall that it turns its back to", poster, {0, 2, 3}, RightDown, false},
      {"over a shelf", poster, {9, 2, 0}, RightDown, false},
      {"a shelf above a bed", shelf, {0, 4, 1}, LeftDown, false},
      {"too high up the wall", poster, {3, 5, 0}, RightDown, false},
      {"the ceiling", mirrorBall, {9, 5, 9}, RightDown, true},
      {"long, above a bed", mirrorBall, {1, 5, 1}, RightDown, false},
      {"short, above a bed", bulb, {1, 5, 1}, RightDown, true},
      {"a lamp on the floor", bulb, {9, 0, 9}, RightDown, false},
  };
  for (auto& [what, interior, at, direction, fits] : cases) {
    EXPECT_EQ(room.CanPlace(Unit(interior, at, direction)), fits) << what;
  }
}

}  // namespace
