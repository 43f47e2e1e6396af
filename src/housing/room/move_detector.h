#pragma once
#include "engine/draw/canvas.h"
#include "engine/input/input.h"
#include "housing/view.h"

namespace Velnor::Vuvo2 {

// The cells on which something can be put down while it is moved by hand. A press puts it there, and then it follows the finger.
// A script finds them by name: cell_3_4 on floor, ceiling and ground; left_3_2 and right_3_2 on the walls, from the back and from below.
class MoveDetector : public Graphic, public IPointerDown, public IDrag {
 public:
  Subject<MoveToResult> OnMoveTo{this};  // the view stands there now

  void SetDefaultPosition(const MoveToResult& position, Ref<IInteriorView> view);  // puts it there, and says so
  void DisplayEnable(bool enable) { canPlace = enable; }                                       // what it covers is teal, or red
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
  struct Place {  // column and row, from 1 on; on walls from the back corner and from below
    bool isRight = false;  // the right one of the walls
    int column = 0, row = 0;
  };
  struct Area {  // from its first place on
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
  int width = 0, height = 0, inside = 0;  // inside: so many columns and rows belong to the room, outdoors
  std::vector<Place> places;
  std::shared_ptr<const Sprite> free, covered, refused;
  Ref<IInteriorView> view;
  MoveToResult position, before;  // before the finger came down
  int gripColumn = 0, gripRow = 0;  // the finger's cell, from the first one that is covered
  bool isHeld = false, canPlace = true;
};

}  // namespace Velnor::Vuvo2
