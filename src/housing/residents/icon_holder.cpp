/*
 * Decides what is seen over a resident's head: an icon for an event or a reward, a speech bubble,
 * or a rising reward. Timers and setters change the state and then call ShowIcons, which works out
 * the icons from it; neither is on while a bubble is open. The counter spoken links a bubble to
 * the coroutine waiting for it: opening another one or closing it raises the counter, and the wait
 * in Say ends.
 */
#include "housing/residents/icon_holder.h"

#include "common/constants.h"
#include "common/text_manager.h"

namespace Velnor::Vuvo2 {

static constexpr float turnSeconds = 2, messageSeconds = 5;  // how long each icon and a speech bubble are shown
static constexpr float longestLine = 300;                    // wider messages get a line break
static constexpr Vec2 margins{48, 22};                       // of the speech bubble, both sides together

// Inserts a line break after a punctuation mark, as near to the middle as possible, preferably not after a comma.
static std::string InTwoLines(std::string text) {
  static constexpr std::string_view pauses[] = {"、", "。", "！", "？", "　"};
  // Each of these marks takes three bytes in UTF-8. Comparing three bytes at any offset is enough,
  // since a mark can't match in the middle of other characters.
  const auto isPause = [&](std::size_t at) { return std::ranges::count(pauses, std::string_view(text).substr(at, 3)) > 0; };
  std::size_t best = 0, shortest = text.size();
  for (std::size_t at = 3; at + 3 < text.size(); ++at) {
    // Breaks only after the last of several marks, so they stay together on the first line.
    if (!isPause(at - 3) || isPause(at)) continue;
    // The longer line's length in bytes, plus 9 after a comma. In a text of 60 bytes, a comma
    // ending at 30 gives 39 and a full stop ending at 24 gives 36, so the full stop wins; one
    // ending at 18 would give 42 and lose.
    const std::size_t length = std::max(at, text.size() - at) + (text.compare(at - 3, 3, pauses[0]) ? 0 : 9);
    if (length < shortest) shortest = length, best = at;
  }
  // Zero means that no suitable mark was found, and the text stays on one line.
  return best ? text.insert(best, "\n") : text;
}

void EventIconHolder::SetDue(bool event, bool reward) {
  // Called in each frame, so unchanged values end here.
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
  if (messageLeft > 0 && (messageLeft -= DeltaTime()) <= 0) ExitMessage();
  if ((time += DeltaTime()) < turnSeconds) return;
  time = 0;
  isRewardsTurn = !isRewardsTurn;
  ShowIcons();
}

void EventIconHolder::ShowIcons() {
  // If both are due, the icons take turns; if only one is due, it stays on whatever the turn.
  const bool areShown = !isViewMode && !message->IsActive() && !rising, isReward = hasReward && (isRewardsTurn || !hasEvent);
  rewardIcon->object->SetActive(areShown && isReward);
  eventIcon->object->SetActive(areShown && hasEvent && !isReward);
}

Task<> EventIconHolder::Say(std::string text) {
  // A later message or ExitMessage changes the counter, which ends the wait below.
  const int own = ++spoken;
  messageText->text = text;
  if (messageText->PreferredSize().x > longestLine) messageText->text = InTwoLines(text);
  // Measured again, since a line break changes the size.
  message->SetSize(messageText->PreferredSize() + margins);
  messageLeft = messageSeconds;
  message->SetActive(true);
  ShowIcons();
  co_await WaitUntil([=, this] { return spoken != own; });
}

void EventIconHolder::ExitMessage() {
  ++spoken;
  messageLeft = 0;
  message->SetActive(false);
  ShowIcons();
}

Task<> EventIconHolder::WaitUntilVisible() {
  co_await WaitUntil([this] { return !isViewMode && object->IsActiveInTree(); });
}

void EventIconHolder::KeepOnScreen(float x, float edge) {
  // With an edge of 500 and a bubble 200 wide, furthest is 388 and side is 70. A head at 430
  // shifts the bubble by -42; one at 480 would need -92 but gets -70.
  const float half = message->Size().x / 2, furthest = std::max(0.0f, edge - half - 12);
  const float side = std::max(0.0f, half - 30);  // keeps the tip below the bubble
  const float shift = std::clamp(std::clamp(x, -furthest, furthest) - x, -side, side);
  message->transform.position.x = shift;
  // Moves against the bubble, so the tip stays over the head.
  tip->transform.position.x = -shift;
}

Task<> EventIconHolder::DisplayGainRewards(GainRewards rewards) {
  std::vector<CommonItem> shown;
  if (rewards.Currency > 0)
    shown.push_back({.CategoryId = static_cast<int>(AppConst::Category::Currency),
                     .ReferenceId = static_cast<int>(AppConst::CurrencyId::Gold),
                     .ItemCount = rewards.Currency});
  // Of the items, just the first is shown, after the currency if there is any.
  if (!rewards.Items.empty()) shown.push_back(rewards.Items[0]);
  for (auto& reward : shown) {
    rising = &Copy(*gain);
    ShowIcons();
    rising->GetInChildren<RewardIconView>()->Refresh({.Category = AppConst::Category(reward.CategoryId),
                                                      .ReferenceId = reward.ReferenceId,
                                                      .IsShowBackground = false,
                                                      .IsShowRarity = false});
    rising->Find("amount")->Get<Label>()->text = Format("+ {0}", reward.ItemCount);
    for (auto& graphic : rising->AllInChildren<Graphic>()) graphic->sortingOrder = message->Get<Graphic>()->sortingOrder;
    rising->SetActive(true);
    // Waits for the end of the animation, so that rewards rise one after the other.
    co_await rising->Get<Timeline>()->Play("reward_rise");
    rising->DetachAndDestroy();
  }
  ShowIcons();
}

}  // namespace Velnor::Vuvo2
