/*
 * Shows the event schedules as a scrolling list of cards and opens the page of the one that is
 * clicked. Enter requests the schedules, combines each with a state computed from the player's
 * episode records, and passes the sorted cards to the list. A click checks the display period
 * again and either changes the scene or reports the expiry and reloads through Enter.
 */
#include "common/constants/quests.h"
#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/api_access_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "dialog/common_dialog.h"
#include "event/event_overview.h"
#include "framework/infinite_scroll_view.h"
#include "quest/quest_model_base.h"
#include "ui/badges.h"
#include "ui/icon_loader.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Model::EventQuestDataStore;
using Model::GetDataStore;
using Models::EventQuestSchedule;
using State = AppConst::EpisodeState;

class EventListModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, EventListModel);
  // Both ends are inclusive and compared with the server's time. This display period is separate
  // from StartAt and EndAt, which control the remaining time on the card.
  static bool IsDisplayableEvent(const EventQuestSchedule& schedule) {
    const DateTime now = Model::ServerNow();
    return schedule.DisplayStartAt <= now && now <= schedule.DisplayEndAt;
  }
};

struct EventCard {
  EventQuestSchedule Schedule;
  State EventStatus{};  // combined state of its episodes
};

// Counts all episodes of the event, then the player's records of them, so episodes without a
// record count as not cleared. With 5 episodes, 3 cleared gives NotCleared, 5 cleared of which 2
// are complete gives Cleared, and no record above Unlocked gives Unlocked. The comparisons rely on
// the order of the State values.
static State StatusOf(int scheduleId) {
  const auto& store = GetDataStore<EventQuestDataStore>();
  int total = 0, begun = 0, cleared = 0, complete = 0;
  for (auto& [id, episode] : *store.EventQuestEpisodes) total += episode.EventQuestScheduleId == scheduleId;
  for (auto& [id, record] : *store.UserEventQuestEpisodes) {
    if (record.EventQuestScheduleId != scheduleId) continue;
    begun += record.State > State::Unlocked;
    cleared += record.State >= State::Cleared;
    complete += record.State == State::Complete;
  }
  return !begun ? State::Unlocked : cleared < total ? State::NotCleared : complete < total ? State::Cleared : State::Complete;
}

class EventListScrollItemView : public TypedViewBase<EventCard> {
 public:
  Ref<Image> image;
  Ref<Label> name, remainingTimeText;
  Ref<QuestItemBadgeView> badge;
  LAYOUT_OF(ViewBase, EventListScrollItemView, image, name, remainingTimeText, badge);

  void Refresh(const EventCard& next) override {
    card = next;
    const auto& schedule = card.Schedule;
    object->name = "event" + std::to_string(schedule.Id);
    banner = BannerLoader::LoadBanner(schedule.ListBannerImage, *image);
    name->text = schedule.Name;
    const DateTime now = Model::ServerNow();
    // An event can be displayed before it starts or after it ends; the card then shows no
    // remaining time.
    const bool runs = schedule.StartAt <= now && now < schedule.EndAt;
    remainingTimeText->text = runs ? DateTimeUtility::ConvertTextLimitTime(schedule.EndAt, now) : "";
    badge->Show(card.EventStatus);
  }
  const EventQuestSchedule& Shown() const { return card.Schedule; }

 private:
  EventCard card;
  Subscription banner;
};

class EventListPresenter : public ScreenPresenter {
 public:
  Ref<EventListModel> model;
  Ref<InfiniteScrollView> list;
  Ref<Object> noContent;
  LAYOUT_OF(ScreenPresenter, EventListPresenter, model, list, noContent);

  Task<> Enter() override {
    co_await model->UpdateEventList();
    std::vector<EventCard> cards;
    for (auto& schedule : *GetDataStore<EventQuestDataStore>().EventQuestSchedules) cards.push_back({schedule, StatusOf(schedule.Id)});
    std::ranges::sort(cards, {}, [](auto& card) { return card.Schedule.Id; });
    // Must come before the cards are moved into the list.
    noContent->SetActive(cards.empty());
    list->Refresh(std::move(cards));
  }

 protected:
  void Initialize() override {
    list->OnClickItem<EventListScrollItemView>([this](auto& view) { OnClickEvent(view.Shown()).Forget(); });
  }

 private:
  // Takes the schedule by value, because the coroutine still needs it after a wait, when the
  // clicked view may show another card.
  Task<> OnClickEvent(EventQuestSchedule schedule) {
    // Checked at the click, since the event can expire while the list is open.
    if (model->IsDisplayableEvent(schedule))
      co_return GameManager::ChangeScene(SceneName::EventOverview, EventOverviewArguments{schedule.Id});
    co_await CommonDialog::ShowErrorDialog(Text("EVENT_EXPIRED_DIALOG_TITLE"), Text("EVENT_EXPIRED_DIALOG_MESSAGE"));
    co_await Enter();
  }
};

// List of the current events.
class EventListScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, EventListScene);
};

}  // namespace Velnor
