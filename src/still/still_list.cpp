/*
 * Fits the shared unit list screen to stills: looking at one opens its detail window, and the icon
 * marks gain an equipped flag.
 */
#include "still/still_detail_window.h"
#include "still/still_unit.h"

namespace Velnor {

// Inventory screen for stills.
class StillListPresenter : public UnitListPresenter<StillUnit> {
 public:
  LAYOUT_OF(UnitListPresenter, StillListPresenter);

 protected:
  void Look(const StillData& still) override { StillDetailWindowPresenter::OpenWindow({still.Id, !isSelling}).Forget(); }
  void Mark(const StillData& still, StillIconData& marks) override {
    UnitListPresenter::Mark(still, marks);
    // In any multi-edit mode the flag stays false, even for a still on a board.
    marks.isEquipped = *view->Mode == MultiEditMode::None && StillSelectableCheckEquip.holds(still);
  }
};

class StillListScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StillListScene);
};

}  // namespace Velnor
