#include "still/still_detail_window.h"
#include "still/still_unit.h"

namespace Velnor {

// The still list: every still that the player has.
class StillListScene : public UnitListScene<StillUnit> {
 public:
  LAYOUT_OF(UnitListScene, StillListScene);

 protected:
  void Look(const StillData& still) override { StillDetailWindowPresenter::OpenWindow({still.Id, !isSelling}).Forget(); }
  void Mark(const StillData& still, StillMarks& marks) override {
    UnitListScene::Mark(still, marks);
    marks.isEquipped = *view->Mode == MultiEdit::None && StillSelectableCheckEquip.holds(still);
  }
};

}  // namespace Velnor
