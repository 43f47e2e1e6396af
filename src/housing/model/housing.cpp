/*
 * Tracks which cells of a room are taken, and decides from that where furniture and residents fit.
 * VuvoHousing owns the list of furniture and passes placements on to its VuvoHousingLayout, whose
 * cells hold ids in separate slots for furniture, rugs and residents. Residents are marked in the
 * grid but don't appear in the list. Place() doesn't test whether the spot is free, so CanPlace()
 * has to be asked first where that matters.
 */
#include "housing/model/housing.h"

#include "common/game_constants.h"
#include "common/velnor.h"
#include "engine/base/random.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/housing.h"

namespace Velnor::Vuvo2 {

using namespace MasterData;

// ---------------------------------------------------------------- cells

VuvoHousingLayout::VuvoHousingLayout(int width, int length) : width(width), length(length) {
  for (int y = 0; y <= WallHeight; ++y)
    for (int z = 0; z <= length + OutdoorSize; ++z)
      for (int x = 0; x <= width + OutdoorSize; ++x) {
        using enum DetectorCategory;
        const bool isOutDoor = x > width || z > length;
        // The order of the cases matters: outdoors wins over everything, and the ceiling row wins
        // over the walls, so inside the house x 0, y 5 is Ceiling, not WallLeft.
        cells.push_back({.category = isOutDoor         ? y ? Space : Outdoor
                                     : y == WallHeight ? Ceiling
                                     : !x              ? WallLeft
                                     : !z              ? WallRight
                                     : y               ? Space
                                                       : Floor,
                         .IsOutDoor = isOutDoor});
      }
}

const VuvoHousingCell* VuvoHousingLayout::Find(CellAddress at) const {
  const int columns = width + OutdoorSize + 1, rows = length + OutdoorSize + 1;
  const bool isInside = at.x >= 0 && at.x < columns && at.z >= 0 && at.z < rows && at.y >= 0 && at.y <= WallHeight;
  // The index follows the nesting of the constructor's loops. A room of 4 x 5 cells has 8 columns
  // and 9 rows, so the cell 2,1,3 has the index (1 * 9 + 3) * 8 + 2 = 98.
  return isInside && (at.x || at.z) ? &cells[(at.y * rows + at.z) * columns + at.x] : nullptr;
}

std::vector<CellAddress> VuvoHousingLayout::FindCells(bool (*matches)(const VuvoHousingCell& cell)) const {
  std::vector<CellAddress> found;
  for (int z = 1; z <= length; ++z)
    for (int x = 1; x <= width; ++x)
      if (matches(*Find({x, 0, z}))) found.push_back({x, 0, z});
  return found;
}

// Includes a free row above items on the floor and outdoors, and a free cell in front of wall shelves. Ceiling items extend downwards.
std::vector<CellAddress> VuvoHousingLayout::GetUnitCellAddressList(const InteriorUnit& unit) const {
  const auto [at, direction] = unit.Coordinate;
  const SubCategory surface = unit.ArrangementCategory();
  Size size = unit.Size.Turned(direction);
  // A size of 0 would give no cells, and CanPlace() would then accept the item wherever its corner
  // is on the right surface.
  size = {std::max(1, size.X), std::max(1, size.Z)};
  // The free cell lies towards the room: along z for an item on the wall at z 0, which faces
  // RightDown, and along x on the wall at x 0.
  if (unit.Category == InteriorCategory::WallB) ++(DirectionExtensions::IsRight(direction) ? size.Z : size.X);
  int height = std::max(1, unit.Height);
  // A floor item of height 5 thus needs rows 0 to 5, the full height of the grid; one of height 6
  // fits nowhere.
  if ((surface == SubCategory::Floor && !unit.IsFlat()) || surface == SubCategory::Outdoors) ++height;
  const int bottom = surface == SubCategory::Ceiling ? at.y - height + 1 : at.y;
  std::vector<CellAddress> covered;
  for (int x = at.x; x < at.x + size.X; ++x)
    for (int z = at.z; z < at.z + size.Z; ++z)
      for (int y = bottom; y < bottom + height; ++y) covered.push_back({x, y, z});
  return covered;
}

// Returns the id that is stored in the cells of an item.
static int64_t MarkOf(const PlaceID& id) { return id.IsNewPlace() ? VuvoHousingCell::NewPlacementID : id.SettingId; }
// Returns the field of VuvoHousingCell for this kind of item.
static auto SlotOf(const InteriorUnit& unit) {
  if (unit.ID.IsCharacter()) return &VuvoHousingCell::PlacementCharacterId;
  return unit.IsFlat() ? &VuvoHousingCell::PlacementFlatInteriorId : &VuvoHousingCell::PlacementInteriorId;
}

// Judges just the corner cell; CanPlace() checks the others. Walls are told by coordinates,
// because their top row has the category Ceiling. For the same reason a ceiling item needs x and z
// other than 0.
static bool IsOnItsSurface(const InteriorUnit& unit, const VuvoHousingCell& cell) {
  const auto [at, direction] = unit.Coordinate;
  switch (unit.ArrangementCategory()) {
    case SubCategory::Floor:
    case SubCategory::Character: return cell.category == DetectorCategory::Floor;
    case SubCategory::Ceiling: return cell.category == DetectorCategory::Ceiling && at.x && at.z;
    case SubCategory::Outdoors: return cell.category == DetectorCategory::Outdoor;
    case SubCategory::Wall: return at.y && (direction == Direction::LeftDown ? !at.x : direction == Direction::RightDown && !at.z);
    default: return false;
  }
}

bool VuvoHousingLayout::CanPlace(const InteriorUnit& unit) const {
  const VuvoHousingCell* corner = Find(unit.Coordinate.Cell);
  if (!corner || !IsOnItsSurface(unit, *corner)) return false;
  // The item's own mark counts as free, so it can be shifted by one cell over its old position.
  // Furniture keeps residents out, while a resident in the cell doesn't stop furniture.
  const int64_t own = MarkOf(unit.ID);
  return std::ranges::all_of(GetUnitCellAddressList(unit), [&, slot = SlotOf(unit)](CellAddress at) {
    const VuvoHousingCell* cell = Find(at);
    return cell && cell->IsOutDoor == (unit.ArrangementCategory() == SubCategory::Outdoors) && (!(cell->*slot) || cell->*slot == own) &&
           !(unit.ID.IsCharacter() && cell->PlacementInteriorId);
  });
}

void VuvoHousingLayout::Mark(const InteriorUnit& unit, std::vector<CellAddress> at) {
  // Place() may get cells outside the grid. They are dropped before Find() is dereferenced here
  // and, through `placed`, in Remove().
  std::erase_if(at, [&](CellAddress each) { return !Find(each); });
  for (CellAddress each : at) Find(each)->*SlotOf(unit) = MarkOf(unit.ID);
  placed.push_back({unit.ID, std::move(at)});
}

void VuvoHousingLayout::Place(const InteriorUnit& unit) {
  Remove(unit.ID);
  Mark(unit, GetUnitCellAddressList(unit));
}

void VuvoHousingLayout::Remove(const PlaceID& id) {
  // The comparison includes SettingId, so an item placed as new has to be removed with SettingId
  // 0, even if the server has assigned an id since.
  const auto found = std::ranges::find(placed, id, &Placed::ID);
  if (found == placed.end()) return;
  for (CellAddress at : found->cells) {
    auto& cell = *Find(at);
    if (id.IsCharacter()) {
      cell.PlacementCharacterId = 0;
      continue;
    }
    // Place() may have put another item over this one, whose mark must stay: if 7 was placed over
    // 5, removing 5 leaves the 7 in the shared cells.
    for (int64_t* slot : {&cell.PlacementInteriorId, &cell.PlacementFlatInteriorId})
      if (*slot == MarkOf(id)) *slot = 0;
  }
  placed.erase(found);
}

// ---------------------------------------------------------------- residents

bool VuvoHousingLayout::PlaceCharacter(const PlaceID& id, CellAddress at) {
  // The resident leaves its old cell first, so it can't block itself. After false it is therefore
  // in no cell, and the reservation is gone as well. A cell outside the grid gives true, but
  // nothing is marked.
  Remove(id);
  ForgetMoveReservation(at);
  const VuvoHousingCell* cell = Find(at);
  if (cell && cell->PlacementCharacterId) return false;
  if (cell) Mark({.ID = id, .Category = InteriorCategory::Character}, {at});
  return true;
}

void VuvoHousingLayout::SetMoveReservation(CellAddress at) { reserved.push_back(at); }
void VuvoHousingLayout::ForgetMoveReservation(CellAddress at) {
  // Removes one entry, so a cell that was reserved twice stays reserved until it is released
  // twice.
  if (const auto found = std::ranges::find(reserved, at); found != reserved.end()) reserved.erase(found);
}

bool VuvoHousingLayout::CanMoveCharacter(CellAddress at) const {
  const VuvoHousingCell* cell = Find(at);
  return cell && cell->category == DetectorCategory::Floor && !cell->PlacementInteriorId && !cell->PlacementCharacterId &&
         !std::ranges::count(reserved, at);
}

std::vector<CellAddress> VuvoHousingLayout::GetCanPlaceFloorCellList() const {
  return FindCells([](auto& cell) { return !cell.PlacementInteriorId; });
}
std::vector<CellAddress> VuvoHousingLayout::GetCantPlaceFloorCellList() const {
  return FindCells([](auto& cell) { return cell.PlacementInteriorId != 0; });
}

// ---------------------------------------------------------------- units

InteriorUnit CreateInteriorUnit(const PlaceID& id, InteriorCoordinate coordinate) {
  if (id.IsCharacter()) return {.ID = id, .Category = InteriorCategory::Character, .Coordinate = coordinate};
  // The row must exist. The constructor of VuvoHousing checks this before it creates furniture
  // from the server's settings.
  const auto row = MasterDataManager::Get<Interiors>().ListByKey(id.MasterId);
  return {.ID = id,
          .Category = InteriorCategory(row->Category),
          .PrefabName = row->Image,
          .Coordinate = coordinate,
          .Size = {row->Width, row->Length},
          .Height = row->Height};
}

InteriorUnit CreateInteriorUnit(const Models::UserInteriorSetting& setting) {
  return CreateInteriorUnit({.interiorId = UserInteriorId(setting.UserInteriorId),
                             .SettingId = setting.Id,
                             .MasterId = setting.InteriorId,
                             .IsPlaced = setting.SetNumber != 0},
                            {CellAddress::Parse(setting.Position), DirectionExtensions::FromID(setting.Direction)});
}

// ---------------------------------------------------------------- rooms

static const VuvoExtendT& FindSize(int extension) {
  const auto& sizes = MasterDataManager::Get<VuvoExtends>();
  // An extension missing from the table yields the largest one: if the table ends at 5, both 5 and
  // 6 give the row of 5.
  if (const auto row = sizes.FindFirst(&VuvoExtendT::Extension, extension)) return *row;
  LogErrorOnce("The master table has no room size " + std::to_string(extension));
  return *std::ranges::max_element(sizes, {}, &VuvoExtendT::Extension);
}
int KnownExtension(int extension) { return FindSize(extension).Extension; }

CellAddress MoveOutwards(CellAddress at, int extension) {
  // If the width grows from 8 to 10, an item at x 9 moves to 11 and keeps its distance from the
  // house, while x 5 stays. At the largest size both rows are the same and nothing moves.
  const auto &now = FindSize(extension), &next = FindSize(extension + 1);
  if (at.x > now.Width) at.x += next.Width - now.Width;
  if (at.z > now.Length) at.z += next.Length - now.Length;
  return at;
}

// The class declares HousingLayout after RoomSize and LengthSize, so it is initialized after them.
// Declared earlier, it would read sizes that aren't set yet.
VuvoHousing::VuvoHousing(int id, std::string name, int extension)
    : ID(id),
      Name(std::move(name)),
      Extension(KnownExtension(extension)),
      RoomSize(FindSize(extension).Width),
      LengthSize(FindSize(extension).Length),
      HousingLayout(RoomSize, LengthSize) {}

VuvoHousing::VuvoHousing(const Models::GetUserAgitsResponse& house)
    : VuvoHousing(house.UserVuvo ? house.UserVuvo->LayoutNumber : 1, "", house.UserVuvo ? house.UserVuvo->Extension : 1) {
  for (auto& layout : house.UserVuvoLayouts)
    if (layout.LayoutNumber == ID) Name = layout.Name;
  for (auto& setting : house.UserInteriorSettings) {
    if (setting.LayoutNumber != ID) continue;
    if (MasterDataManager::Get<Interiors>().ListByKey(setting.InteriorId)) Place(CreateInteriorUnit(setting));
    else LogErrorOnce("The master table has no interior " + std::to_string(setting.InteriorId) + ", which is placed in the room");
  }
}

const InteriorUnit* VuvoHousing::Get(const PlaceID& id) const {
  const auto found = std::ranges::find(units, id, &InteriorUnit::ID);
  return found == units.end() ? nullptr : &*found;
}

void VuvoHousing::Place(const InteriorUnit& unit) {
  // A theme takes no cells and isn't listed; it replaces the previous one. Its id must contain an
  // interiorId.
  if (IsExterior(unit.ArrangementCategory())) {
    ThemePrefabName = unit.PrefabName;
    CurrentUserThemeId = unit.ID.interiorId->Value;
    return;
  }
  Remove(unit.ID);
  HousingLayout.Place(unit);
  if (!unit.ID.IsCharacter()) units.push_back(unit);
}

void VuvoHousing::Remove(const PlaceID& id) {
  HousingLayout.Remove(id);
  std::erase_if(units, [&](auto& unit) { return unit.ID == id; });
}

std::vector<CellAddress> VuvoHousing::GetRandomEmptyCellList() const {
  std::vector<CellAddress> free = HousingLayout.GetCanPlaceFloorCellList();
  std::erase_if(free, [&](CellAddress at) { return HousingLayout.Find(at)->PlacementCharacterId != 0; });
  // Fisher-Yates shuffle: from the back, each position is swapped with a random one at or before
  // it.
  for (int left = static_cast<int>(free.size()); left > 1; --left) std::swap(free[left - 1], free[Random::Range(0, left)]);
  return free;
}

// Returns the middle of the item's surface; outdoors the cell at the front corner of the room, moved inwards if the item is too wide.
MoveToResult VuvoHousing::MiddleFor(const InteriorUnit& unit) const {
  // Counts the cells before the item: room 8 and width 3 give (8 - 3 + 1) / 2 = 3, so on the floor
  // the item covers 4 to 6. One larger than the room starts at 1.
  const auto middle = [](int room, int thing) { return std::max(0, room - thing + 1) / 2; };
  const int x = middle(RoomSize, unit.Size.X), z = middle(LengthSize, unit.Size.Z);
  switch (unit.ArrangementCategory()) {
    case SubCategory::Ceiling: return {unit.ID, {x + 1, VuvoHousingLayout::WallHeight, z + 1}};
    case SubCategory::Wall: return {unit.ID, {std::max(1, x), 2, 0}};
    case SubCategory::Outdoors:
      // In a room 8 wide, an item 5 wide exceeds the 3 outdoor cells by 2 and starts at 9 - 2 = 7,
      // so it ends at 11, the last column.
      return {unit.ID, {RoomSize + 1 - std::max(0, unit.Size.X - VuvoHousingLayout::OutdoorSize), 0, LengthSize + 1}};
    default: return {unit.ID, {x + 1, 0, z + 1}};
  }
}

MoveToResult VuvoHousing::DefaultSetting(const InteriorUnit& unit) const {
  const MoveToResult middle = MiddleFor(unit);
  const bool isOnWall = unit.ArrangementCategory() == SubCategory::Wall;
  const CellAddress end{RoomSize + VuvoHousingLayout::OutdoorSize, isOnWall ? VuvoHousingLayout::WallHeight : middle.Cell.y,
                        isOnWall ? 0 : LengthSize + VuvoHousingLayout::OutdoorSize};
  const auto isFree = [&](CellAddress at) {
    InteriorUnit tried = unit;
    tried.Coordinate = {at, middle.Direction};
    return CanPlace(tried);
  };
  if (isFree(middle.Cell)) return middle;
  MoveToResult nearest = middle;
  int least = std::numeric_limits<int>::max();
  for (int x = 0; x <= end.x; ++x)
    for (int y = isOnWall ? 0 : middle.Cell.y; y <= end.y; ++y)
      for (int z = 0; z <= end.z; ++z) {
        const int away = std::abs(x - middle.Cell.x) + std::abs(y - middle.Cell.y) + std::abs(z - middle.Cell.z);
        // The cheap distance comparison comes first to spare isFree() calls. Among equally near
        // cells the first one found stays. If none is free, the middle is returned although the
        // item doesn't fit there, so the result is no proof of a free position.
        if (away < least && isFree({x, y, z})) nearest.Cell = {x, y, z}, least = away;
      }
  return nearest;
}

bool VuvoHousing::IsFull(SubCategory surface) const {
  const auto& size = FindSize(Extension);
  const auto hasReached = [&](int most) { return std::ranges::count(units, surface, &InteriorUnit::ArrangementCategory) >= most; };
  switch (surface) {
    case SubCategory::Floor: return hasReached(size.MaxFloorCount);
    case SubCategory::Wall: return hasReached(size.MaxWallCount);
    case SubCategory::Ceiling: return hasReached(size.MaxCeilingCount);
    case SubCategory::Outdoors: return hasReached(size.MaxOutdoorCount);
    default: return false;
  }
}

bool VuvoHousing::HasFloorFor(const Size& thing) const {
  // With 8 x 8 cells, 10 possible residents and an item of 2 x 3, 64 - 20 - 6 = 38 cells remain
  // for the floor items already there. Rugs are subtracted too.
  int free = RoomSize * LengthSize - 2 * Constants::GetInt("VUVO_MAX_SETTING_CHARACTER") - thing.X * thing.Z;
  for (auto& unit : units)
    if (unit.ArrangementCategory() == SubCategory::Floor) free -= unit.Size.X * unit.Size.Z;
  return free >= 0;
}

}  // namespace Velnor::Vuvo2
