/*
 * Runs the mission screen: it fetches the missions, shows them by category and lets the player
 * receive rewards. MissionTopModel sends the requests and writes the replies to the data stores;
 * the presenter and its views read from those stores instead of getting the reply.
 * MissionTopPresenter keeps the chosen category and filter, and a click on a tab, a received
 * reward or a reset ends in SetMissionTab, which redraws tabs, list and remaining time. So the
 * stores have to be updated before it is called.
 */
#include "mission/mission_top.h"

#include "calls/network_model_base.h"
#include "common/date_time_utility.h"
#include "common/scene_number.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/gacha_data_store.h"
#include "dialog/reward_dialogs.h"
#include "framework/infinite_scroll_view.h"
#include "home/routes.h"
#include "masterdata/master_data_manager.h"
#include "mission/mission_row.h"
#include "net/endpoints/item.h"
#include "ui/overlay_text.h"
#include "ui/tabs.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Model::Mission::CategoryMissionDataStore;
using Model::Mission::MissionData;
using Model::Mission::MissionDataStore;
using Models::UserDeliveryItem;
using Category = ServerConst::MissionCategory;
using State = AppConst::MissionState;
using Missions = std::vector<std::shared_ptr<const MissionData>>;

// Scans the whole store on each call, so the result reflects the latest reply. An empty result is
// normal: it removes the beginner tab and hides the achievement and the remaining time.
static Missions MissionsOf(Category category) {
  Missions found;
  for (auto& [id, mission] : GetDataStore<MissionDataStore>().Dict)
    if (mission->Category == category) found.push_back(mission);
  return found;
}

// State of the reward for completing all missions of a category.
static State StateOf(Category category) {
  for (auto& [id, mission] : GetDataStore<CategoryMissionDataStore>().Dict)
    if (mission->MissionCategoryKind == category) return mission->NowMissionState;
  // No entry counts as None: the tab gets no badge for it and the reward button stays gray.
  return State::None;
}

// ---------------------------------------------------------------- model

class MissionTopModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, MissionTopModel);

  // Also updates the gachas, events, advents and daily quests that the mission texts refer to.
  Task<bool> RequestGetMissionList() {
    const auto reply = co_await CallApi(Server::Mission::MissionGetUserMissionListsPost);
    if (!reply) co_return false;
    UpdateUserMissionLists(reply->UserMissionLists);
    UpdateUserCategoryMissionAllClears(reply->UserMissionCategoryAllClears);
    // Has to be done before the rows are drawn, because GetContents throws for an advent, event or
    // gacha that isn't in its data store.
    UpdateSchedules(*reply.Data);
    co_return true;
  }

  // Rewards that went to the present box; nullopt: nothing was received.
  using Delivered = std::optional<std::vector<UserDeliveryItem>>;
  Task<Delivered> RequestReceiveMissionReward(int64_t missionDataId) {
    return Receive(Models::ReceiveMissionRewardRequest{missionDataId}, Server::Mission::MissionReceiveMissionRewardPost);
  }
  Task<Delivered> RequestReceiveMissionCategoryReward(Category category) {
    return Receive(Models::ReceiveCategoryAllClearRewardRequest{category}, Server::Mission::MissionReceiveCategoryAllClearRewardPost);
  }

 private:
  template <class Request>
  Task<Delivered> Receive(Request request, Server::Endpoint<Request, Models::ReceiveMissionRewardResponse> call) {
    if (co_await CheckChangeDate(SceneName::Home)) co_return std::nullopt;
    const auto reply = co_await CallApi(request, call);
    if (!reply) co_return std::nullopt;
    // The stores are brought up to date before the result is returned, because
    // ShowMissionRewardDialog redraws the screen from them first.
    UpdateHoldings(*reply.Data);
    GetDataStore<MissionDataStore>().Apply(reply->UserMissionLists);
    GetDataStore<CategoryMissionDataStore>().Apply(reply->UserMissionCategoryAllClears);
    // An empty list is still a success, with nothing sent to the present box; nullopt alone means
    // that nothing was received.
    co_return reply->MaxUserDeliveryItems;
  }
};

