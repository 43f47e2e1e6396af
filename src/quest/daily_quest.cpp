/*
 * Lists the daily quest schedules with their remaining plays and opens the difficulty screen for a
 * tapped one. DailyQuestModel::Load fixes a time and its weekday, and the cards, counts and
 * sorting all use that weekday until the next load. The presenter draws the list after loading and
 * again when the store's schedules change. A tap on a later date reloads instead of opening the
 * quest.
 */
#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/api_access_data_store.h"
#include "dialog/common_dialog.h"
#include "framework/infinite_scroll_view.h"
#include "quest/daily_plays.h"
#include "quest/quest_model_base.h"
#include "ui/badges.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Model::GetDataStore;
using Model::DailyQuestDataStore;
using Model::ScheduleData;

class DailyQuestModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, DailyQuestModel);
  DateTime LoadedAt;
  AppConst::DayOfWeek DayOfWeek{};  // weekday of LoadedAt

  Task<> Load() {
    SetSceneEnterDate();
    co_await RequestGetUserDailyQuests();
    // Read once, after the response, so that the time and the weekday can't fall on different
    // sides of midnight.
    LoadedAt = Model::ServerNow();
    DayOfWeek = DateTimeUtility::GetDayOfWeek(LoadedAt);
  }
};

// List entry of a daily quest schedule.
struct DailyCard {
  // Shared with the store, not copied, while LimitOverText is worked out when the card is made.
  // The presenter makes new cards when the schedules change, which keeps the two in step.
  std::shared_ptr<ScheduleData> Schedule;
  AppConst::DayOfWeek Today{};
  std::string LimitOverText;  // reason why it can't be played any more today; empty: it can
};

class DailyScrollItemView : public TypedViewBase<DailyCard> {
 public:
  Ref<Image> icon, edge;
  Ref<Label> name, description, day, possible, possibleValue, limit, stars;
  Ref<Object> lock, ticket;  // lock: no plays left; ticket: a play was bought for another weekday
  Ref<QuestItemBadgeView> badge;
  Color todayColor, otherColor;  // text colors of the weekday, if the quest belongs to today or to another day
  LAYOUT_OF(ViewBase, DailyScrollItemView, icon, edge, name, description, day, possible, possibleValue, limit, stars, lock, ticket, badge,
            todayColor, otherColor);

  void Refresh(const DailyCard& next) override {
    card = next;
    const ScheduleData& schedule = *card.Schedule;
    const bool isOver = !card.LimitOverText.empty(), isOfOtherDay = schedule.IsOfOtherDay(card.Today);
    object->name = "daily" + std::to_string(schedule.Id);
    imageLoad = DailyBannerLoader::LoadDailyBannerImage(schedule.IconImage, *icon);
    edge->object->SetActive(schedule.DayOfWeek != AppConst::DayOfWeek::None);
    // A schedule without a weekday has the value 0 here: its edge is hidden, so the color needn't
    // be set, and its weekday text is empty.
    if (schedule.DayOfWeek) edge->color = schedule.DayOfWeekColor();
    name->text = schedule.Name;
    description->text = schedule.Description;
    day->text = schedule.DayOfWeek ? Text("DAILY_DAY_OF_WEEK_" + std::to_string(schedule.DayOfWeek)) : "";
    day->color = isOfOtherDay ? otherColor : todayColor;
    stars->text = TextManager::Format("COMMON_FRACTION", schedule.ClearMissionNum(), schedule.TotalMissionNum());
    badge->Show(schedule.State());

    const auto plays = DailyPlays::CountOf(schedule, card.Today);
    possible->text = plays.Caption;
    possibleValue->text = plays.ToText();
    limit->text = card.LimitOverText;
    // The lock and the gray button differ. With no plays left but one still for sale, the lock is
    // shown while LimitOverText is empty, so the button isn't grayed out.
    lock->SetActive(!schedule.CountPlaysLeft(card.Today));
    ticket->SetActive(isOfOtherDay && schedule.RetryReaminingCount > 0);
    object->Get<VelnorButton>()->SetGrayout(isOver);
  }
  const DailyCard& Shown() const { return card; }

 private:
  DailyCard card;
  Subscription imageLoad;
};

class DailyQuestPresenter : public ScreenPresenter {
 public:
  Ref<DailyQuestModel> model;
  Ref<InfiniteScrollView> list;
  Ref<Label> otherDays, otherDaysValue;
  LAYOUT_OF(ScreenPresenter, DailyQuestPresenter, model, list, otherDays, otherDaysValue);

  Task<> Enter() override {  // if the request fails, shows the last known state
    co_await model->Load();
    hasEntered = true;
    Show();
  }

 protected:
  void Initialize() override {
    list->OnClickItem<DailyScrollItemView>([this](auto& view) { Open(view.Shown()).Forget(); });
    // The store can report a change before the first load has finished; Show then returns at once
    // because of hasEntered.
    GetDataStore<DailyQuestDataStore>().Schedules.Subscribe([this](auto&) { Show(); }).AddTo(*this);
  }

 private:
  void Show() {
    // Until the first load, the model has no real weekday to work with.
    if (!hasEntered) return;
    std::vector<DailyCard> cards;
    for (auto& [id, schedule] : *GetDataStore<DailyQuestDataStore>().Schedules)
      cards.push_back({schedule, model->DayOfWeek, DailyPlays::LimitOverText(*schedule, model->DayOfWeek)});
    // Playable schedules come first, as false sorts before true. Within both groups the sequence
    // for the loaded weekday decides, then the Id.
    std::ranges::sort(cards, {}, [this](auto& card) {
      return std::tuple(!card.LimitOverText.empty(), card.Schedule->GetSequence(model->DayOfWeek), card.Schedule->Id);
    });
    list->Refresh(std::move(cards));
    const auto others = DailyPlays::CountOfOtherDays(model->DayOfWeek);
    otherDays->text = others.Caption;
    otherDaysValue->text = others.ToText();
  }

  // Takes the card by value, because the coroutine can outlast the list's current content: it
  // waits for a dialog, and Enter refreshes the rows.
  Task<> Open(DailyCard card) {
    // Compares dates, not elapsed time: loaded at 23:59 and tapped at 00:01, the list is out of
    // date. After the notice it is loaded again, and the tap opens nothing, since the card's
    // counts belong to the day before.
    if (Model::ServerNow().Date() != model->LoadedAt.Date()) {
      co_await CommonDialog::ShowNoticeDialog(Text("DAILY_QUEST_EXPIRED_TITLE"), Text("DAILY_QUEST_EXPIRED_MESSAGE"));
      co_return co_await Enter();
    }
    if (!card.LimitOverText.empty()) {
      OverLayText::Show(card.LimitOverText);
      co_return;
    }
    // Passes on the weekday of the load, so the next scene starts from the same day as this list.
    GameManager::ChangeScene(SceneName::DailyQuestDifficulty, QuestOrigin{.Type = AppConst::QuestType::DailyQuestStory,
                                                                          .ScheduleId = card.Schedule->Id,
                                                                          .DayOfWeek = model->DayOfWeek});
  }

  bool hasEntered = false;
};

// List of daily quests: two for every day, and one for each weekday.
class DailyQuestScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, DailyQuestScene);
};

}  // namespace Velnor
