#include "common/text_manager.h"
#include "core/lead_to.h"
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

  Task<> Enter() override {  // whatever the server says, the badges show what the stores hold
    co_await model->RequestGetUserEvents();
    view->eventBadgeView->SetActive(GetDataStore<Model::EventQuestDataStore>().IsNewEventSchedule());
    view->adventBadgeView->SetActive(GetDataStore<Model::AdventQuestDataStore>().IsNewAdventSchedule());
  }

 protected:
  void Initialize() override {
    LeadTo(*view->eventButton, SceneName::EventList);
    LeadTo(*view->dailyButton, SceneName::DailyQuest);
    LeadTo(*view->adventButton, SceneName::AdventQuest);
  }
};

// The ways to what is on only for a while: events, the training of the day, those who come down.
class EventTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, EventTopScene);
};

}  // namespace Velnor
