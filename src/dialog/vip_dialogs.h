#pragma once
#include "dialog/reward_dialogs.h"

// What the player's VIP class brings.
namespace Velnor {

// The key of a locker in the bathhouse, with the class on it.
class VipClassIconView : public TypedViewBase<int> {
 public:
  Ref<Image> classBase, classIcon;
  LAYOUT_OF(ViewBase, VipClassIconView, classBase, classIcon);
  void Refresh(const int& level) override;

 private:
  Subscription basePicture, iconPicture;
};

struct VipClassupDialogParameter {
  int CurrentVipLevel = 0, NextVipLevel = 0;  // before and after
  int AchieveCrystalCount = 0;                // paid ones, with which it was reached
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

// Tells of a new class, once, whoever asks first. Nothing when there is none.
Task<> ShowClassUpDialog();

}  // namespace Velnor
