/*
 * Fills two dialogs of an event: one lists players by rank, the other the rewards for points and
 * ranks. Each OpenWindow() hands its data to CustomDialog, whose view stores it in SetParameters()
 * and starts with tab 0. ChangeType() rebuilds the rows with the help of that stored copy, so
 * SetParameters() has to store it first. Rankings are requested before the dialog opens, while
 * points and reward rows are read from the event data store.
 */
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

// ---------------------------------------------------------------- ranking

struct EventRankingWindowParameter {
  int ScheduleId = 0;
  std::vector<EventRankingObject> TopRankings, MyRankings;
  bool IsRanked = false;
};

// In the order of the tabs, because ChangeType() casts a tab's index to this type: 0 is
// RankingTop, 1 is MyRank.
NAMED_ENUM(EventRankingWindowTabType, RankingTop, MyRank)

class EventRankingWindowView : public EventWindowViewBase<EventRankingWindowParameter> {
 public:
  Ref<Label> title;
  LAYOUT_OF(EventWindowViewBase, EventRankingWindowView, title);

  void OnStart() override {
    EventWindowViewBase::OnStart();
    scrollView->OnClickItem<RankingScrollItemView>([](auto& row) {
      GameManager::ChangeScene(SceneName::Profile, ProfileSceneArguments{.SelectUserId = row.Shown().UserId});
    });
  }

 protected:
  void SetParameters(const EventRankingWindowParameter& next) override {
    parameter = next;
    // Sorts the view's own copies by rank. ChangeType() relies on it, because it passes a position
    // in the list as the position of the row.
    for (auto* rankings : {&parameter.TopRankings, &parameter.MyRankings}) std::ranges::sort(*rankings, {}, &EventRankingObject::Rank);
    title->text = Text(parameter.IsRanked ? "EVENT_RANKING_WINDOW_RANKING_REWARD" : "EVENT_RANKING_WINDOW_POINT_REWARD");
    ShowPoints(PointsOf(parameter.ScheduleId));
    ChangeType(0);
  }
  void ChangeType(int index) override {
    tabs->Select(index);
    const bool isOwn = EventRankingWindowTabType(index) == EventRankingWindowTabType::MyRank;
    const auto& rankings = isOwn ? parameter.MyRankings : parameter.TopRankings;
    ShowRows(std::vector<RankingScrollItemData>(rankings.begin(), rankings.end()));
    // Finds the player's row: the third of five gives position 2 and size 5. Without such a row,
    // find() returns the end, and the position equals the size.
    const auto ownRow = std::ranges::find(rankings, *GetDataStore<Model::UserDataStore>().UserId, &EventRankingObject::UserId);
    if (isOwn) ScrollToOwn(static_cast<int>(ownRow - rankings.begin()), static_cast<int>(rankings.size()));
  }

 private:
  EventRankingWindowParameter parameter;
};

// Takes its arguments by value, because the coroutine still needs the schedule after the request
// has suspended it. Without a reply no dialog opens and the task simply ends.
Task<> EventRankingWindowPresenter::OpenWindow(Ref<QuestModelBase> model, Models::EventQuestSchedule schedule) {
  const auto reply = co_await model->RequestGetEventRankings(schedule.Id);
  if (!reply) co_return;
  co_await CustomDialog<EventRankingWindowView>::Show(
      {schedule.Id, reply->EventRankingObjects, reply->EventMyRankingObjects, bool(reply->UserEventRankingObject)});
}

// ---------------------------------------------------------------- rewards

// Rewards for a number of points, or for a range of ranks.
struct EventPointRewardData {
  int TotalPoint = 0, UpperLimitRank = 0, LowerLimitRank = 0;  // best and last rank; LowerLimitRank 0: open-ended
  std::vector<CommonItem> Rewards;
  bool IsCompleted = false;
};

