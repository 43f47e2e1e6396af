#include "housing/residents/icon_holder.h"

#include "common/text_manager.h"

namespace Velnor::Vuvo2 {

static constexpr float turnSeconds = 2, wordsSeconds = 5;
static constexpr float longestLine = 300, wordsSpare = 40;
static constexpr Vec2 margins{48, 22};

void EventIconHolder::SetDue(bool event, bool reward) {
  if (event == hasEvent && reward == hasReward) return;
  hasEvent = event;
  hasReward = reward;
  ShowIcons();
}

void EventIconHolder::SetView(bool viewMode) {
  isViewMode = viewMode;
  ExitMessage();
}

void EventIconHolder::OnFrame() {
  VorbexBase::OnFrame();
  if (wordsLeft > 0 && (wordsLeft -= FrameTime()) <= 0) ExitMessage();
  if ((time += FrameTime()) < turnSeconds) return;
  time = 0;
  isRewardsTurn = !isRewardsTurn;
  ShowIcons();
}

void EventIconHolder::ShowIcons() {
  const bool areShown = !isViewMode && !message->IsActive() && !rising, isReward = hasReward && (isRewardsTurn || !hasEvent);
  rewardIcon->object->SetActive(areShown && isReward);
  eventIcon->object->SetActive(areShown && hasEvent && !isReward);
}

Task<> EventIconHolder::Say(std::string text) {
  const int own = ++spoken;
  words->text = text;
  const float length = words->PreferredSize().x;
  message->SetSize(words->PreferredSize(length > longestLine ? length / 2 + wordsSpare : length) + margins);  // two lines of a length
  wordsLeft = wordsSeconds;
  message->SetActive(true);
  ShowIcons();
  co_await WaitUntil([=, this] { return spoken != own; });
}

void EventIconHolder::ExitMessage() {
  ++spoken;
  wordsLeft = 0;
  message->SetActive(false);
  ShowIcons();
}

Task<> EventIconHolder::DisplayGainRewards(GainRewards rewards) {
  std::vector<CommonItem> shown;
  if (rewards.Currency > 0)
    shown.push_back({.CategoryId = static_cast<int>(AppConst::Category::Currency),
                     .ReferenceId = static_cast<int>(AppConst::CurrencyId::Gold),
                     .ItemCount = rewards.Currency});
  if (!rewards.Items.empty()) shown.push_back(rewards.Items[0]);
  for (auto& reward : shown) {
    rising = &Copy(*gain);
    ShowIcons();
    rising->GetBelow<RewardIconView>()->Refresh({.Category = AppConst::Category(reward.CategoryId),
                                                 .ReferenceId = reward.ReferenceId,
                                                 .IsShowBackground = false,
                                                 .IsShowRarity = false});
    rising->Find("amount")->Get<Label>()->text = TextManager::Format("COMMON_PLUS_SET_COMMA", reward.ItemCount);
    for (auto& graphic : rising->AllBelow<Graphic>()) graphic->sortingOrder = message->Get<Graphic>()->sortingOrder;
    rising->SetActive(true);
    co_await rising->Get<Timeline>()->Play("reward_rise");
    rising->DestroyAtOnce();
  }
  ShowIcons();
}

}  // namespace Velnor::Vuvo2
