#pragma once
#include "ui/counting_label.h"
#include "ui/grid/unit_grid.h"

namespace Velnor {

NAMED_ENUM(MultiEditMode, None, Lock, Favorite, Sell)

// Text keys of the inventory screens for characters and stills.
struct UnitListWords {
  const char *lock, *favorite, *sell;    // instructions in each mode
  const char *lockRuns, *favoriteRuns;   // errors if another mode is requested while units are being locked or marked as favorites
  const char *count, *noneSelected;      // number of units selected for sale; error if there are none
};

// Controls of an inventory screen: buttons to lock, mark or sell several units, the used and available slots, and the footer for sales. The
// button of the current mode is highlighted.
class UnitListView : public ViewBase {
 public:
  Ref<VelnorButton> lockMultiButton, favoriteMultiButton, sellMultiButton, inventoryPlusButton, sellExecuteButton, sellSettingButton,
      cancelButton;
  Ref<Object> inventoryObj, multiButtons, sellBar;
  Ref<Label> inventoryText, informationMessage, selectedCountText;
  Ref<CountingLabel> sellMoneyText;
  LAYOUT_OF(ViewBase, UnitListView, lockMultiButton, favoriteMultiButton, sellMultiButton, inventoryPlusButton, sellExecuteButton,
            sellSettingButton, cancelButton, inventoryObj, multiButtons, sellBar, inventoryText, informationMessage, selectedCountText,
            sellMoneyText);

  const UnitListWords* words = nullptr;
  MultiEditMode usual = MultiEditMode::None;  // mode after an edit; Sell on screens that only serve to sell
  Observable<MultiEditMode> Mode{this, MultiEditMode::None};
  Stream<> OnFinish() const { return finish; }  // the player ends the current mode: its changes are to be saved

  void SetMultiEditMode(MultiEditMode next);
  void EndEdit() { SetMultiEditMode(usual); }
  void Mark(UnitMarks& marks, bool isChosen) const;  // previews the new lock or favorite flag of selected units
  void SetInventoryNum(int count, int limit);
  void SetSelectedCount(int count);
  void SetSellMoney(int gold) { sellMoneyText->Set(gold); }
  void OnStart() override;

 private:
  void Toggle(MultiEditMode next);
  Subject<> finish{this};
  Subscription backKey;
};

}  // namespace Velnor
