#pragma once
#include "engine/motion/tween.h"
#include "net/records.h"
#include "ui/reward.h"
#include "ui/tabs.h"

namespace Velnor {

using Server::Models::LoginBonusItem;

// One day's reward of a login bonus. Received ones have a stamp.
class LoginBonusIconView : public ViewBase {
 public:
  void SetData(const LoginBonusItem& item, int getDay, bool isTodayStamped);
  void Hide() { object->SetActive(false); }
  bool IsIconLoaded() const { return !object->IsActive() || rewardIcon->IsIconLoaded(); }
  Tween Stamp();
  LAYOUT_OF(ViewBase, LoginBonusIconView, dayText, nameText, numText, getIcon, grayout, rewardIcon);

 private:
  Ref<Label> dayText, nameText, numText;
  Ref<CanvasGroup> getIcon;
  Ref<Object> grayout;
  Ref<RewardIconView> rewardIcon;
};

// Full-screen board of a login bonus: shows the rewards of a week, or only today's, and stamps today's.
class LoginBonusPresenter : public PresenterBase {
 public:
  Task<> Show(std::string imagePath, int getDay, std::vector<LoginBonusItem> items);  // completes when the player closes it
  LAYOUT_FIELDS(PresenterBase, view, bgImage, skipButton, nextButton, weekButtonGroup, iconViews)

 protected:
  void Initialize() override;

 private:
  void ShowWeek(int week, bool isTodayStamped);
  int Days() const { return static_cast<int>(iconViews.size()); }  // rewards per page

  Ref<Object> view;
  Ref<Image> bgImage;
  Ref<VelnorButton> skipButton, nextButton;
  Ref<TabButtonGroup> weekButtonGroup;  // null: shows only today's reward
  std::vector<Ref<LoginBonusIconView>> iconViews;

  int getDay = 0;
  std::vector<LoginBonusItem> items;
  bool isImageLoaded = false, isStamped = false;
  Subscription imageLoad;
  Tween stamp;
};
class LoginBonusDayPresenter : public LoginBonusPresenter {
 public:
  LAYOUT_OF(LoginBonusPresenter, LoginBonusDayPresenter);
};
class LoginBonusWeekPresenter : public LoginBonusPresenter {
 public:
  LAYOUT_OF(LoginBonusPresenter, LoginBonusWeekPresenter);
};

}  // namespace Velnor
