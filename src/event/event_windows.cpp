#include "event/event_windows.h"

#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/event_window.h"
#include "dialog/reward_dialogs.h"
#include "home/profile.h"
#include "net/endpoints/event.h"
#include "ui/ranking.h"

namespace Velnor {

using Model::EventQuestDataStore;
using Model::GetDataStore;
using Models::EventRankingObject;

static int PointsOf(int scheduleId) { return GetDataStore<EventQuestDataStore>().GetTotalPoint(scheduleId); }

// ---------------------------------------------------------------- the ranking

struct EventRankingWindowParameter {
  int ScheduleId = 0;
  std::vector<EventRankingObject> TopRankings, MyRankings;
};

class EventRankingWindowView : public EventWindowViewBase<EventRankingWindowParameter> {
 public:
  LAYOUT_OF(EventWindowViewBase, EventRankingWindowView);

  void OnStart() override {
    EventWindowViewBase::OnStart();
    scrollView->OnInstantiateItem.Subscribe([](const Ref<Object>& row) {
      const auto view = row->Get<RankingScrollItemView>();
      view->OnClickItem().Subscribe([](const RankingScrollItemData& clicked) {
        GameManager::ChangeScene(SceneName::Profile, ProfileSceneArguments{.SelectUserId = clicked.UserId});
      }).AddTo(*view);
    }).AddTo(*this);
  }

 protected:
  void SetParameters(const EventRankingWindowParameter& next) override {
    parameter = next;
    ShowPoints(PointsOf(parameter.ScheduleId));
    ChangeType(0);
  }
  void ChangeType(int index) override {
    tabs->Select(index);
    const auto& rankings = index ? parameter.MyRankings : parameter.TopRankings;
    ShowRows(std::vector<RankingScrollItemData>(rankings.begin(), rankings.end()));
    const auto own = std::ranges::find(rankings, *GetDataStore<Model::UserDataStore>().UserId, &EventRankingObject::UserId);
    if (index) ScrollToOwn(static_cast<int>(own - rankings.begin()), static_cast<int>(rankings.size()));
  }

 private:
  EventRankingWindowParameter parameter;
};

Task<> EventRankingWindowPresenter::OpenWindow(Ref<QuestModelBase> model, Models::EventQuestSchedule schedule) {
  const auto reply = co_await model->RequestGetEventRankings(schedule.Id);
  if (reply) co_await CustomDialog<EventRankingWindowView>::Show({schedule.Id, reply->EventRankingObjects, reply->EventMyRankingObjects});
}

// ---------------------------------------------------------------- the rewards

// A reward, and what it is for.
struct EventPointRewardData {
  std::string Condition;
  CommonItem Reward;
  bool IsCompleted = false;
};

class PointRewardScrollItemView : public TypedViewBase<EventPointRewardData> {
 public:
  Ref<Label> pointText, itemNameText, itemCountText;
  Ref<RewardIconView> rewardIconView;
  Ref<Object> completedImage;
  LAYOUT_OF(ViewBase, PointRewardScrollItemView, pointText, itemNameText, itemCountText, rewardIconView, completedImage);

  void Refresh(const EventPointRewardData& data) override {
    reward = data.Reward;
    pointText->text = data.Condition;
    itemNameText->text = RewardUtility::MakeDispItemName(reward);
    itemCountText->text = TextManager::Format("COMMON_COUNT", reward.ItemCount);
    rewardIconView->Refresh(reward, false);
    completedImage->SetActive(data.IsCompleted);
  }
  void OnStart() override {
    TypedViewBase::OnStart();
    object->Get<VelnorButton>()->OnLongPress().Subscribe([this] { RewardDialogs::ShowDetails(reward).Forget(); }).AddTo(*this);
  }

 private:
  CommonItem reward;
};

class EventRewardWindowView : public EventWindowViewBase<Models::EventQuestSchedule> {
 public:
  Ref<Object> rankingTab;
  LAYOUT_OF(EventWindowViewBase, EventRewardWindowView, rankingTab);

 protected:
  void SetParameters(const Models::EventQuestSchedule& next) override {
    schedule = next;
    ShowPoints(PointsOf(schedule.Id));
    rankingTab->SetActive(schedule.IsRanking);
    ChangeType(0);
  }
  void ChangeType(int index) override {
    tabs->Select(index);
    ShowRows(index ? EventRankingRewards() : EventPointRewards());
  }

 private:
  std::vector<EventPointRewardData> EventPointRewards() const {
    auto& store = GetDataStore<EventQuestDataStore>();
    const auto* granted = store.UserEventQuestRewardHistories->Find(schedule.Id);
    store.SaveReceivableRewardCount(schedule.Id, granted ? static_cast<int>(granted->size()) : 0);
    std::vector<EventPointRewardData> rows;
    for (auto& reward : *store.EventQuestRewards) {
      if (reward.EventQuestScheduleId != schedule.Id) continue;
      const bool isCompleted = granted && std::ranges::count(*granted, reward.Id, &Models::UserEventRewardHistory::EventQuestRewardId);
      rows.push_back({TextManager::Format("EVENT_REWARD_WINDOW_POINT", reward.TotalPoint),
                      {reward.CategoryId, reward.ReferenceId, reward.ItemCount}, isCompleted});
    }
    return rows;
  }
  std::vector<EventPointRewardData> EventRankingRewards() const {
    std::vector<EventPointRewardData> rows;
    for (auto& reward : *GetDataStore<EventQuestDataStore>().EventRankingRewards) {
      if (reward.EventQuestScheduleId != schedule.Id) continue;
      const int best = reward.UpperLimitRank, worst = reward.LowerLimitRank;
      rows.push_back({best == worst ? TextManager::Format("COMMON_RANKING", best)
                      : worst < 1   ? TextManager::Format("EVENT_REWARD_WINDOW_RANKS_FROM", best)
                                    : TextManager::Format("EVENT_REWARD_WINDOW_RANKS", best, worst),
                      {reward.CategoryId, reward.ReferenceId, reward.ItemCount}});
    }
    return rows;
  }

  Models::EventQuestSchedule schedule;
};

Task<> EventRewardWindowPresenter::OpenWindow(Models::EventQuestSchedule schedule) {
  return CustomDialog<EventRewardWindowView>::Show(std::move(schedule));
}

}  // namespace Velnor
