/*
 * Checks the drawing order of furniture and the conversion between cells and places on the screen.
 * Sorting writes a depth into the z position of each object, and a greater depth means further
 * behind. The fixed cases list the depths for small rooms, while the random ones derive the right
 * order of each pair from the cells alone. The last two tests compare places computed for cells
 * with known values and with the way back from the screen.
 */
#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "housing/room/display_sort_order.h"
#include "housing/room/iso.h"

using namespace Velnor::Vuvo2;
using Engine::Object, Engine::Vec2;
namespace Random = Engine::Random;

// Furniture on a floor, and its drawing order.
struct DepthTest : testing::Test {
  Object& root = Object::CreateRoot("root");
  VuvoDisplaySortOrder order;
  std::vector<Object*> things;

  static PlaceID IdOf(int64_t thing) { return {.interiorId = UserInteriorId(1), .SettingId = thing}; }
  // Both corners belong to the object. Its id is its number in the order of adding, starting at 1,
  // because the size is read after the object was appended.
  void Add(CellAddress from, CellAddress to, bool isCeiling = false) {
    things.push_back(&Object::Create("thing", &root));
    order.Add(IdOf(static_cast<int64_t>(things.size())), *things.back(), {from, to}, isCeiling);
  }
  // Returns the depths in the order in which the objects were added, not in drawing order.
  std::vector<int> Depths() {
    order.Sort();
    std::vector<int> depths;
    for (Object* thing : things) depths.push_back(Engine::ToInt(thing->transform.position.z));
    return depths;
  }
  void TearDown() override {
    root.Destroy();
    // Destroy only marks the objects, and this call removes them.
    Engine::Destroyable::DestroyMarked();
  }
};

TEST_F(DepthTest, ObjectsBehindAreDrawnFirst) {
  // Smaller x or z is further behind, so of the cells x = 1 and x = 2 the first gets depth 2 and
  // the other 1. The two cases with shared cells differ only in the order of adding, which must
  // not change the depth of either object. Ceiling objects are ordered in the same way but moved
  // by -100, so 3, 2, 1 become -97, -98, -99 and lie in front of everything else.
  const struct {
    const char* what;
    std::vector<std::pair<CellAddress, CellAddress>> cells;
    bool isCeiling;
    std::vector<int> depths;
  } cases[] = {
      {"one behind the other", {{{1, 0, 1}, {1, 0, 1}}, {{2, 0, 1}, {2, 0, 1}}}, false, {2, 1}},
      {"a long one between two", {{{2, 0, 1}, {3, 0, 2}}, {{4, 0, 1}, {4, 0, 1}}, {{1, 0, 2}, {1, 0, 2}}}, false, {2, 1, 3}},
      {"a rug, then a table on it", {{{1, 0, 1}, {2, 0, 2}}, {{1, 0, 1}, {1, 0, 1}}}, false, {1, 2}},
      {"the table first", {{{1, 0, 1}, {1, 0, 1}}, {{1, 0, 1}, {2, 0, 2}}}, false, {2, 1}},
      {"two shelves, one above the other, and a resident in front of them",
       {{{3, 0, 1}, {3, 0, 1}}, {{2, 2, 0}, {4, 2, 0}}, {{2, 4, 0}, {4, 4, 0}}}, false, {1, 3, 2}},
      {"at the outermost corner", {{{15, 0, 15}, {15, 0, 15}}, {{14, 0, 15}, {14, 0, 15}}}, false, {1, 2}},
      {"below the ceiling", {{{1, 5, 1}, {1, 5, 1}}, {{2, 5, 1}, {2, 5, 1}}, {{3, 5, 1}, {3, 5, 1}}}, true, {-97, -98, -99}},
  };
  for (auto& [what, cells, isCeiling, depths] : cases) {
    order = {};
    // The ids start at 1 again, which fits the new, empty order. The old objects stay below the
    // root until TearDown.
    things.clear();
    for (auto& [from, to] : cells) Add(from, to, isCeiling);
    EXPECT_EQ(Depths(), depths) << what;
  }
}

TEST_F(DepthTest, UpdatesMovedAndRemovedObjects) {
  Add({1, 0, 1}, {1, 0, 1});
  Add({2, 0, 1}, {2, 0, 1});
  Add({3, 0, 1}, {3, 0, 1});
  EXPECT_EQ(Depths(), (std::vector{3, 2, 1}));
  order.Update(IdOf(1), {{4, 0, 1}});
  order.Update(IdOf(9), {{4, 0, 1}});  // unknown id: ignored
  EXPECT_EQ(Depths(), (std::vector{1, 3, 2}));
  // The order isn't told about this object and has to notice by itself that it is gone. It is
  // erased from things as well, since Depths would read it otherwise.
  things[1]->Destroy();
  Engine::Destroyable::DestroyMarked();
  things.erase(things.begin() + 1);
  order.Remove(IdOf(3));
  order.Update(IdOf(1), {{1, 0, 1}});
  // The first object is back at x = 1, behind the place of the destroyed one. Depth 1 shows that
  // neither that one nor the removed one is counted any more.
  EXPECT_EQ(Depths()[0], 1);
}

