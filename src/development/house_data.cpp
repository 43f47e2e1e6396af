/*
 * Fills the housing tables with mock rows and builds a matching player for them. LoadMastersMockup
 * must run before CreateForScene, because the player's furniture is made from the rows of the
 * Interiors table, and four of the five layouts place pieces that only the mock rows define. The
 * ids of the materials and presents are shared by both steps: the first defines them as items and
 * rewards, the second hands them to the player.
 */
#include "development/house_data.h"

#include "common/constants.h"
#include "common/velnor.h"
#include "masterdata/rows.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/roster.h"

namespace Velnor::Vuvo2 {

using namespace MasterData;
using MasterDataManager::Get;

// The order of `materials` matters, since the level rewards below pick from it by index. The ids
// must match the item rows that LoadMastersMockup adds.
static constexpr int materials[] = {91, 92, 93, 94, 95}, presents[] = {108, 109};

// ---------------------------------------------------------------- tables

// The new rows come first, since they have the lowest ids.
template <class List>
static void AddRows(std::vector<typename Table<List>::Type> rows) {
  // Copies the rows the table already has behind the new ones and loads the joined list. A second
  // call before the tables are loaded again would therefore list the same ids twice.
  for (auto& row : Get<List>()) rows.push_back(row);
  LoadRows<List>(rows);
}

// Makes a piece of height 1 whose effect category cycles through 1 to 3 by id: id 1 gets 2, id 2
// gets 3, id 3 gets 1. A material of 0 means that the piece costs gold only. Piece 2 costs 100
// gold, the others 1, so that a higher price can be tried too.
static InteriorT Thing(int id, const char* name, InteriorCategory category, Size size, const char* image, int material = 0, int count = 0) {
  return {.Id = id, .Name = name, .Rarity = 1, .Category = static_cast<int>(category), .Width = size.X, .Length = size.Z, .Height = 1,
          .InteriorEffectCategory = 1 + id % 3, .InteriorEffectValue = 100, .InteriorEffectActiveCount = 2, .InteriorEffectLimitCount = 50,
          .ItemId1 = material, .ItemCount1 = count, .Gold = id == 2 ? 100 : 1, .Image = image};
}

void LoadMastersMockup() {
  using enum InteriorCategory;
  // `Value` is the experience that one item gives when it's used up: 5 for a material, 2 or 4 for
  // a present.
  AddRows<Items>({{.Id = 91, .Name = "家具素材A", .Category = 801, .Value = 5, .Image = "wood"},
                  {.Id = 92, .Name = "家具素材B", .Category = 801, .Value = 5, .Image = "cloth"},
                  {.Id = 93, .Name = "家具素材C", .Category = 801, .Value = 5, .Image = "pipe"},
                  {.Id = 94, .Name = "家具素材D", .Category = 801, .Value = 5, .Image = "neon_tube"},
                  {.Id = 95, .Name = "家具素材E", .Category = 801, .Value = 5, .Image = "wood"},
                  {.Id = 108, .Name = "好感度アップアイテム1", .Category = 901, .Value = 2, .Image = "coffee"},
                  {.Id = 109, .Name = "好感度アップアイテム2", .Category = 901, .Value = 4, .Image = "bun"}});
  // Pieces 3 and 4 need materials, 8 of item 92 and 2 of item 91. The rest cost gold alone.
  AddRows<Interiors>({Thing(1, "敷物_1x1", Rug, {1, 1}, "105"),
                      Thing(2, "床上A_1x1", FloorA, {1, 1}, "202"),
                      Thing(3, "床上A_2x1", FloorA, {2, 1}, "403", 92, 8),
                      Thing(4, "床上B_1x1", FloorB, {1, 1}, "306", 91, 2),
                      Thing(5, "床上B_1x3", FloorB, {1, 3}, "302"),
                      Thing(6, "床上B_10x10", FloorB, {10, 10}, "205"),
                      Thing(7, "置物_1x1", Ornament, {1, 1}, "401"),
                      Thing(8, "壁B_1x1", WallB, {1, 1}, "603"),
                      Thing(9, "天井_1x1", Ceiling, {1, 1}, "701"),
                      Thing(10, "屋外_1x1", Outdoors, {1, 1}, "803"),
                      Thing(11, "壁A_1x1", WallA, {1, 1}, "501")});
  // With 5 experience per material, two materials reach the 10 of the first level and five the 25
  // of the second.
  LoadRows<VuvoLevels>({{.Id = 1, .Level = 1, .NextLevelExp = 10},
                        {.Id = 2, .Level = 2, .NextLevelExp = 25},
                        {.Id = 3, .Level = 3, .NextLevelExp = 300}});

  // Collected as copies in a list of their own, so that the table isn't changed while the loop
  // still reads it.
  std::vector<VuvoExtendT> sizes;  // original sizes, with lower levels and prices
  for (auto& row : Get<VuvoExtends>()) {
    sizes.push_back(row);
    // Extension n needs level n.
    sizes.back().Level = row.Extension;
    sizes.back().Gold = 100;
  }
  LoadRows<VuvoExtends>(sizes);

  // One number per level, so the length of this array also sets the number of levels, eleven.
  static constexpr int steps[] = {100, 200, 400, 800, 1600, 1700, 1800, 1900, 2000, 2100, 2200};
  std::vector<FriendlyLevelT> levels;
  for (int level = 1; int exp : steps) {
    // The rate grows by 2 per level, from 100 at level 1 to 120 at level 11.
    levels.push_back({.Id = level, .Level = level, .NextLevelExp = exp, .ParameterRate = 98 + 2 * level});
    // Levels 2, 3 and 11 give nothing, so that levels without a reward appear as well. The others
    // give as many items as their number: level 4 gives four of item 95, level 5 wraps around to
    // index 0 and gives five of item 91.
    if (level != 2 && level != 3 && level != 11) {
      levels.back().CategoryId = Server::Const::AppConst::Category::Item;
      levels.back().ReferenceId = materials[level % 5];
      levels.back().ItemCount = level;
    }
    ++level;
  }
  LoadRows<FriendlyLevels>(levels);
  MasterDataManager::ReloadTables();
}

// ---------------------------------------------------------------- player data

namespace {
// A piece for Furnish. If only the id is given, it lies at the default cell and faces RightDown.
struct Placed {
  int interior;
  CellAddress at{};
  Direction direction = Direction::RightDown;
};
}  // namespace

// Appends the pieces to the settings of one layout. `interior` serves as both the player's id and
// the master id, which works because CreateForScene gives the player's furniture the ids of its
// master rows.
static void Furnish(Models::GetUserAgitsResponse& house, int layout, const std::vector<Placed>& things) {
  // `number` is raised in the first initializer and read again for SetNumber; initializers run in
  // order, so both agree. The second piece of layout 3 gets Id 302 and SetNumber 2. Ids stay
  // unique as long as a layout has fewer than 100 pieces.
  for (int number = 0; auto& thing : things)
    house.UserInteriorSettings.push_back({.Id = layout * 100 + ++number, .UserInteriorId = thing.interior, .InteriorId = thing.interior,
                                          .LayoutNumber = layout, .SetNumber = number, .Position = thing.at.ToText(),
                                          .Direction = static_cast<int>(thing.direction)});
}

VuvoArgumentsMockup VuvoArgumentsMockup::CreateForScene() {
  using enum Direction;
  VuvoArgumentsMockup sample;
  auto& house = sample.House;
  // Cells in the layouts below are meant for extension 1. A larger house has to be reached step by
  // step, so that outdoor pieces move along with the walls.
  house.UserVuvo = Models::UserVuvo{.Level = 1, .LayoutNumber = 3, .Extension = 1};
  for (int layout = 1; layout <= 5; ++layout) {
    house.UserVuvoLayouts.push_back({.Id = layout, .LayoutNumber = layout, .Name = "Test" + std::to_string(layout)});
    if (layout != 3)
      Furnish(house, layout, {{1101}, {1, {1, 0, 1}}, {9, {1, 5, 1}}, {11, {0, 2, 3}, LeftDown}, {11, {3, 2, 0}}, {10, {14, 0, 1}}});
  }
  // Wall pieces have 0 as their x or z: those at x = 0 face LeftDown, those at z = 0 keep the
  // default direction.
  Furnish(house, 3, {{1101}, {306, {12, 0, 1}}, {302, {9, 0, 1}}, {203, {5, 0, 1}}, {404, {4, 0, 1}}, {304, {1, 0, 1}},
                     {301, {1, 0, 4}, LeftDown}, {403, {1, 0, 7}, LeftDown}, {303, {1, 0, 12}, LeftDown}, {204, {6, 0, 6}},
                     {105, {9, 0, 7}}, {105, {7, 0, 9}}, {401, {2, 0, 12}}, {406, {12, 0, 12}}, {501, {9, 4, 0}},
                     {504, {0, 3, 9}, LeftDown}, {603, {0, 4, 11}, LeftDown}, {702, {4, 5, 1}}, {702, {1, 5, 8}, LeftDown},
                     {802, {14, 0, 2}, LeftDown}, {803, {14, 0, 10}}, {801, {6, 0, 14}}});
  // Two of each regular piece are enough for layout 3, which places 105 and 702 twice. Characters
  // are skipped here, since they get settings of their own below.
  for (auto& row : Get<Interiors>())
    if (row.Category != static_cast<int>(InteriorCategory::Character))
      house.UserInteriors.push_back({.Id = row.Id, .InteriorId = row.Id, .ItemCount = row.Id < 100 ? 10 : 2});

  // The person's id is reused for the user's character and for the setting, which ties the three
  // records together.
  for (auto& row : Get<Persons>()) {
    house.UserPersons.push_back({.Id = row.Id, .PersonId = row.Id});
    // Takes the person's first character in the table. Every person needs at least one, as the
    // result is used without a check.
    const auto character = Get<MasterData::Characters>().FindFirst(&CharacterT::PersonId, row.Id);
    sample.Characters.push_back({.Id = row.Id, .CharacterId = character->Id, .Rarity = character->InitialRarity, .Level = 1});
    // The id also sets the column, so that no two persons share a cell: person 1 is at x = 3,
    // person 2 at x = 4. Times count from now: the reward check is due after a minute, and the
    // event lasts two hours.
    house.UserCharacterVuvoSettings.push_back({.Id = row.Id, .UserCharacterId = row.Id, .PersonId = row.Id,
                                               .Position = CellAddress{row.Id + 2, 0, 11}.ToText(),
                                               .State = row.Id == 1 || row.Id == 3, .VuvoSetAt = DateTime::Now(),
                                               .VuvoRewardCheckAt = DateTime::Now() + TimeSpan::FromSeconds(60), .VuvoEventId = 1,
                                               .VuvoEventCheckStartAt = DateTime::Now(),
                                               .VuvoEventCheckEndAt = DateTime::Now() + TimeSpan::FromSeconds(7200)});
  }
  // One of item 91 is too few for piece 4, which needs two, while 99 of the others are plenty.
  // This lets both cases be tried.
  for (int id : materials) sample.Items.push_back({.Id = id, .UserId = 1, .ItemId = id, .ItemCount = id == 91 ? 1 : 99});
  for (int id : presents) sample.Items.push_back({.Id = id, .UserId = 1, .ItemId = id, .ItemCount = 999});
  return sample;
}

}  // namespace Velnor::Vuvo2
