/*
 * Runs the menu from which the player reaches events, daily quests and advents. Its presenter
 * links each of the three buttons to a scene when it is initialized. When the screen is entered,
 * it requests the user's events through the model and then lets the quest data stores decide which
 * badges are visible. The daily button has no badge.
 */
#include "common/text_manager.h"
#include "core/navigate_on_click.h"
#include "core/presented_scene.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "quest/quest_model_base.h"

namespace Velnor {

using Model::GetDataStore;

class EventTopModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, EventTopModel);
};

class EventTopView : public ViewBase {
 public:
  Ref<VelnorButton> eventButton, dailyButton, adventButton;
  Ref<Object> eventBadgeView, adventBadgeView;
  LAYOUT_OF(ViewBase, EventTopView, eventButton, dailyButton, adventButton, eventBadgeView, adventBadgeView);
};

class EventTopPresenter : public ScreenPresenter {
 public:
  Ref<EventTopModel> model;
  Ref<EventTopView> view;
  LAYOUT_OF(ScreenPresenter, EventTopPresenter, model, view);

  Task<> Enter() override {  // if the request fails, the badges show the last known state
    // Awaited before the stores are read, so that whatever the reply changes in them already
    // counts.
    co_await model->RequestGetUserEvents();
    view->eventBadgeView->SetActive(GetDataStore<Model::EventQuestDataStore>().IsNewEventSchedule());
    view->adventBadgeView->SetActive(GetDataStore<Model::AdventQuestDataStore>().IsNewAdventSchedule());
  }

 protected:
  void Initialize() override {
    NavigateOnClick(*view->eventButton, SceneName::EventList);
    NavigateOnClick(*view->dailyButton, SceneName::DailyQuest);
    NavigateOnClick(*view->adventButton, SceneName::AdventQuest);
  }
};

// Menu of the quests that are available for a limited time: events, daily quests, advents.
class EventTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, EventTopScene);
};

}  // namespace Velnor
