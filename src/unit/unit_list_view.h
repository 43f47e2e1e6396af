#pragma once
#include "ui/counting_label.h"
#include "ui/grid/unit_grid.h"

namespace Velnor {

NAMED_ENUM(MultiEditMode, None, Lock, Favorite, Sell)

// What a box of characters or stills says; the keys of its texts.
struct UnitListWords {
  const char *lock, *favorite, *sell;    // while many are chosen for it
  const char *lockRuns, *favoriteRuns;   // to whoever begins another edit meanwhile
  const char *count, *nobody;            // of those that are chosen; nobody is
};

// Around the cards of a box: buttons that turn the locks or the hearts of many at once, the room that there is, and the foot of a sale.
// Each edit is lit until it ends.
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
  MultiEditMode usual = MultiEditMode::None;  // what an edit ends in: a screen may be there for sales alone
  Observable<MultiEditMode> Mode{this, MultiEditMode::None};
  Stream<> OnFinish() const { return finish; }  // the edit shall end, and be saved

  void SetMultiEditMode(MultiEditMode next);
  void EndEdit() { SetMultiEditMode(usual); }
  void Mark(UnitMarks& marks, bool isChosen) const;  // what is chosen has been turned already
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
