/*
 * Fills and animates the event point blocks of a result. Setup stores the numbers, builds one box
 * per reward and hides the blocks; each later step reveals its own block, either counting up or at
 * its final value.
 */
#include "battle/result/result_event.h"

#include "common/text_manager.h"
#include "datastore/event_quest_data_store.h"
#include "engine/scene/template.h"

namespace Velnor::Battle {

void ResultEventDetailView::Setup(int scheduleId, const SavedQuest& saved) {
  const auto& events = Model::GetDataStore<Model::EventQuestDataStore>();
  gainPoint = saved.EventPoint;
  totalPoint = events.GetTotalPoint(scheduleId);
  nextRewardPoint = events.GetNextRewardScore(scheduleId);
  // Emptying the list first lets Setup run again without keeping boxes of an earlier result.
  for (auto& reward : std::exchange(rewards, {})) reward->object->Destroy();
  rewardItem->object->SetActive(false);
  for (auto& item : saved.EventRewards) {
    rewards.push_back(Copy(*rewardItem->object, rewardItem->object->Parent()).Get<ResultDropItemIconView>());
    rewards.back()->Show(item);
  }
  nothingText->SetActive(rewards.empty());
  for (auto& block : {gainBlock, totalBlock, rewardBlock, nextBlock}) block->object->SetActive(false);
}

void ResultEventDetailView::ShowPoint(const Ref<CanvasGroup>& block, const Ref<Label>& text, int point) {
  block->object->SetActive(true);
  text->text = TextManager::Format("EVENT_REWARD_WINDOW_POINT", point);
}

Task<> ResultEventDetailView::PlayPointAnimation(Ref<CanvasGroup> block, Ref<Label> text, int point) {
  constexpr float textCountUpSpeed = 2;  // duration in seconds
  // Counts from 0 to the full value: with 300 points, a share of 0.5 shows 150.
  co_await Tween(this, textCountUpSpeed,
                 [=](float share) { ShowPoint(block, text, ToInt(static_cast<float>(point) * share)); });
}

Task<> ResultEventDetailView::OpenRewardItem() {
  rewardBlock->object->SetActive(true);
  for (auto& reward : rewards) {
    reward->object->SetActive(true);
    reward->Play().Forget();
    // Boxes start 0.8 s apart without waiting for their clips; three rewards take 2.4 s, including
    // the delay after the last.
    co_await Delay(0.8f);
  }
}

void ResultEventDetailView::CancelRewardItem() {
  rewardBlock->object->SetActive(true);
  for (auto& reward : rewards) {
    reward->object->SetActive(true);
    reward->Settle();
  }
}

}  // namespace Velnor::Battle
