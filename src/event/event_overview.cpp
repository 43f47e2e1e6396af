/*
 * Shows the page of one event and leads from it to the event's quests, rewards, ranking, missions,
 * shop and gacha. Enter finds the schedule in the store and copies it into the presenter, whose
 * button handlers read that copy when they run. SetEvent fills in what depends on the schedule
 * alone, while Show refreshes scores and badges whenever the player's data changes. Periods are
 * checked again on a click, because they can end while the page is open.
 */
#include "event/event_overview.h"

#include "common/constants/missions.h"
#include "common/constants/quests.h"
#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/navigate_on_click.h"
#include "core/presented_scene.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/mission_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/web_view_dialog.h"
#include "engine/core/clock.h"
#include "event/event_windows.h"
#include "gacha/gacha_top.h"
#include "media/sound_manager.h"
#include "mission/mission_top.h"
#include "quest/quest_model_base.h"
#include "shop/shop.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::EventQuestDataStore;
using Model::GetDataStore;
using Models::EventQuestSchedule;

// Plays the music of the first episode found for the event. If there is none, the current music
// goes on. The episode map calls it too.
void PlayEventMusic(int scheduleId) {
  for (auto& [id, episode] : *GetDataStore<EventQuestDataStore>().EventQuestEpisodes)
    if (episode.EventQuestScheduleId == scheduleId) return SoundManager::Instance()->BGM->Play(BGMType(episode.QuestBgmCueId), 0.5f);
}

class EventOverviewModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, EventOverviewModel);
  // A schedule without a gacha, or with one of its dates missing, counts as not enabled. The
  // period is compared with the server's time.
  static bool IsEnabledGacha(const EventQuestSchedule& schedule) {
    const auto& gacha = schedule.Gacha;
    return gacha && gacha->StartAt && gacha->EndAt && DateTimeUtility::WithinPeriod(gacha->StartAt, Model::ServerNow(), gacha->EndAt);
  }
};

// The player's rank and points, and how far it is to the next reward.
class EventScoreView : public ViewBase {
 public:
  Ref<Label> rankingValue, scoreValue, nextRewardValue, usableValue;
  Ref<Object> rankingArea, usableArea;
  LAYOUT_OF(ViewBase, EventScoreView, rankingValue, scoreValue, nextRewardValue, usableValue, rankingArea, usableArea);

  void Show(const EventQuestSchedule& schedule) {
    const auto& store = GetDataStore<EventQuestDataStore>();
    const auto* ranking = store.UserEventRankings->Find(schedule.Id);
    rankingArea->SetActive(schedule.IsRanking);
    // A missing ranking record and a rank of 0 both show the text for no rank.
    rankingValue->text = ranking && ranking->Rank ? TextManager::Format("COMMON_RANKING", ranking->Rank) : Text("PVP_USER_RANKING_NONE");
    const auto show = [](const Ref<Label>& label, int points) { label->text = TextManager::Format("EVENT_RANKING_WINDOW_POINT", points); };
    show(scoreValue, store.GetTotalPoint(schedule.Id));
    show(nextRewardValue, store.GetNextRewardScore(schedule.Id));
    usableArea->SetActive(schedule.ShopId > 0);  // only these events have points to spend
    show(usableValue, store.GetPointByEventScheduleId(schedule.Id));
  }
};

// Displays the parts of the page that follow from the schedule. Buttons for features the event
// lacks are hidden, whereas the story button stays visible and is greyed out when the event isn't
// open.
class EventOverviewView : public ViewBase {
 public:
  Ref<Image> eventTopImage;
  Ref<Label> name, periodText;
  Ref<VelnorButton> eventStoryButton, rewardListButton, rankingButton, ruleButton, missionButton, shopButton, gachaButton;
  Ref<Object> rewardListBadge, missionBadge;
  Ref<EventScoreView> scoreView;
  LAYOUT_OF(ViewBase, EventOverviewView, eventTopImage, name, periodText, eventStoryButton, rewardListButton, rankingButton, ruleButton,
            missionButton, shopButton, gachaButton, rewardListBadge, missionBadge, scoreView);

