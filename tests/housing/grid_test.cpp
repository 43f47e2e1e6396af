/*
 * Checks which cells of a furnished room accept a piece of furniture or a resident, and whether
 * the collision boxes give the same answers. The fixture fills a room with four pieces, and the
 * tests then ask CanPlace, the cell layout or a second, empty room about further units. Tables of
 * named cases hold the expected answers, so a new rule usually needs just one more row. The box
 * test runs CanPlace over a whole range of cells and compares the accepted ones with the walls.
 */
#include "datastore/game_tables.h"
#include "development/house_boxes.h"
#include "housing/model/housing.h"

using namespace Velnor::Vuvo2;

namespace {

using Box = Velnor::Vuvo2::Box;

// googletest builds a new fixture for each test, so every test starts with the same four pieces.
// The member room exists before the constructor's body fills it.
class HousingGrid : public GameTables {
 protected:
  HousingGrid() {
    // Most expected values below depend on these positions. The table at {5, 0, 5}, for example,
    // covers x 5 to 7 and z 5 to 6.
    for (auto& unit : {Unit(rug, {4, 0, 4}), Unit(table, {5, 0, 5}), Unit(bunkBed, {1, 0, 1}), Unit(shelf, {8, 3, 0})}) room.Place(unit);
  }
  // `setting` identifies a placed piece; 0: same as `interior`.
  static InteriorUnit Unit(int interior, CellAddress at, Direction direction = Direction::RightDown, int setting = 0) {
    // Without a setting, two units of the same interior also share their SettingId, and so count
    // as the same piece.
    return CreateInteriorUnit({.interiorId = UserInteriorId(interior), .SettingId = setting ? setting : interior, .MasterId = interior},
                              {at, direction});
  }

