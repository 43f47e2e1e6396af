#pragma once
#include "housing/info.h"
#include "net/endpoints/vuvo.h"

namespace Velnor::Vuvo2 {

// What is known of one cell of a room: what it is, and who has it. Each holds a setting's id, or 0.
struct VuvoHousingCell {
  static constexpr int64_t NewPlacementID = -1;  // something that has no setting yet
  DetectorCategory category{};
  bool IsOutDoor = false;
  int64_t PlacementInteriorId = 0, PlacementFlatInteriorId = 0, PlacementCharacterId = 0;
};

// The cells of a room: what fits where, and who may step where.
class VuvoHousingLayout {
 public:
  static constexpr int WallHeight = 5, OutdoorSize = 3;

  VuvoHousingLayout(int width, int length);
  const VuvoHousingCell* Find(CellAddress at) const;  // none outside, and in the corner of the walls
  std::vector<CellAddress> GetUnitCellAddressList(const InteriorUnit& unit) const;

  bool CanPlace(const InteriorUnit& unit) const;  // on its own surface; whatever it covers now counts as free
  void Place(const InteriorUnit& unit);           // wherever it stood before
  void Remove(const PlaceID& id);

  // Residents.
  bool PlaceCharacter(const PlaceID& id, CellAddress at);  // and gives back the cell that was reserved for it
  void SetMoveReservation(CellAddress at);                 // for the next step
  void ForgetMoveReservation(CellAddress at);
  bool CanMoveCharacter(CellAddress at) const;
  std::vector<CellAddress> GetCanPlaceFloorCellList() const;   // without furniture
  std::vector<CellAddress> GetCantPlaceFloorCellList() const;  // with it

 private:
  struct Placed {
    PlaceID ID;
    std::vector<CellAddress> cells;
  };
  VuvoHousingCell* Find(CellAddress at) { return const_cast<VuvoHousingCell*>(std::as_const(*this).Find(at)); }
  std::vector<CellAddress> FindCells(bool (*isMeant)(const VuvoHousingCell& cell)) const;
  void Mark(const InteriorUnit& unit, std::vector<CellAddress> at);

  int width, length;
  std::vector<VuvoHousingCell> cells;
  std::vector<Placed> placed;
  std::vector<CellAddress> reserved;
};

// Something of the table, or a person, at its place.
InteriorUnit CreateInteriorUnit(const PlaceID& id, InteriorCoordinate coordinate);
InteriorUnit CreateInteriorUnit(const Models::UserInteriorSetting& setting);

int KnownExtension(int extension);  // the largest one in place of a newer one

// Where a thing outdoors stands when the house has become larger by one step.
CellAddress MoveOutwards(CellAddress at, int extension);

// One furnished room.
class VuvoHousing {
 public:
  VuvoHousing(int id, std::string name, int extension);
  explicit VuvoHousing(const Models::GetUserAgitsResponse& house);  // the one that is shown now, without those who live there

  int ID = 0;
  std::string Name, ThemePrefabName = "1101";  // an empty room, until it gets a look that the tables know
  int Extension = 1;                // AppConst::VuvoExtendedSizes
  int64_t CurrentUserThemeId = 0;   // the owned thing that the room looks like
  int RoomSize = 0, LengthSize = 0;  // cells of its floor
  VuvoHousingLayout HousingLayout;

  const std::vector<InteriorUnit>& GetInteriors() const { return units; }
  const InteriorUnit* Get(const PlaceID& id) const;
  bool CanPlace(const InteriorUnit& unit) const { return HousingLayout.CanPlace(unit); }
  void Place(const InteriorUnit& unit);  // a theme changes the room's look
  void Remove(const PlaceID& id);
  std::vector<CellAddress> GetRandomEmptyCellList() const;  // the free floor without whoever stands there, each cell once
  MoveToResult DefaultSetting(const InteriorUnit& unit) const;  // where a new thing is first shown: near the middle, where it fits

  bool IsFull(SubCategory surface) const;     // as many things as a room of this size takes there
  bool HasFloorFor(const Size& thing) const;  // and two cells for everybody who may live here

 private:
  MoveToResult MiddleFor(const InteriorUnit& unit) const;

  std::vector<InteriorUnit> units;
};

}  // namespace Velnor::Vuvo2
