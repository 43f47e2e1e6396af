/*
 * Shows one login bonus board with its reward icons, an animated stamp on today's icon and tabs
 * for longer bonuses. Show stores the day and items that ShowWeek reads, loads the images behind a
 * blocking view, reveals the board and returns once the player closes it. Days count from 1, but
 * items, weeks and icons from 0.
 */
#include "home/login_bonus.h"

#include "common/constants.h"
#include "common/text_manager.h"
#include "core/loading_manager.h"
#include "engine/draw/deferred_images.h"
#include "media/sound_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

void LoginBonusIconView::SetData(const LoginBonusItem& item, int getDay, bool isTodayStamped) {
  object->SetActive(true);
  const CommonItem reward = ToItem(item);
  rewardIcon->Refresh({.Category = AppConst::Category(item.CategoryId), .ReferenceId = item.ReferenceId, .IsShowBackground = false});
  dayText->text = TextManager::Format("LOGIN_BONUS_DAY", item.LoginCount);
  if (nameText) nameText->text = RewardUtility::MakeDispItemName(reward);
  numText->text = Format("x{0:N0}", item.ItemCount);
  // With getDay 3, day 2 is received and day 4 isn't; day 3 depends on whether its stamp is
  // already down.
  const bool isReceived = item.LoginCount < getDay || (item.LoginCount == getDay && isTodayStamped);
  getIcon->alpha = isReceived;
  // Undoes the scale that an interrupted Stamp may have left, since the icons are reused for other
  // weeks and boards.
  getIcon->object->transform.scale = {1, 1, 1};
  grayout->SetActive(isReceived);
}

Tween LoginBonusIconView::Stamp() {
  getIcon->object->transform.scale = {10, 10, 1};
  return Sequence(this)
      .Append(Fade(getIcon, 1, 0.2f))
      .Join(Scale(getIcon->object, 0.7f, 0.2f).OnComplete([this] { grayout->SetActive(true); }))
      .Append(Scale(getIcon->object, 1, 0.15f))
      .Join(Shake(object, 4, 0.15f))
      .OnComplete([] { PlaySE(SEType::SeCmSet); });
}

void LoginBonusPresenter::Initialize() {
  view->SetActive(false);
  if (weekButtonGroup) {
    weekButtonGroup->OnClickTab().Subscribe([this](int week) {
      // Finishes the animation first, as it would otherwise go on over an icon that now shows
      // another week.
      if (stamp.IsPlaying()) stamp.Complete();
      ShowWeek(week, true);
    }).AddTo(*this);
  }
}

void LoginBonusPresenter::ShowWeek(int week, bool isTodayStamped) {
  isStamped = isTodayStamped;
  if (weekButtonGroup) weekButtonGroup->Select(week);
  for (int i = 0; i < Days(); ++i) {
    // With 7 days per week, week 1 and i 2 give index 9. Icons beyond the last item are hidden.
    const std::size_t place = week * Days() + i;
    if (place < items.size()) iconViews[i]->SetData(items[place], getDay, isTodayStamped);
    else iconViews[i]->Hide();
  }
}

Task<> LoginBonusPresenter::Show(std::string imagePath, int day, std::vector<LoginBonusItem> rewards) {
  getDay = day;
  items = std::move(rewards);
  if (getDay < 1 || getDay > static_cast<int>(items.size()))
    throw InvalidOperation(Engine::Format("the login bonus {0} has no day {1}", imagePath, getDay));

  Subscription waiting = LoadingManager::CreateConnectingNoMessageTypeView();  // blocks the home screen while loading
  isImageLoaded = false;
  imageLoad = LoginBonusLoader::LoadLoginBonusImage(imagePath, [this](auto& sprite) {
    bgImage->sprite = sprite;
    bgImage->object->SetActive(bool(sprite));
    // Set even if the sprite is null, so that the wait below ends without an image too.
    isImageLoaded = true;
  });
  co_await WaitUntil([this] { return isImageLoaded; });
  co_await LoadDeferredImages(view);
  const int week = (getDay - 1) / Days();
  if (weekButtonGroup) {
    // Rounds up: with 7 days per week, 8 items need 2 weeks.
    const int weeks = (static_cast<int>(items.size()) + Days() - 1) / Days();
    weekButtonGroup->object->SetActive(weeks > 1);
    const auto tabs = weekButtonGroup->object->AllInChildren<VelnorRadioButton>();
    for (int i = 0; i < static_cast<int>(tabs.size()); ++i) tabs[i]->object->SetActive(i < weeks);
  }
  ShowWeek(week, false);
  // Waits at most one second for the icons, then shows the board anyway.
  co_await FirstOf(WaitUntil([this] { return std::ranges::all_of(iconViews, [](auto& one) { return one->IsIconLoaded(); }); }), Delay(1));
  const Subscription hidden([view = view] { if (view) view->SetActive(false); });
  view->SetActive(true);
  // Released only when the board is visible, so the home screen can't be clicked in between.
  waiting.Dispose();
  // The values match the order of the tasks in FirstOf.
  enum { Skip, Next };
  const auto wait = [this](Task<> until) {
    return FirstOf(skipButton->OnClick().First(), nextButton->OnClick().First(), std::move(until));
  };
  const int early = co_await wait(Delay(0.5f));
  if (early == Skip) co_return;
  if (!isStamped) {  // already stamped if the player has opened another week
    stamp = iconViews[(getDay - 1) % Days()]->Stamp();
    // An early click on next skips this wait, and the stamp is completed at once below.
    if (early != Next && co_await wait(stamp.End()) == Skip) {
      stamp.Kill();
      co_return;
    }
    if (stamp.IsPlaying()) stamp.Complete();
  }
  co_await FirstOf(skipButton->OnClick().First(), nextButton->OnClick().First());
}

}  // namespace Velnor
