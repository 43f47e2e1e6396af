/*
 * Sets up the battle menu: its buttons lead to the story, event and PvP scenes, while badges and
 * the chapter caption show what is new. The presenter connects everything in Initialize(). Story
 * and event displays subscribe to their data stores and follow later changes; the view itself only
 * holds the references bound by the layout.
 */
#include "core/navigate_on_click.h"
#include "core/presented_scene.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/home_data_store.h"
#include "datastore/quest_data_store.h"
#include "engine/text/label.h"
#include "quest/story.h"
#include "ui/movie_player.h"

namespace Velnor {

class QuestTopView : public ViewBase {
 public:
  Ref<VelnorButton> storyButton, eventButton, pvpButton;
  Ref<Object> storyBadgeView, eventBadgeView, pvpBadgeView;
  Ref<Label> chapterText;  // latest open chapter
  Ref<MoviePlayer> backgroundMovie;
  LAYOUT_OF(ViewBase, QuestTopView, backgroundMovie, storyButton, eventButton, pvpButton, storyBadgeView, eventBadgeView, pvpBadgeView,
            chapterText);
};

class QuestTopPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, QuestTopPresenter, view);

 protected:
  void Initialize() override {
    NavigateOnClick(*view->storyButton, SceneName::StoryQuestSeason);
    NavigateOnClick(*view->eventButton, SceneName::EventTop);
    NavigateOnClick(*view->pvpButton, SceneName::PvpTop);
    const auto& story = Model::GetDataStore<Model::QuestDataStore>();
    // The badge and the caption depend on both the episode list and the released episode, so a
    // change to either one refreshes both.
    story.Episodes.Subscribe([this](auto&) { ShowStory(); }).AddTo(*this);
    story.ReleasedEpisodeId.Subscribe([this](auto&) { ShowStory(); }).AddTo(*this);
    const auto& events = Model::GetDataStore<Model::EventQuestDataStore>();
    // The dictionary only signals a change; whether the badge is shown is decided by
    // IsNewEventSchedule().
    events.NewEventSchedulesDict.Subscribe([this, &events](auto&) {
      view->eventBadgeView->SetActive(events.IsNewEventSchedule());
    }).AddTo(*this);
    // Read once, without a subscription, so it keeps the state from when the menu was set up.
    view->pvpBadgeView->SetActive(Model::GetDataStore<Model::HomeDataStore>().IsReceivePvpReward);
    view->backgroundMovie->PlayBackground(MovieDefine::MovieName::BattlePortal);
  }

 private:
  void ShowStory() {
    view->storyBadgeView->SetActive(Model::GetDataStore<Model::QuestDataStore>().GetHasNewEpisode());
    // The last entry is taken as the latest chapter, so the list must be in order. If it is empty,
    // the caption is cleared, as back() needs at least one element.
    const auto chapters = Story::UnlockedChapters();
    view->chapterText->text = chapters.empty() ? "" : Story::ChapterCaption(*chapters.back()) + "　" + chapters.back()->Name;
  }
  Ref<QuestTopView> view;
};

// Battle menu: story, events, PvP.
class QuestTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, QuestTopScene);
};

}  // namespace Velnor
