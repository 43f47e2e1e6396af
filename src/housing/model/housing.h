#pragma once
#include "housing/info.h"
#include "net/endpoints/vuvo.h"

namespace Velnor::Vuvo2 {

// Grid cell of a room: its surface, and the setting ids of the items on it (0: none).
struct VuvoHousingCell {
  static constexpr int64_t NewPlacementID = -1;  // marks cells of an item that has no setting id yet
  DetectorCategory category{};
  bool IsOutDoor = false;
  int64_t PlacementInteriorId = 0, PlacementFlatInteriorId = 0, PlacementCharacterId = 0;
};

// Grid of a room: where furniture fits, and where residents can walk.
class VuvoHousingLayout {
 public:
  static constexpr int WallHeight = 5, OutdoorSize = 3;

  VuvoHousingLayout(int width, int length);
  const VuvoHousingCell* Find(CellAddress at) const;  // null outside the grid, and in the corner between the walls
  std::vector<CellAddress> GetUnitCellAddressList(const InteriorUnit& unit) const;  // cells of the item, and those that it needs to be free

  bool CanPlace(const InteriorUnit& unit) const;  // the surface must match; cells that the item covers now count as free
  void Place(const InteriorUnit& unit);           // also removes it from its previous position
  void Remove(const PlaceID& id);

  // Residents.
  bool PlaceCharacter(const PlaceID& id, CellAddress at);  // also releases the cell's reservation; false: another resident is there
  void SetMoveReservation(CellAddress at);                 // keeps the target cell of a resident's next step free
  void ForgetMoveReservation(CellAddress at);
  bool CanMoveCharacter(CellAddress at) const;
  std::vector<CellAddress> GetCanPlaceFloorCellList() const;   // without furniture; rugs don't count
  std::vector<CellAddress> GetCantPlaceFloorCellList() const;  // with furniture

 private:
  struct Placed {
    PlaceID ID;
    std::vector<CellAddress> cells;
  };
  VuvoHousingCell* Find(CellAddress at) { return const_cast<VuvoHousingCell*>(std::as_const(*this).Find(at)); }
  std::vector<CellAddress> FindCells(bool (*matches)(const VuvoHousingCell& cell)) const;
  void Mark(const InteriorUnit& unit, std::vector<CellAddress> at);

  int width, length;
  std::vector<VuvoHousingCell> cells;
  std::vector<Placed> placed;
  std::vector<CellAddress> reserved;  // see SetMoveReservation()
};

// Creates an item at the given position, furniture with the data of its master row.
InteriorUnit CreateInteriorUnit(const PlaceID& id, InteriorCoordinate coordinate);
InteriorUnit CreateInteriorUnit(const Models::UserInteriorSetting& setting);

int KnownExtension(int extension);  // returns `extension`, or the largest room size if the master table doesn't contain it

// New position of an outdoor item when the house grows from the size `extension` to the next one.
CellAddress MoveOutwards(CellAddress at, int extension);

// One furnished room.
class VuvoHousing {
 public:
  VuvoHousing(int id, std::string name, int extension);
  explicit VuvoHousing(const Models::GetUserAgitsResponse& house);  // the current room, without its residents

  int ID = 0;
  std::string Name, ThemePrefabName = "1101";  // the plain room, used until a known theme is placed
  int Extension = 1;                           // AppConst::VuvoExtendedSizes
  int64_t CurrentUserThemeId = 0;              // UserInterior id of the current theme
  int RoomSize = 0, LengthSize = 0;            // width and length of the floor, in cells
  VuvoHousingLayout HousingLayout;

  const std::vector<InteriorUnit>& GetInteriors() const { return units; }
  const InteriorUnit* Get(const PlaceID& id) const;
  bool CanPlace(const InteriorUnit& unit) const { return HousingLayout.CanPlace(unit); }
  void Place(const InteriorUnit& unit);  // a theme changes the room's look
  void Remove(const PlaceID& id);
  std::vector<CellAddress> GetRandomEmptyCellList() const;  // floor cells without furniture or residents, in random order
  MoveToResult DefaultSetting(const InteriorUnit& unit) const;  // initial position of a new item: free, as near to the middle as possible

  bool IsFull(SubCategory surface) const;     // the surface has reached the item limit of this room size
  bool HasFloorFor(const Size& thing) const;  // true if it would leave two free floor cells for each possible resident

 private:
  MoveToResult MiddleFor(const InteriorUnit& unit) const;

  std::vector<InteriorUnit> units;
};

}  // namespace Velnor::Vuvo2