// ---------------------------------------------------------------- category tabs

struct MissionTabScrollItemData {
  Category MissionCategory{};
  bool IsSelected = false, IsVisibleBadge = false;
};

// The key serves several texts: the tab's name, its subtitle with "_ENGLISH" added, and the
// heading of the achievement. Categories without a tab, such as None, throw.
static const char* KeyOf(Category category) {
  switch (category) {
    case Category::Beginner: return "MISSION_TAB_BEGINNER";
    case Category::Daily: return "MISSION_TAB_DAILY";
    case Category::Weekly: return "MISSION_TAB_WEEKLY";
    case Category::Cumulative: return "MISSION_TAB_CUMULATIVE";
    case Category::Event: return "MISSION_TAB_EVENT";
    default: throw InvalidOperation(Format("予期しないcase文です。{0}", static_cast<int>(category)));
  }
}

class MissionTabScrollItemView : public TypedViewBase<MissionTabScrollItemData> {
 public:
  Ref<Label> nameText, subTitleText;
  Ref<Object> selectedObject, badgeIcon;
  Category shown{};
  LAYOUT_OF(ViewBase, MissionTabScrollItemView, nameText, subTitleText, selectedObject, badgeIcon);

  void Refresh(const MissionTabScrollItemData& data) override {
    shown = data.MissionCategory;
    const std::string key = KeyOf(shown);
    object->name = key;
    nameText->text = Text(key);
    subTitleText->text = Text(key + "_ENGLISH");
    selectedObject->SetActive(data.IsSelected);
    badgeIcon->SetActive(data.IsVisibleBadge);
  }
};

// ---------------------------------------------------------------- remaining time

// Remaining time of the daily or weekly missions. Sends OnReset when it is over.
class MissionRemainingTimeView : public ViewBase {
 public:
  Ref<Label> text;
  Ref<GaugeBar> gauge;
  Subject<> OnReset{this};
  LAYOUT_OF(ViewBase, MissionRemainingTimeView, text, gauge);

  void UpdateRemainingTime(Category category) {
    const auto missions = MissionsOf(category);
    // Checks for missions first, as the period below is read from the first one, which stands for
    // all of its category.
    const bool isShown = !missions.empty() && (category == Category::Daily || category == Category::Weekly);
    object->SetActive(isShown);
    if (!isShown) return;
    start = missions[0]->StartAt;
    end = missions[0]->EndAt;
    Draw();
  }
  void OnFrame() override {
    ViewBase::OnFrame();
    // Redraws when the minute changes rather than in each frame. The end is compared with drawnAt,
    // so it is noticed with the redraw: with an end at 04:00 and the last drawing at 03:59, the
    // change to 04:00 updates drawnAt and sends OnReset.
    if (Model::ServerNow().Minute() != drawnAt.Minute()) Draw();
    // Sent in each frame until end is later than drawnAt again, so the handler has to supply a new
    // end through UpdateRemainingTime.
    if (end <= drawnAt) OnReset.Send();
  }

 private:
  void Draw() {
    drawnAt = Model::ServerNow();
    text->text = DateTimeUtility::ConvertTextLimitTime(end, drawnAt);
    // Share of the period that has passed: 6 hours into a period of 24 gives 0.25. Clamped for
    // times outside the period.
    gauge->amount = Clamp01(static_cast<float>((drawnAt - start).TotalSeconds() / (end - start).TotalSeconds()));
  }
  DateTime start, end, drawnAt;
};

// ---------------------------------------------------------------- mission list

// The missions of a category. Beginner, daily and weekly missions have an additional reward for completing all of them, shown above the
// list. The lists of the other categories are long, so received missions have a tab of their own.
class MissionListAreaView : public ViewBase {
 public:
  enum AchievementFilterKind { Challenge, Received };  // in the order of the tabs