// Random full rooms: of two objects that overlap on the screen, the one behind is drawn first.
TEST_F(DepthTest, IsCorrectInRandomRooms) {
  for (int seed = 1; seed <= 200; ++seed) {
    Random::Seed(seed);
    order = {};
    things.clear();
    struct Cells { int x, z, width, length; };
    std::vector<Cells> placed;
    for (int i = 0; i < 150; ++i) {
      // Places that collide with earlier furniture are skipped, so a room gets at most 150 objects
      // and no two of them share a cell.
      const Cells next{Random::Range(0, 23), Random::Range(0, 23), Random::Range(1, 6), Random::Range(1, 6)};
      if (std::ranges::any_of(placed, [&](auto& one) {
            return next.x < one.x + one.width && one.x < next.x + next.width && next.z < one.z + one.length && one.z < next.z + next.length;
          })) continue;
      placed.push_back(next);
      Add({next.x, 0, next.z}, {next.x + next.width - 1, 0, next.z + next.length - 1});
    }
    const auto depths = Depths();
    for (std::size_t a = 0; a < placed.size(); ++a)
      for (std::size_t b = 0; b < placed.size(); ++b) {
        const Cells &back = placed[a], &front = placed[b];
        // One object is behind the other if it ends before the other begins, in x or in z. Both
        // can hold in opposite directions for the same pair, but then the two don't overlap on the
        // screen and nothing is required of them.
        const bool isBehind = back.x + back.width <= front.x || back.z + back.length <= front.z;
        // Across the screen, a place is given by z - x. An object at x = 2, z = 3 with width 2 and
        // length 1 covers the range from -1 to 2. Ranges that only touch don't count as
        // overlapping.
        const bool overlaps = back.z - back.x - back.width < front.z - front.x + front.length &&
                              front.z - front.x - front.width < back.z - back.x + back.length;
        if (isBehind && overlaps) ASSERT_GT(depths[a], depths[b]) << "seed " << seed;
      }
  }
}

TEST(Iso, PlacesItemsOnTheirCells) {
  using enum InteriorCategory;
  using enum Direction;
  const struct {
    InteriorCategory category;
    CellAddress at;
    Size size;
    Direction direction;
    DetectorCategory surface;
    Vec2 place;
  } cases[] = {
      {FloorA, {2, 0, 3}, {2, 1}, RightDown, DetectorCategory::Floor, {0, -1.14f}},
      {FloorA, {2, 0, 3}, {2, 1}, LeftDown, DetectorCategory::Floor, {0.92f, -1.14f}},
      {WallA, {0, 2, 4}, {2, 1}, RightDown, DetectorCategory::WallLeft, {-2.3f, -0.05f}},
      {WallA, {3, 1, 0}, {1, 1}, LeftDown, DetectorCategory::WallRight, {1.38f, -0.12f}},
  };
  for (auto& [category, at, size, direction, surface, place] : cases) {
    const OrnamentArgument thing{.Category = category, .Coordinate = {at, direction}, .Size = size};
    // A wall item has the same category on both walls, so its direction decides between the left
    // and the right one.
    EXPECT_EQ(SurfaceOf(thing.ArrangementCategory(), direction), surface);
    EXPECT_NEAR(PositionOf(thing).x, place.x, 1e-5);
    EXPECT_NEAR(PositionOf(thing).y, place.y, 1e-5);
  }
}

// A point on the screen leads to the cell that is drawn there.
TEST(Iso, FindsTheTouchedCell) {
  for (int column = 1; column <= 23; ++column)
    for (int row = 1; row <= 23; ++row) {
      // Two opposite corners give the centre of the drawn cell, well away from the borders where
      // rounding could lead to a neighbour. Columns and rows count from 1.
      const auto floor = Diamond(FloorCell(column, row), {});
      const GridPlace onFloor = FloorPlace((floor[0] + floor[2]) * 0.5f);
      ASSERT_EQ(std::pair(onFloor.column, onFloor.row), std::pair(column, row));
      for (const bool isRight : {false, true}) {
        const auto wall = Parallelogram(WallCell(column, row, isRight), 1, 1, isRight);
        const GridPlace onWall = WallPlace((wall[0] + wall[2]) * 0.5f);
        ASSERT_EQ(std::pair(onWall.column, onWall.row), std::pair(column, row));
      }
    }
}
