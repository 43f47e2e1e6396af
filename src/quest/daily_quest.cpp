#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "dialog/common_dialog.h"
#include "framework/infinite_scroll_view.h"
#include "net/endpoints/event.h"
#include "quest/quest_model_base.h"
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
  AppConst::DayOfWeek DayOfWeek{};  // as the list was loaded

  Task<bool> RequestGetUserDailyQuests() {
    SetSceneEnterDate();
    const auto reply = co_await CallApi(Server::DailyQuest::DailyQuestGetUserDailyQuestsPost);
    DayOfWeek = DateTimeUtility::GetDayOfWeek(GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->Now());
    if (!reply) co_return false;
    GetDataStore<DailyQuestDataStore>().ApplyAll(reply->UserDailyQuestSchedules, reply->UserDailyQuests);
    UpdateUserVipEffects(reply->UserVipEffects);
    co_return true;
  }
};

// A set of quests as its card shows it.
struct DailyCard {
  std::shared_ptr<ScheduleData> Schedule;
  std::string PossibleText, LimitOverText;  // the latter on a locked one
  int PossibleValue = 0;
  bool IsToday = false;
};

static DailyCard MakeCard(const std::shared_ptr<ScheduleData>& schedule, AppConst::DayOfWeek today) {
  const auto& store = GetDataStore<DailyQuestDataStore>();
  DailyCard card{.Schedule = schedule, .IsToday = !schedule->IsOfOtherDay(today)};
  const int waiting = schedule->RetryReaminingCount;
  if (card.IsToday) {
    const int freeLeft = schedule->FreePlayCountMax() - schedule->FreePlayCount();
    card.PossibleText = Text(freeLeft > 0 ? "DAILY_QUEST_REMAIN_FREE_POSSIBLE" : "DAILY_QUEST_REMAIN_RETRY_POSSIBLE");
    card.PossibleValue = freeLeft > 0 ? freeLeft : schedule->PaidPlayCountMax() - schedule->PaidPlayCount;
    if (freeLeft <= 0 && card.PossibleValue <= 0 && !waiting) card.LimitOverText = Text("DAILY_QUEST_RETRY_LIMIT_OVER");
    return card;
  }
  const int mostOfOne = Constants::GetInt("DAILY_QUEST_UNLOCK_COUNT"), most = Constants::GetInt("DAILY_QUEST_MAX_UNLOCK");
  const int taken = store.GetOtherDayOfWeekTotalPlayCount(today) + store.GetTotalRetryReaminingCountAtOtherDayOfWeek(today);
  card.PossibleText = Text("DAILY_QUEST_REMAIN_UNLOCK_POSSIBLE");
  card.PossibleValue = std::max(0, mostOfOne - schedule->PaidPlayCount);
  if (waiting > 0 || (schedule->PaidPlayCount < mostOfOne && taken < most)) return card;
  card.LimitOverText = Text(schedule->PaidPlayCount >= mostOfOne ? "DAILY_QUEST_CURRENT_DAY_CLEARED" : "DAILY_QUEST_UNLOCK_LIMIT_OVER");
  return card;
}

class DailyScrollItemView : public TypedViewBase<DailyCard> {
 public:
  Ref<Image> icon, edge;
  Ref<Label> name, description, day, possible, possibleValue, limit, stars;
  Ref<Object> lock;
  Color todayColor, otherColor;  // of the weekday
  LAYOUT_OF(ViewBase, DailyScrollItemView, icon, edge, name, description, day, possible, possibleValue, limit, stars, lock,
            todayColor, otherColor);

  void Refresh(const DailyCard& next) override {
    card = next;
    const ScheduleData& schedule = *card.Schedule;
    object->name = "daily" + std::to_string(schedule.Id);
    picture = IconLoader::Load(PictureKind::DailyQuestIcon, schedule.IconImage, *icon);
    edge->object->SetActive(schedule.DayOfWeek != AppConst::DayOfWeek::None);
    if (schedule.DayOfWeek) edge->color = schedule.DayOfWeekColor();
    name->text = schedule.Name;
    description->text = schedule.Description;
    day->text = schedule.DayOfWeek ? Text("DAILY_DAY_OF_WEEK_" + std::to_string(schedule.DayOfWeek)) : "";
    day->color = card.IsToday ? todayColor : otherColor;
    stars->text = TextManager::Format("COMMON_FRACTION", schedule.ClearMissionNum(), schedule.TotalMissionNum());
    const bool isLocked = !card.LimitOverText.empty();
    lock->SetActive(isLocked);
    limit->text = card.LimitOverText;
    possible->text = isLocked ? "" : card.PossibleText;
    possibleValue->text = isLocked ? "" : std::to_string(card.PossibleValue);
    object->Get<VelnorButton>()->SetGrayout(isLocked);
  }
  const DailyCard& Shown() const { return card; }

 private:
  DailyCard card;
  Subscription picture;
};

class DailyQuestPresenter : public PresenterBase {
 public:
  Ref<DailyQuestModel> model;
  Ref<InfiniteScrollView> list;
  LAYOUT_OF(PresenterBase, DailyQuestPresenter, model, list);

  Task<> Enter() {  // after a failed call too: the list stands as it was known last
    co_await model->RequestGetUserDailyQuests();
    hasEntered = true;
    Show();
  }

 protected:
  void Initialize() override {
    list->OnInstantiateItem.Subscribe([this](const Ref<Object>& item) {
      const auto view = item->Get<DailyScrollItemView>();
      item->Get<VelnorButton>()->OnClick().Subscribe([=, this] { Open(view->Shown()).Forget(); }).AddTo(*view);
    }).AddTo(*this);
    GetDataStore<DailyQuestDataStore>().Schedules.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    isInitialized = true;
  }

 private:
  void Show() {
    if (!hasEntered) return;
    std::vector<DailyCard> cards;
    for (auto& [id, schedule] : *GetDataStore<DailyQuestDataStore>().Schedules) cards.push_back(MakeCard(schedule, model->DayOfWeek));
    std::ranges::sort(cards, {}, [this](auto& card) {
      return std::tuple(!card.LimitOverText.empty(), card.Schedule->GetSequence(model->DayOfWeek), card.Schedule->Id);
    });
    list->Refresh(std::move(cards));
  }

  Task<> Open(DailyCard card) {
    if (!card.LimitOverText.empty()) {
      OverLayText::Show(card.LimitOverText);
      co_return;
    }
    if (DateTimeUtility::GetDayOfWeek(GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->Now()) != model->DayOfWeek) {
      co_await CommonDialog::ShowNoticeDialog(Text("DAILY_QUEST_EXPIRED_TITLE"), Text("DAILY_QUEST_EXPIRED_MESSAGE"));
      co_return co_await Enter();
    }
    GameManager::ChangeScene(SceneName::DailyQuestDifficulty, QuestOrigin{.Type = AppConst::QuestType::DailyQuestStory,
                                                                          .ScheduleId = card.Schedule->Id,
                                                                          .DayOfWeek = model->DayOfWeek});
  }

  bool hasEntered = false;
};

// The training of the day: two kinds every day, one for each weekday.
class DailyQuestScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, DailyQuestScene, presenter);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    co_await presenter->Enter();
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }

 private:
  Ref<DailyQuestPresenter> presenter;
};

}  // namespace Velnor