class PointRewardScrollItemView : public TypedViewBase<EventPointRewardData> {
 public:
  Ref<Label> pointText;
  Ref<RankingIconImageAndText> rankingIcon;
  std::vector<Ref<RewardLineView>> rewardViews;
  Ref<Object> completedImage;
  LAYOUT_OF(ViewBase, PointRewardScrollItemView, pointText, rankingIcon, rewardViews, completedImage);

  void Refresh(const EventPointRewardData& data) override {
    const int best = data.UpperLimitRank, last = data.LowerLimitRank;
    pointText->text = best ? "" : TextManager::Format("EVENT_REWARD_WINDOW_POINT", data.TotalPoint);
    rankingIcon->object->SetActive(best);
    // A single rank, such as 1 to 1, is passed as one number, 4 to 10 as a range. Rows for points
    // have 0 in both, but their icon is hidden.
    best == last ? rankingIcon->SetRanking(best) : rankingIcon->SetRanking(best, last);
    // Sets every slot, used or not, so that none keeps a reward of the row shown before. Rewards
    // beyond the number of slots aren't shown.
    for (std::size_t i = 0; i < rewardViews.size(); ++i) {
      rewardViews[i]->object->SetActive(i < data.Rewards.size());
      if (i < data.Rewards.size()) rewardViews[i]->Refresh(RewardLine{data.Rewards[i]});
    }
    completedImage->SetActive(data.IsCompleted);
  }
};

NAMED_ENUM(EventRewardWindowTabType, Point, Ranking)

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
    ShowRows(EventRewardWindowTabType(index) == EventRewardWindowTabType::Ranking ? EventRankingRewards() : EventPointRewards());
  }

 private:
  std::vector<EventPointRewardData> EventPointRewards() const {
    auto& store = GetDataStore<EventQuestDataStore>();
    const auto* granted = store.UserEventQuestRewardHistories->Find(schedule.Id);
    // Besides building the rows, this records how many rewards have been granted so far, 0 without
    // a history, each time the points tab is shown.
    store.SaveReceivableRewardCount(schedule.Id, granted ? static_cast<int>(granted->size()) : 0);
    std::vector<EventPointRewardData> rows;
    for (auto& reward : *store.EventQuestRewards) {
      if (reward.EventQuestScheduleId != schedule.Id) continue;
      const bool isCompleted = granted && std::ranges::count(*granted, reward.Id, &Models::UserEventRewardHistory::EventQuestRewardId);
      rows.push_back({.TotalPoint = reward.TotalPoint, .Rewards = {ToItem(reward)}, .IsCompleted = isCompleted});
    }
    std::ranges::sort(rows, {}, &EventPointRewardData::TotalPoint);
    return rows;
  }
  // Groups the rewards by range of ranks, at most two per row: three rewards for ranks 1 to 3 give
  // one row with two and another with one.
  std::vector<EventPointRewardData> EventRankingRewards() const {
    std::vector<EventPointRewardData> rows;
    for (auto& reward : *GetDataStore<EventQuestDataStore>().EventRankingRewards) {
      if (reward.EventQuestScheduleId != schedule.Id) continue;
      auto row = std::ranges::find_if(rows, [&](auto& one) {
        return one.UpperLimitRank == reward.UpperLimitRank && one.LowerLimitRank == reward.LowerLimitRank &&
               one.Rewards.size() < 2;  // a row has space for two
      });
      // insert() may reallocate the rows and invalidate iterators, so row is taken from its
      // result.
      if (row == rows.end()) row = rows.insert(row, {.UpperLimitRank = reward.UpperLimitRank, .LowerLimitRank = reward.LowerLimitRank});
      row->Rewards.push_back(ToItem(reward));
    }
    std::ranges::sort(rows, {}, &EventPointRewardData::UpperLimitRank);
    return rows;
  }

  Models::EventQuestSchedule schedule;
};

// No request is needed here, so this is a plain function that passes on the dialog's task.
Task<> EventRewardWindowPresenter::OpenWindow(Models::EventQuestSchedule schedule) {
  return CustomDialog<EventRewardWindowView>::Show(std::move(schedule));
}

}  // namespace Velnor
