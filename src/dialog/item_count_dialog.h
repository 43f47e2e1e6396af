#pragma once
#include "datastore/item_data.h"
#include "dialog/dialog.h"
#include "ui/facts.h"
#include "ui/reward.h"

namespace Velnor {

// How many of a material go into something that grows, and what comes of it. The screen knows the rules: it follows SelectCount and
// shows the new level with Refresh.
struct ItemCountDialogParameter {
  std::shared_ptr<const Model::Item::ItemData> Target;
  int NeedCount = 0;   // chosen so far
  int LimitCount = 0;  // at most
  int MaxLevel = 0;
  int BeforeLevel = 0, BeforeExp = 0, BeforeNextExp = 0;  // within the level
  int AfterLevel = 0, AfterExp = 0, AfterNextExp = 0;
};

class ItemCountDialogView : public VelnorDialogViewBase<ItemCountDialogParameter> {
 public:
  LAYOUT_OF(DialogView, ItemCountDialogView, before, after, beforeRateGauge, rewardIconView, itemNameText, itemDescText, selectCountText,
            itemCountBeforeText, itemCountAfterText, reduce10Button, reduceButton, addButton, add10Button, resetButton, cancelButton,
            decisionButton);
  const Observable<int>& SelectCount() const { return selectCount; }
  Stream<> OnClickDecisionButton() const { return decisionButton->OnClick(); }
  Stream<> OnClickCancel() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  void Refresh(const ItemCountDialogParameter& parameter) { SetParameters(parameter); }
  void OnStart() override;

 protected:
  void SetParameters(const ItemCountDialogParameter& parameter) override;

 private:
  void ShowCount();
  Ref<CharacterDataSender> before, after;
  Ref<Object> beforeRateGauge;  // hidden behind the new one once the level rises
  Ref<RewardIconView> rewardIconView;
  Ref<Label> itemNameText, itemDescText, selectCountText, itemCountBeforeText, itemCountAfterText;
  Ref<VelnorButton> reduce10Button, reduceButton, addButton, add10Button, resetButton, cancelButton, decisionButton;
  Observable<int> selectCount{this};
  int limitCount = 0, itemCount = 0;
};

}  // namespace Velnor
