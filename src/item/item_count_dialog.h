#pragma once
#include "datastore/item_data.h"
#include "dialog/dialog.h"
#include "ui/facts.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Asks how many pieces of an item to use for an upgrade, with a preview of the result.
struct ItemCountDialogParameter {
  Model::Item::ItemData Target;
  int Count = 0, LimitCount = 0;           // initial and maximum count
  std::function<Facts(int count)> Change;  // called for each change of the count; returns the new level and experience
};
class ItemCountDialogView : public VelnorDialogViewBase<ItemCountDialogParameter> {
 public:
  Stream<> OnClickDecision() const { return decisionButton->OnClick(); }
  Stream<> OnClickCancel() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  LAYOUT_OF(CustomDialogViewBase, ItemCountDialogView, icon, itemNameText, itemDescText, selectCountText, itemCountBeforeText,
            itemCountAfterText, before, after, beforeRateGauge, afterRateGauge, slider, addButton, add10Button, reduceButton,
            reduce10Button, resetButton, decisionButton, cancelButton);
  void OnStart() override;

 protected:
  void SetParameters(const ItemCountDialogParameter& parameter) override;

 private:
  void Set(int next);

  Ref<Image> icon;
  Ref<Label> itemNameText, itemDescText, selectCountText, itemCountBeforeText, itemCountAfterText;
  Ref<CharacterDataSender> before, after;
  Ref<Object> beforeRateGauge, afterRateGauge;
  Ref<Slider> slider;
  Ref<VelnorButton> addButton, add10Button, reduceButton, reduce10Button, resetButton, decisionButton, cancelButton;
  ItemCountDialogParameter shown;
  int count = 0, levelBefore = 0;
  Subscription imageLoad;
};

}  // namespace Velnor