  Ref<Object> achievement, eventEmptyMessage, bottomEventMessage;
  Ref<Label> percentText, achievementText, rewardCountText;
  Ref<GaugeBar> achievementGauge;
  Ref<RewardIconView> rewardIconView;
  Ref<VelnorButton> getCategoryRewardButton;
  Ref<TabButtonGroup> filterTabs;
  Ref<InfiniteScrollView> missionList;
  LAYOUT_OF(ViewBase, MissionListAreaView, achievement, eventEmptyMessage, bottomEventMessage, percentText, achievementText,
            rewardCountText, achievementGauge, rewardIconView, getCategoryRewardButton, filterTabs, missionList);

  void OnChangeMissionTab(Category category, AchievementFilterKind filter) {
    const Missions all = MissionsOf(category);
    const bool isFiltered = category == Category::Cumulative || category == Category::Event;
    filterTabs->object->SetActive(isFiltered);
    filterTabs->Select(filter);
    // An empty category must not get to ShowAchievement, which divides by the number of missions.
    achievement->SetActive(!isFiltered && !all.empty());
    if (achievement->IsActive()) ShowAchievement(category, all);

    Missions rows;
    // The outer loop sets the order: receivable missions, then open ones, then received ones, each
    // group in the store's order. For A Complete, B Challenge and C Clear, a category without
    // filter lists C, B, A; with it, the Challenge tab lists C, B and the Received tab A.
    for (const State state : {State::Clear, State::Challenge, State::Complete})
      for (auto& mission : all)
        if (mission->nowMissionState == state && (!isFiltered || (state == State::Complete) == (filter == Received)))
          rows.push_back(mission);
    // Looks at all missions, not the rows, so a filter tab without matches doesn't show the
    // message.
    eventEmptyMessage->SetActive(all.empty());
    bottomEventMessage->SetActive(category == Category::Event);
    missionList->Refresh(std::move(rows));
  }
  void OnStart() override {
    ViewBase::OnStart();
    rewardIconView->object->Get<Button>()->OnLongPress().Subscribe([this] { ShowRewardDetails(reward).Forget(); }).AddTo(*this);
  }
  const CommonItem& CategoryReward() const { return reward; }

 private:
  void ShowAchievement(Category category, const Missions& all) {
    const auto reached = std::ranges::count_if(all, [](auto& mission) { return mission->nowMissionState != State::Challenge; });
    // Multiplies first, since the division drops the fraction: 2 of 3 gives 200 / 3 = 66. So 100
    // appears only when no mission is left in Challenge.
    const int percent = static_cast<int>(reached * 100 / std::ssize(all));
    percentText->text = TextManager::Format("COMMON_PERCENT", percent);
    achievementText->text = Text(KeyOf(category)) + Text("MISSION_CATEGORY_ACHIEVEMENT_SUFFIX_TEXT");
    achievementGauge->amount = static_cast<float>(percent) / 100;

    const auto& row = Model::Mission::MissionCategoryRewardsExtensions::FindMissionCategoryReward(category);
    reward = ToItem(row);
    ShowPlainRewardIcon(rewardIconView, reward);
    rewardCountText->text = TextManager::Format("COMMON_COUNT", reward.ItemCount);

    const State state = StateOf(category);
    getCategoryRewardButton->SetText(Text(state == State::Complete ? "MISSION_CATEGORY_ACHIEVEMENT_REWARD_GOT_BUTTON"
                                                                   : "MISSION_CATEGORY_ACHIEVEMENT_REWARD_GET_BUTTON"));
    // The button is gray for both a received and an unreached reward; ReceiveAll checks the gray
    // state and tells the player which it is.
    getCategoryRewardButton->SetGrayout(state != State::Clear);
  }
  CommonItem reward;
};

