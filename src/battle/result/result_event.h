/*
 * Declares the view for the event points of a result. Setup must come first, as the other methods
 * read the numbers and boxes it stores. Each step then has an animated form that can be awaited
 * and a Cancel form that shows its end state at once, both working on the same block.
 */
#pragma once
#include "battle/result/result_views.h"

namespace Velnor::Battle {

// Event points of a result: gained points, total, rewards reached, and points left to the next reward.
class ResultEventDetailView : public ViewBase {
 public:
  Ref<Label> gainPointText, totalPointText, nextRewardPointText;
  Ref<CanvasGroup> gainBlock, totalBlock, rewardBlock, nextBlock;
  Ref<ResultDropItemIconView> rewardItem;  // template, copied for each reward
  Ref<Object> nothingText;
  LAYOUT_OF(ViewBase, ResultEventDetailView, gainPointText, totalPointText, nextRewardPointText, gainBlock, totalBlock,
            rewardBlock, nextBlock, rewardItem, nothingText);

  void Setup(int scheduleId, const SavedQuest& saved);
  Task<> PlayGainPointAnimation() { return PlayPointAnimation(gainBlock, gainPointText, gainPoint); }
  Task<> PlayCumulativeGainPointAnimation() { return PlayPointAnimation(totalBlock, totalPointText, totalPoint); }
  Task<> OpenRewardItem();
  Task<> PlayNextRewardPointAnimation() { return PlayPointAnimation(nextBlock, nextRewardPointText, nextRewardPoint); }
  void CancelGainPoint() { ShowPoint(gainBlock, gainPointText, gainPoint); }
  void CancelCumulativeGainPoint() { ShowPoint(totalBlock, totalPointText, totalPoint); }
  void CancelRewardItem();
  void CancelNextRewardPoint() { ShowPoint(nextBlock, nextRewardPointText, nextRewardPoint); }

 private:
  // Takes its references by value, since the coroutine keeps using them after the caller has
  // returned.
  Task<> PlayPointAnimation(Ref<CanvasGroup> block, Ref<Label> text, int point);
  static void ShowPoint(const Ref<CanvasGroup>& block, const Ref<Label>& text, int point);
  // Set by Setup; the animated and immediate forms both read these, so they end on the same
  // number.
  int gainPoint = 0, totalPoint = 0, nextRewardPoint = 0;
  std::vector<Ref<ResultDropItemIconView>> rewards;
};

}  // namespace Velnor::Battle