  static constexpr int rug = 101, cushion = 105, table = 201, crate = 202, bunkBed = 207, cat = 401, poster = 501, shelf = 601, bulb = 701,
                       mirrorBall = 703, pole = 802, grill = 803;
  VuvoHousing room{1, "", 1};  // 12 x 12 cells
};

TEST_F(HousingGrid, AcceptsOnlyValidPlacements) {
  using enum Direction;
  // The edge cases follow from a table of 3 x 2 cells: from x 10 it ends at 12, the last cell
  // inside, and from x 11 it would reach 13. Turned, it takes 2 x 3 cells, so z 10 is its last
  // valid start. "Its own old place" overlaps the placed table, and fits because both have the ids
  // of 201.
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
  // Nothing is placed here, so the order of the cases doesn't matter.
  for (auto& [what, interior, at, direction, fits] : cases) {
    EXPECT_EQ(room.CanPlace(Unit(interior, at, direction)), fits) << what;
  }
}

TEST_F(HousingGrid, ResidentsWalkOnFreeCellsOnly) {
  const auto person = [](int id) { return PlaceID{.characterId = Velnor::UserCharacterId(id), .SettingId = id}; };
  auto& cells = room.HousingLayout;
  ASSERT_TRUE(cells.PlaceCharacter(person(1), {9, 0, 9}));
  // The reservation names a cell but no resident. It closes the cell to CanMoveCharacter, while
  // PlaceCharacter below still accepts it.
  cells.SetMoveReservation({9, 0, 10});
  // Cells inside count from 1 to 12; 0 is a wall and 13 is outdoors. Rugs and wall shelves don't
  // block the floor.
  const struct { const char* what; CellAddress at; bool mayWalk; } cases[] = {
      {"free floor", {12, 0, 12}, true}, {"a rug", {4, 0, 4}, true},          {"a table", {5, 0, 5}, false},
      {"a resident", {9, 0, 9}, false},  {"a resident's next step", {9, 0, 10}, false},
      {"a wall", {0, 0, 5}, false},      {"outdoors", {13, 0, 5}, false},     {"the corner of the walls", {0, 0, 0}, false},
      {"nowhere", {99, 0, 5}, false},    {"under a shelf", {9, 0, 1}, true},
  };
  for (auto& [what, at, mayWalk] : cases) EXPECT_EQ(cells.CanMoveCharacter(at), mayWalk) << what;

  // A step uses up the reservation and frees the previous cell.
  EXPECT_TRUE(cells.PlaceCharacter(person(1), {9, 0, 10}));
  EXPECT_TRUE(cells.CanMoveCharacter({9, 0, 9}));
  EXPECT_FALSE(cells.PlaceCharacter(person(2), {9, 0, 10}));
  cells.Remove(person(1));
  EXPECT_TRUE(cells.CanMoveCharacter({9, 0, 10}));

  // The list of empty cells has no duplicates and no occupied cells.
  ASSERT_TRUE(cells.PlaceCharacter(person(1), {9, 0, 9}));
  const auto free = room.GetRandomEmptyCellList();
  // The rug and the shelf aren't subtracted, as their cells stay walkable: 12 x 12 = 144, less 15,
  // gives 129.
  EXPECT_EQ(free.size(), 144 - 8 - 6 - 1) << "all cells except those of a bed, a table and a resident";
  EXPECT_FALSE(std::ranges::count(free, CellAddress{9, 0, 9}));
}

TEST_F(HousingGrid, DefaultPlacementIsValid) {
  VuvoHousing filling(2, "", 1);
  for (const int interior : {rug, table, table, cat, cat, poster, poster, shelf, bulb, bulb, mirrorBall, pole, grill}) {
    InteriorUnit unit = Unit(interior, {});
    // Each unit needs an id of its own here. With the default one, the second table would pass for
    // the first and could be accepted on top of it.
    unit.ID.SettingId = static_cast<int>(filling.GetInteriors().size()) + 1;
    // Takes over the cell alone; the direction stays RightDown.
    unit.Coordinate.Cell = filling.DefaultSetting(unit).Cell;
    EXPECT_TRUE(filling.CanPlace(unit)) << interior << " at " << unit.Coordinate.Cell.ToText();
    // Each piece stays in the room, so the next default position has to avoid it.
    filling.Place(unit);
  }
  EXPECT_EQ(filling.GetInteriors().size(), 13);
}

// Collision boxes agree with the cells on where a room ends, and on which objects overlap.
TEST_F(HousingGrid, CollisionBoxesMatchTheCells) {
  const Box inside = CreateRoomBox(12, 12);
  const auto walls = CreateOuterWalls(12, 12), fences = CreateOutdoorOuterWalls(12, 12);
  const VuvoHousing empty(2, "", 1);
  int tried = 0;
  for (const int interior : {rug, table, cat, poster, shelf, bulb, mirrorBall, pole, grill})
    for (int i = 0; i < 2 * 6 * 16 * 16; ++i) {
      // Unpacks i into a direction (lowest bit), x, z and height. For example, i = 1000 is
      // RightDown at {4, 1, 15}. The range of 0 to 15 for x and z includes the walls and the cells
      // outdoors.
      const CellAddress at{i / 2 % 16, i / 512, i / 32 % 16};
      const InteriorUnit unit = Unit(interior, at, i % 2 ? Direction::LeftDown : Direction::RightDown);
      if (!empty.CanPlace(unit)) continue;
      ++tried;
      const Box box = CreateBox(unit, inside);
      const auto isInTheWay = [&](const Box& wall) { return wall.Intersect(box); };
      EXPECT_TRUE(std::ranges::none_of(unit.ArrangementCategory() == SubCategory::Outdoors ? fences : walls, isInTheWay))
          << interior << " at " << at.ToText();
    }
  // Without this, the loop would also pass if CanPlace refused everything.
  EXPECT_GT(tried, 1000);

  const Box bed = CreateBox(Unit(bunkBed, {1, 0, 1}), inside), lamp = CreateBox(Unit(mirrorBall, {2, 5, 1}), inside),
            small = CreateBox(Unit(bulb, {2, 5, 1}), inside), beside = CreateBox(Unit(table, {5, 0, 1}), inside);
  // Same outcome as in the placement cases: the long lamp hits the bed, the short one doesn't.
  EXPECT_TRUE(bed.Intersect(lamp));
  EXPECT_FALSE(bed.Intersect(small));
  EXPECT_TRUE(small.PutAny(bed));
  EXPECT_FALSE(bed.Intersect(beside)) << "boxes that only touch don't intersect";

  // HasObstacle counts from 0, one less than the cells: (3, 1) is the bed's last cell, x 4 and z
  // 2, and (12, 0) lies beyond the last index, 11.
  const Obstacles way(12, 12, {bed, small, CreateBox(Unit(poster, {8, 3, 0}), inside)});
  EXPECT_TRUE(way.HasObstacle(3, 1));
  EXPECT_FALSE(way.HasObstacle(4, 1));
  EXPECT_FALSE(way.HasObstacle(7, 0)) << "below a poster";
  EXPECT_TRUE(way.HasObstacle(12, 0));
}

}  // namespace