struct MissionRewardDialogParameter {
  std::vector<ItemListData> ItemParameterList;  // Description: only set for rewards that went to the present box
  // Lets the common item list dialog take this parameter. One row with a Description is enough for
  // the present box warning.
  operator ItemListDialogParameter() const {
    const bool areAllHere = std::ranges::all_of(ItemParameterList, &std::string::empty, &ItemListData::Description);
    return {.Title = Text("MISSION_REWARD_DIALOG_TITLE"),
            .Message = TextManager::Format("MISSION_REWARD_DIALOG_MESSAGE", ItemParameterList.size()),
            .Warning = areAllHere ? "" : Text("REWARD_GET_TO_PRESENT_BOX"),
            .Rows = ItemParameterList};
  }
};
using MissionRewardDialogView = ItemListDialogView;

class MissionTopPresenter : public ScreenPresenter {
 public:
  Ref<MissionTopModel> model;
  Ref<InfiniteScrollView> tabs;
  Ref<MissionListAreaView> area;
  Ref<MissionRemainingTimeView> remainingTime;
  LAYOUT_OF(ScreenPresenter, MissionTopPresenter, model, tabs, area, remainingTime);

  Task<> Enter() override {
    model->SetSceneEnterDate();
    category = GameManager::GetArguments<MissionTopSceneArguments>().value_or(MissionTopSceneArguments()).MissionCategory;
    if (!co_await model->RequestGetMissionList() && GetDataStore<MissionDataStore>().Dict.empty()) co_return ReturnToPreviousScreen();
    DispMission();  // if the request failed, shows the missions known so far
  }

 protected:
  void Initialize() override {
    // A click on a category goes back to the Challenge filter.
    tabs->OnClickItem<MissionTabScrollItemView>([this](auto& tab) { SetMissionTab(tab.shown, MissionListAreaView::Challenge); });
    area->missionList->OnInstantiateItem.Subscribe([this](const Ref<Object>& item) {
      // The handlers are attached once per row object and ask for Shown() at the click, because
      // Refresh can put another mission into the same row.
      const auto row = item->Get<MissionListScrollItemView>();
      row->challengeButton->OnClick().Subscribe([=] { Play(row->Shown()); }).AddTo(*row);
      row->getRewardButton->OnClick().Subscribe([=, this] { Receive(row->Shown()).Forget(); }).AddTo(*row);
    }).AddTo(*this);
    area->filterTabs->OnClickTab().Subscribe([this](int tab) {
      // Relies on the enum having the order of the tabs: 0 is Challenge, 1 is Received.
      SetMissionTab(category, MissionListAreaView::AchievementFilterKind(tab));
    }).AddTo(*this);
    area->getCategoryRewardButton->OnClick().Subscribe([this] { ReceiveAll().Forget(); }).AddTo(*this);
    remainingTime->OnReset.Subscribe([this] { Reset().Forget(); }).AddTo(*this);
  }

 private:
  static void Play(const MissionData& mission) {
    const auto row = MasterDataManager::Get<MasterData::MissionLists>().ListByKey(mission.MissionListId);
    ChangeSceneFromNumber(Server::Const::MasterConst::SceneNumber(row->SceneNumber), row->ReferenceId).Forget();
  }

  // By default, opens the beginner missions until they are completed, then the daily ones.
  void DispMission() {
    // Runs first so that a request for beginner missions, when there are none left, becomes None,
    // which the next step turns into Daily.
    if (MissionsOf(Category::Beginner).empty() && category == Category::Beginner) category = Category::None;
    if (category == Category::None) category = MissionsOf(Category::Beginner).empty() ? Category::Daily : Category::Beginner;
    SetMissionTab(category, filter);
  }

