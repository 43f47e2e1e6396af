#pragma once
#include "dialog/reward_dialogs.h"

// Dialogs about the player's VIP level.
namespace Velnor {

// Icon of a VIP level, in the shape of a locker key.
class VipClassIconView : public TypedViewBase<int> {
 public:
  Ref<Image> classBase, classIcon;
  LAYOUT_OF(ViewBase, VipClassIconView, classBase, classIcon);
  void Refresh(const int& level) override;

 private:
  Subscription baseLoad, iconLoad;
};

struct VipClassupDialogParameter {
  int CurrentVipLevel = 0, NextVipLevel = 0;  // before and after
  int AchieveCrystalCount = 0;                // paid crystals that the new level requires
  std::vector<RewardLine> ClassupRewardItemList;
};
class VipClassupDialogView : public ClosableDialogViewBase<VipClassupDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VipClassupDialogView, message, beforeClassIconView, afterClassIconView, scrollView);

 protected:
  void SetParameters(const VipClassupDialogParameter& parameter) override;

 private:
  Ref<Label> message;
  Ref<VipClassIconView> beforeClassIconView, afterClassIconView;
  Ref<InfiniteScrollView> scrollView;
};

// Announces a new VIP level once. Does nothing if there is none.
Task<> ShowClassUpDialog();

}  // namespace Velnor
