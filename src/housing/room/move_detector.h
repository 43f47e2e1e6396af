#pragma once
#include "housing/view.h"

namespace Velnor::Vuvo2 {

// The cells on which something can be put down while it is moved by hand. A press puts it there, and it follows the finger.
// A script finds them by name: cell_3_4 on floor, ceiling and outdoors, left_3_2 and right_3_2 on the walls, from the back and from below.
class MoveDetector : public ViewBase {
 public:
  Subject<MoveToResult> OnMoveTo{this};  // the view stands there now

  void SetDefaultPosition(const MoveToResult& position, Ref<IInteriorView> view);  // puts it there, and says so
  void DisplayEnable(bool canPlace);                                             // what it covers is teal, or red
  void Show() { object->SetActive(true); }
  void Hide() { object->SetActive(false); }
  void Destroy() { object->Destroy(); }
  LAYOUT_OF(ViewBase, MoveDetector);

 private:
  friend class VuvoHousingView;
  friend class SurfaceGrid;
  void Press(DetectorCategory surface, CellAddress at, bool isFirst);
  void MoveTo(const MoveToResult& position);

  std::vector<Ref<class SurfaceGrid>> surfaces;
  Ref<IInteriorView> view;
  CellAddress grip;  // the finger's cell, from the first one that is covered
};

}  // namespace Velnor::Vuvo2