  void SetMissionTab(Category next, MissionListAreaView::AchievementFilterKind nextFilter) {
    // Has to be compared before category is overwritten. With the same category, as after a
    // received reward or a change of filter, the list isn't scrolled back to its start.
    const bool isOther = next != category;
    category = next;
    filter = nextFilter;
    GameManager::KeepArguments(MissionTopSceneArguments{category});  // the player returns to this tab after playing a mission
    std::vector<MissionTabScrollItemData> items;
    for (const auto kind : {Category::Beginner, Category::Daily, Category::Weekly, Category::Cumulative, Category::Event}) {
      const Missions missions = MissionsOf(kind);
      if (kind == Category::Beginner && missions.empty()) continue;
      const bool isAnyReached = std::ranges::any_of(missions, [](auto& one) { return one->nowMissionState == State::Clear; });
      items.push_back({kind, kind == category, isAnyReached || StateOf(kind) == State::Clear});
    }
    tabs->Refresh(std::move(items));
    area->OnChangeMissionTab(category, filter);
    if (isOther) area->missionList->ScrollTo(0);
    remainingTime->UpdateRemainingTime(category);
  }

  // Takes a copy, since the row may show another mission by the time the request is answered.
  Task<> Receive(MissionData mission) {
    std::vector<CommonItem> rewards;
    for (auto* row : Model::Mission::MissionRewardsExtensions::FindMissionRewardList(mission.MissionListId))
      rewards.push_back(ToItem(*row));
    co_await ShowMissionRewardDialog(std::move(rewards), co_await model->RequestReceiveMissionReward(mission.Id));
  }
  Task<> ReceiveAll() {
    if (area->getCategoryRewardButton->IsGrayout()) {
      OverLayText::Show(Text(StateOf(category) == State::Complete ? "MISSION_RECEIVED" : "MISSION_CATEGORY_NOT_ALL"));
      co_return;
    }
    // Copied before the request, because the redraw afterwards lets ShowAchievement overwrite the
    // area's reward.
    const CommonItem reward = area->CategoryReward();
    co_await ShowMissionRewardDialog({reward}, co_await model->RequestReceiveMissionCategoryReward(category));
  }

  // Each reward for which there was no free slot has its own entry in `delivered`.
  Task<> ShowMissionRewardDialog(std::vector<CommonItem> rewards, MissionTopModel::Delivered delivered) {
    if (!delivered) co_return;
    // Redraws before the dialog opens, so the screen behind it already shows the state from the
    // reply.
    DispMission();
    std::vector<ItemListData> rows;
    for (auto& reward : rewards) {
      const auto present = std::ranges::find_if(*delivered, [&](auto& one) {
        return one.CategoryId == reward.CategoryId && one.ReferenceId == reward.ReferenceId && one.ItemCount == reward.ItemCount;
      });
      rows.push_back({reward});
      if (present == delivered->end()) continue;
      // Each entry accounts for one reward. With two equal rewards and one entry for them, the
      // first row gets the present box note and the second doesn't; without the erase both would.
      delivered->erase(present);
      rows.back().Description = Text("MISSION_REWARD_DIALOG_PRESENT_BOX");
    }
    co_await CustomDialog<MissionRewardDialogView>::Show(MissionRewardDialogParameter{std::move(rows)});
  }

  // Resets the missions immediately, then loads the progress that the server has already counted for the new day or week.
  Task<> Reset() {
    auto& store = GetDataStore<MissionDataStore>();
    const auto isOver = [&] {
      const auto end = store.GetMissionEndAt(category);
      return end && *end <= Model::ServerNow();
    };
    while (isOver()) {  // several times if the game was suspended for days
      if (category == Category::Daily) store.ResetAllDailyMissionState();
      else store.ResetAllWeeklyMissionState();
    }
    // Drawn before the request, so the player sees the reset even if the server can't be reached.
    SetMissionTab(category, filter);
    if (co_await model->RequestGetMissionList()) DispMission();
  }

  Category category{};
  // Changes the rows of cumulative and event missions; the other categories list all states
  // together.
  MissionListAreaView::AchievementFilterKind filter = MissionListAreaView::Challenge;
};

// Mission screen, which looks like a notice board.
class MissionTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, MissionTopScene);
};

}  // namespace Velnor