  void SetEvent(const EventQuestSchedule& schedule) {
    using DateTimeUtility::ToYMDHM_JP;
    name->text = schedule.Name;
    periodText->text = TextManager::Format("EVENT_OVERVIEW_PERIOD", ToYMDHM_JP(schedule.StartAt), ToYMDHM_JP(schedule.EndAt));
    imageLoad = BannerLoader::LoadBanner(schedule.TopBannerImage, *eventTopImage);
    const bool isAdvent = schedule.Type == AppConst::EventQuestScheduleTypes::Advent;
    eventStoryButton->SetText(Text(isAdvent ? "EVENT_OVERVIEW_EVENT_ADVENT_BUTTON" : "EVENT_OVERVIEW_EVENT_STORY_BUTTON"));
    // Evaluated once per call of SetEvent, so the button can be out of date later;
    // ChangeEventScene repeats the same test.
    const bool isOpen = IsOpenNow({.Type = AppConst::QuestType::EventQuestStory, .ScheduleId = schedule.Id});
    eventStoryButton->SetInteractable(isOpen);
    eventStoryButton->SetGrayout(!isOpen);
    rankingButton->object->SetActive(schedule.IsRanking);
    ruleButton->object->SetActive(schedule.IsRule);
    rewardListButton->object->SetActive(schedule.IsRewardList);
    missionButton->object->SetActive(schedule.IsMission);
    shopButton->object->SetActive(schedule.ShopId > 0);
    // Depends only on whether the event has a gacha. Whether it is running now is shown by greying
    // the button, in ShowGacha.
    gachaButton->object->SetActive(schedule.GachaId != 0);
  }

 private:
  Subscription imageLoad;
};

// Connects the page to the stores. It keeps the current schedule, which the subscriptions, the
// timer and the click handlers share.
class EventOverviewPresenter : public ScreenPresenter {
 public:
  Ref<EventOverviewModel> model;
  Ref<EventOverviewView> view;
  LAYOUT_OF(ScreenPresenter, EventOverviewPresenter, model, view);

  Task<> Enter() override {
    // Without arguments the page behaves as if it was opened from a banner, and so requests the
    // event list first.
    const auto arguments = GameManager::GetArguments<EventOverviewArguments>().value_or(EventOverviewArguments{.IsBanner = true});
    if (arguments.IsBanner) co_await model->UpdateEventList();
    auto& store = GetDataStore<EventQuestDataStore>();
    const auto& schedules = *store.EventQuestSchedules;
    const auto found = std::ranges::find(schedules, arguments.EventScheduleId, &EventQuestSchedule::Id);
    // Leaves before the member is replaced, so nothing of an unknown event is shown.
    if (found == schedules.end()) co_return co_await ShowEventDisabledDialog();
    // A copy, since the handlers use it long after this search, when an update of the store could
    // have invalidated the iterator.
    schedule = *found;
    store.SaveNewEventQuestSchedule(schedule.Id, false);
    view->SetEvent(schedule);
    Show();
    PlayEventMusic(schedule.Id);
  }

