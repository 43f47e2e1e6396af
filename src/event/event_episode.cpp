/*
 * Fills the episode map shared with other quest types with the episodes of one event. Enter takes
 * the event's schedule from the scene arguments, sets the sign, banner and music, and then hands
 * over to the base class through Begin. The overrides supply what is specific to events: which
 * episodes exist, which difficulties are open, whether the event still runs, and how a scenario is
 * played and recorded.
 */
#include "common/constants/quests.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/event_quest_data_store.h"
#include "dialog/common_dialog.h"
#include "event/event_overview.h"
#include "net/endpoints/event.h"
#include "quest/episode_street.h"
#include "quest/quest_model_base.h"
#include "scenario/adv_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

using Model::EventQuestDataStore;
using Model::GetDataStore;
using State = AppConst::EpisodeState;

class EventStoryQuestEpisodeModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, EventStoryQuestEpisodeModel);
};

class EventStoryQuestEpisodePresenter : public EpisodeStreetPresenter {
 public:
  Ref<EventStoryQuestEpisodeModel> model;
  LAYOUT_OF(EpisodeStreetPresenter, EventStoryQuestEpisodePresenter, model);

  Task<> Enter() override {
    const auto next = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.Type = AppConst::QuestType::EventQuestStory});
    const auto& store = GetDataStore<EventQuestDataStore>();
    // Awaited before the loop below, so that it reads the store after the request has finished.
    if (store.EventQuestDropItems->empty()) co_await model->RequestGetUserEvents();  // the player hasn't come from the event's page
    for (auto& schedule : *store.EventQuestSchedules) {
      if (schedule.Id != next.ScheduleId) continue;
      sign->text = schedule.Name;
      // The subscription is held in a member, so it outlives this coroutine.
      background = BannerLoader::LoadBanner(schedule.ListSideImage, *street);
    }
    PlayEventMusic(next.ScheduleId);
    Begin(next);
    co_return;
  }

 protected:
  void Initialize() override {
    EpisodeStreetPresenter::Initialize();
    // Redraws the map whenever the player's episode records change while it is open.
    GetDataStore<EventQuestDataStore>().UserEventQuestEpisodes.Subscribe([this](auto&) { Show(); }).AddTo(*this);
  }
  std::vector<Episode> Episodes() const override {
    std::vector<Episode> episodes;
    for (auto& [id, episode] : *GetDataStore<EventQuestDataStore>().EventQuestEpisodes)
      if (episode.EventQuestScheduleId == origin.ScheduleId)
        episodes.push_back({id, AppConst::Difficulty(episode.Difficulty), episode.Type == AppConst::EpisodeType::Scenario});
    return episodes;
  }
  // Only distinguishes open from hidden: one visible episode among several hidden ones yields
  // NotCleared, and a difficulty without episodes yields Hide.
  State StateOf(AppConst::Difficulty difficulty) const override {  // open if any of its episodes is
    for (auto& episode : Episodes())
      if (episode.Difficulty == difficulty && FindQuest({.Type = origin.Type, .QuestId = episode.Id})->State != State::Hide)
        return State::NotCleared;
    return State::Hide;
  }
  Task<bool> CheckOpen() override {
    if (IsOpenNow(origin)) co_return true;
    // The player closes the message before the scene changes; the false result afterwards tells
    // the caller not to go on.
    co_await CommonDialog::ShowErrorDialog(Text("EVENT_INVALID_DIALOG_TITLE"), Text("EVENT_INVALID_DIALOG_MESSAGE"));
    GameManager::ChangeScene(SceneName::Home);
    co_return false;
  }
  Task<> ReadScenario(int episodeId) override {
    // As a local of the coroutine, `cover` lives until the request below has finished, not just
    // until the scenario ends.
    const auto cover = co_await AdvManager::Play(AdvManager::ScenarioCategory::Event, episodeId);
    co_await model->RequestReadFinishEventScenario(episodeId);
  }

 private:
  Subscription background;
};

// Episode map of an event.
class EventStoryQuestEpisodeScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, EventStoryQuestEpisodeScene);
};

}  // namespace Velnor
