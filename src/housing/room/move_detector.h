#pragma once
#include "engine/draw/canvas.h"
#include "engine/input/input.h"
#include "housing/view.h"

namespace Velnor::Vuvo2 {

// Placement grid: the cells on which the player can put an item. A touch moves the item there; then it follows the pointer.
// Scripts find cells by name: cell_3_4 on floor, ceiling and ground; left_3_2 and right_3_2 on walls, column from the back, row from below.
class MoveDetector : public Graphic, public IPointerDown, public IDrag {
 public:
  Subject<MoveToResult> OnMoveTo{this};  // sent after the view has moved

  void SetDefaultPosition(const MoveToResult& position, Ref<IInteriorView> view);  // also moves the view there and sends OnMoveTo
  void DisplayEnable(bool enable) { canPlace = enable; }                           // color of the covered cells: teal or red
  void Show() { object->SetActive(true); }
  void Hide() { object->SetActive(false); }
  void Destroy() { object->Destroy(); }

  void Draw(Batch& batch, const Rect& bounds) override;
  bool IsHit(Vec2 point) const override { return IsOn(PlaceAt(point)); }
  void OnPointerDown(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override { Follow(pointer, false); }

 private:
  friend class VuvoHousingView;
  void Initialize(SubCategory category, int roomSize);
  struct Place {  // column and row of a cell, from 1; on walls from the back corner and from below
    bool isRight = false;  // on the right wall
    int column = 0, row = 0;
  };
  struct Area {  // rectangle of cells
    Place first;
    int columns = 0, rows = 0;
    bool Has(const Place& place) const;
  };
  Place PlaceAt(Vec2 point) const;
  Place PlaceOf(const MoveToResult& moveTo) const;
  CellAddress AddressOf(const Place& place) const;
  bool IsOn(const Place& place) const;
  Area Covered(const MoveToResult& moveTo) const;
  void Follow(const Pointer& pointer, bool isPress);
  void MoveTo(const MoveToResult& moveTo);

  SubCategory category{};
  int width = 0, height = 0;  // columns and rows
  int inside = 0;             // outdoors: columns and rows of the room itself, which the grid leaves out; else 0
  std::vector<Place> places;
  std::shared_ptr<const Sprite> free, covered, refused;  // cells without the item; below it; below it where it doesn't fit
  Ref<IInteriorView> view;
  MoveToResult position, before;  // before: position when the touch began
  int gripColumn = 0, gripRow = 0;  // offset of the touched cell from the first covered one
  bool isHeld = false;     // by the first touch; a second one moves the camera instead
  bool canPlace = true;
};

}  // namespace Velnor::Vuvo2