 protected:
  // The handlers capture the presenter and not the schedule, so they act on the event that Enter
  // stored last. Three stores' values feed Show, as rank, reward history and receivable rewards
  // can each change on their own.
  void Initialize() override {
    const auto& store = GetDataStore<EventQuestDataStore>();
    store.UserEventRankings.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    store.UserEventQuestRewardHistories.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    store.ReceivableRewardCountDict.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    view->eventStoryButton->OnClick().Subscribe([this] { ChangeEventScene().Forget(); }).AddTo(*this);
    view->rewardListButton->OnClick().Subscribe([this] { EventRewardWindowPresenter::OpenWindow(schedule).Forget(); }).AddTo(*this);
    view->rankingButton->OnClick().Subscribe([this] { EventRankingWindowPresenter::OpenWindow(model, schedule).Forget(); }).AddTo(*this);
    view->ruleButton->OnClick().Subscribe([this] {
      WebViewDialog::Show(Text("WEBVIEW_TITLE_EVENT_TOP"), schedule.RuleUrl).Forget();
    }).AddTo(*this);
    NavigateOnClick(*view->missionButton, SceneName::MissionTop,
                    [] { return MissionTopSceneArguments{Server::Const::ServerConst::MissionCategory::Event}; });
    NavigateOnClick(*view->shopButton, SceneName::Shop, [this] { return ShopArguments{MasterShopId(schedule.ShopId)}; });
    view->gachaButton->OnClick().Subscribe([this] { OnClickGachaButton().Forget(); }).AddTo(*this);
    // Repeats every second on the unscaled clock, so the gacha button changes its look when the
    // period starts or ends while the page is open, whatever the game's time scale.
    Timer(1, 1, unscaledClock).Subscribe([this] { ShowGacha(); }).AddTo(*this);
  }

 private:
  void Show() {
    // The subscriptions can call this before Enter has found an event; the Id is still 0 then.
    if (!schedule.Id) return;
    view->scoreView->Show(schedule);
    view->rewardListBadge->SetActive(GetDataStore<EventQuestDataStore>().ReceivableRewardCount(schedule.Id) > 0);
    view->missionBadge->SetActive(!GetDataStore<Model::Mission::MissionDataStore>().GetReceiveableEventMissions(schedule.Id).empty());
    ShowGacha();
  }
  void ShowGacha() { view->gachaButton->SetGrayout(!model->IsEnabledGacha(schedule)); }

  // Tests the period again before leaving. An advent event goes to the difficulty screen, other
  // events to the episode map, as does an advent event without a linked advent schedule.
  Task<> ChangeEventScene() {
    const QuestOrigin origin{.Type = AppConst::QuestType::EventQuestStory, .ScheduleId = schedule.Id};
    if (!IsOpenNow(origin)) co_return co_await ShowEventDisabledDialog();
    if (schedule.Type == AppConst::EventQuestScheduleTypes::Advent) {
      // The next scene needs the advent schedule's own id: if advent schedule 3 belongs to event
      // 7, the origin passed on carries 3, not 7.
      for (auto& [id, advent] : *GetDataStore<Model::AdventQuestDataStore>().AdventQuestSchedules)
        if (advent.EventQuestScheduleId == schedule.Id)
          co_return GameManager::ChangeScene(SceneName::AdventQuestDifficulty,
                                             QuestOrigin{.Type = AppConst::QuestType::AdventQuestStory, .ScheduleId = id});
    }
    GameManager::ChangeScene(SceneName::EventStoryQuestEpisode, origin);
  }
  // A greyed button still receives clicks and answers with a brief overlay. If the button looks
  // enabled but the period has ended since the timer last ran, a dialog is shown and the player
  // goes to the home scene.
  Task<> OnClickGachaButton() {
    if (view->gachaButton->IsGrayout()) co_return OverLayText::Show(Text("GACHA_EXPIRED_MESSAGE"));
    if (model->IsEnabledGacha(schedule))
      co_return GameManager::ChangeScene(SceneName::GachaTop, GachaArguments{.GachaId = schedule.GachaId});
    co_await CommonDialog::ShowErrorDialog(Text("GACHA_EXPIRED_TITLE"), Text("GACHA_EXPIRED_MESSAGE"));
    GameManager::ChangeScene(SceneName::Home);
  }
  // Used by Enter for an event that isn't in the store and by ChangeEventScene for one that is no
  // longer open. The scene changes only after the dialog has finished.
  Task<> ShowEventDisabledDialog() {
    co_await CommonDialog::ShowErrorDialog(Text("EVENT_INVALID_DIALOG_TITLE"), Text("EVENT_INVALID_DIALOG_MESSAGE"));
    GameManager::ChangeScene(SceneName::Home);
  }

  EventQuestSchedule schedule;
};

// Page of an event: its quests, rewards and ranking.
class EventOverviewScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, EventOverviewScene);
};

}  // namespace Velnor
