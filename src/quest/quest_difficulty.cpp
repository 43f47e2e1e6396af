/*
 * Runs the two screens on which the player picks a difficulty, one for daily quests and one for
 * advents. The shared base presenter leads taps on the episode list to the deck, the mission
 * dialog or an explanation, and draws the list from the rows that the derived presenter supplies.
 * Enter() first has the model load what is needed and then calls Begin(), which stores the chosen
 * origin and draws for the first time. The models hand over their data through the data stores;
 * the presenters subscribe to these and draw again when they change.
 */
#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/purchase_dialogs.h"
#include "net/endpoints/event.h"
#include "quest/daily_plays.h"
#include "quest/episode_list.h"
#include "quest/quest_model_base.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::AdventQuestDataStore;
using Model::DailyQuestDataStore;
using Model::GetDataStore;
using enum AppConst::QuestType;

// Base of the difficulty selection for daily quests and advents, on an episode map like that of the story.
class QuestDifficultyPresenter : public ScreenPresenter {
 public:
  Ref<EpisodeList> list;
  Ref<Label> sign, counter;  // name of the schedule; plays left today
  Ref<Image> street;         // background
  LAYOUT_FIELDS(ScreenPresenter, list, sign, counter, street)

  Task<> Reveal() override { return list->Enter(); }

 protected:
  virtual std::vector<EpisodeRow> Rows() = 0;  // easiest first
  virtual int DifficultyOf(int questId) const = 0;
  virtual Task<> Explain(int questId) = 0;     // called when a masked quest is tapped

  // An override must call this version too, or taps do nothing. The ids that the list reports are
  // quest ids, which Of() completes to an origin. AddTo() ties the subscriptions to the presenter
  // that they capture.
  void Initialize() override {
    list->OnClick().Subscribe([this](int id) { GoToDeck(Of(id)); }).AddTo(*this);
    // A click handler can't wait for a task, so the task is started and left to run by itself.
    list->OnClickMask().Subscribe([this](int id) { Explain(id).Forget(); }).AddTo(*this);
    list->OnClickDetails().Subscribe([this](int id) { ShowMissionsOf(Of(id)).Forget(); }).AddTo(*this);
  }
  // Call this once the data is loaded. The origin and the flag must be set before Show(), which
  // depends on both.
  void Begin(const QuestOrigin& chosen) {
    origin = chosen;
    hasEntered = true;
    street->color = Color(0.45f, 0.45f, 0.5f);  // darkened; visible between the shops
    Show();
  }
  void Show() {
    // A store can report a change while Enter() is still waiting for its request. The origin would
    // then still hold schedule 0, so nothing is drawn until Begin() has run.
    if (!hasEntered) return;
    std::vector<EpisodeRow> rows = Rows();
    std::ranges::reverse(rows);  // hardest on the right
    list->Show(rows, true);
  }
  // The quest must exist, since the result of FindQuest() is used without a test. The rows of one
  // schedule would share its name and have no episode number of their own, so the difficulty
  // serves as the name.
  EpisodeRow MakeRow(int questId) const {
    // The qualified name reaches the free function, which this member of the same name hides.
    EpisodeRow row = Velnor::MakeRow(questId, *FindQuest(Of(questId)));
    row.Name = DifficultyName(DifficultyOf(questId));
    row.Number.clear();
    return row;
  }

  // The chosen schedule and weekday; Of() adds the quest and its difficulty.
  QuestOrigin origin;
  // Kept as a member because it must outlast the call to Rows() that assigns it.
  Subscription background;

 private:
  // Copies the whole origin, so that type, schedule and weekday travel on to the deck and later
  // back to the list.
  QuestOrigin Of(int questId) const {
    QuestOrigin quest = origin;
    quest.QuestId = questId;
    quest.Difficulty = AppConst::Difficulty(DifficultyOf(questId));
    return quest;
  }
  bool hasEntered = false;
};

// ---------------------------------------------------------------- daily quests

class DailyQuestDifficultyModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, DailyQuestDifficultyModel);

  // Buys a play at the price that the player has confirmed. Nothing is drawn here: the presenter
  // is subscribed to the schedules of the store and redraws when the new one is applied.
  Task<bool> RequestPurchaseRetryCount(int scheduleId, int price) {
    const auto reply =
        co_await CallApi(Models::PurchaseRetryCountRequest{scheduleId, price}, Server::DailyQuest::DailyQuestPurchaseRetryCountPost);
    // A reply without the schedule counts as a failure, and then neither the user nor the store is
    // changed.
    if (!reply || !EnsureDelivered(reply->UserDailyQuestSchedule)) co_return false;
    UpdateUser(reply->User);
    GetDataStore<DailyQuestDataStore>().ApplyDailyQuestSchedule(*reply->UserDailyQuestSchedule);
    co_return true;
  }
};

class DailyQuestDifficultyPresenter final : public QuestDifficultyPresenter {
 public:
  Ref<DailyQuestDifficultyModel> model;
  LAYOUT_OF(QuestDifficultyPresenter, DailyQuestDifficultyPresenter, model);

  // Missions and item dialogs lead here directly, without the list that normally loads the plays of the day.
  Task<> Enter() override {
    auto chosen = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.Type = DailyQuestStory, .ScheduleId = 8});
    // Compares dates, not the time passed: plays loaded at 23:50 are out of date at 00:10, while
    // those loaded at 00:10 still count at 23:50 of the same day.
    const bool isKnown = GetDataStore<DailyQuestDataStore>().LoadedAt.Date() == Model::ServerNow().Date();
    // The weekday changes only together with freshly loaded plays. If they were known already, the
    // weekday of the list that the player came from stays; if the request fails, it stays too and
    // the screen opens with the stored data.
    if (!isKnown && co_await model->RequestGetUserDailyQuests()) chosen.DayOfWeek = DateTimeUtility::GetDayOfWeek(Model::ServerNow());
    Begin(chosen);
  }

 protected:
  void Initialize() override {
    QuestDifficultyPresenter::Initialize();
    GetDataStore<DailyQuestDataStore>().Schedules.Subscribe([this](auto&) { Show(); }).AddTo(*this);
  }
  int DifficultyOf(int questId) const override { return QuestOf(questId).Difficulty; }
  std::vector<EpisodeRow> Rows() override;
  Task<> Explain(int questId) override;

 private:
  // The quest must be in the store, which holds for the ids of the rows, as they come from the
  // stored schedule.
  static const Model::QuestData& QuestOf(int questId) {
    return **GetDataStore<DailyQuestDataStore>().Quests->Find(MasterDailyQuestId(questId));
  }
  // A play for a schedule of another weekday unlocks it, one for today's schedule repeats it. The
  // first case gives keys such as DAILY_UNLOCK_DIALOG_TITLE, the second DAILY_RETRY_DIALOG_TITLE.
  std::string PurchaseOf(const Model::ScheduleData& schedule) const {  // prefix of its text keys
    return schedule.IsOfOtherDay(origin.DayOfWeek) ? "DAILY_UNLOCK" : "DAILY_RETRY";
  }
  // Returns a shared pointer, so the schedule stays alive for the caller even if the store
  // replaces its entry in the meantime.
  std::shared_ptr<Model::ScheduleData> Schedule() const {
    const auto* found = GetDataStore<DailyQuestDataStore>().Schedules->Find(MasterDailyQuestScheduleId(origin.ScheduleId));
    if (!found) throw InvalidOperation("there is no daily schedule " + std::to_string(origin.ScheduleId));
    return *found;
  }
};

// Also updates the sign, the counter and the background, so that these and the rows come from the
// same state of the schedule.
std::vector<EpisodeRow> DailyQuestDifficultyPresenter::Rows() {
  const auto schedule = Schedule();
  // Plays are counted for the schedule as a whole, so running out of them masks its quests of
  // every difficulty.
  const bool isPlayable = schedule->CountPlaysLeft(origin.DayOfWeek) > 0;
  const auto plays = DailyPlays::CountOf(*schedule, origin.DayOfWeek);
  sign->text = schedule->Name;
  const bool isLocked = schedule->IsOfOtherDay(origin.DayOfWeek);
  counter->text = (isLocked ? Text("DAILY_QUEST_REMAIN_PLAYABLE_COUNT") : plays.Caption) + "　" + plays.ToText();
  background = DailyBannerLoader::LoadDailyBannerImage(Format(schedule->BackgroundImage, schedule->Id), *street);

  std::vector<EpisodeRow> rows;
  for (auto& quest : schedule->Quests) {
    EpisodeRow row = MakeRow(quest->Id);
    // Reaching the level is enough: with UnlockPlayerLevel 15, a player of level 14 is refused and
    // one of level 15 is not.
    const bool isTooHard = *GetDataStore<Model::UserDataStore>().Level < quest->UnlockPlayerLevel;
    row.IsMasked = isTooHard || !isPlayable;
    // The level comes first because buying a play wouldn't help a player whose level is too low.
    // After it comes the price of a further play, and last the text for when none can be bought.
    if (isTooHard) row.Note = TextManager::Format("DAILY_QUEST_NOT_ENOUGH_LEVEL", quest->UnlockPlayerLevel);
    else if (row.IsMasked && DailyPlays::CanBuy(*schedule, origin.DayOfWeek))
      row.Note = TextManager::Format(PurchaseOf(*schedule) + "_COST_FORMAT_MASK", DailyPlays::PriceOf(*schedule, origin.DayOfWeek));
    else if (row.IsMasked) row.Note = DailyPlays::LimitOverText(*schedule, origin.DayOfWeek);
    rows.push_back(std::move(row));
  }
  return rows;
}

// Offers to buy a play or, if that isn't possible, shows the reason.
Task<> DailyQuestDifficultyPresenter::Explain(int questId) {
  // Tests in the same order as Rows(), so that the answer to a tap agrees with the note on the
  // row.
  if (*GetDataStore<Model::UserDataStore>().Level < QuestOf(questId).UnlockPlayerLevel) {
    OverLayText::Show(Text("QUEST_DAILY_LOCK_ERROR"));
    co_return;
  }
  const auto schedule = Schedule();
  if (!DailyPlays::CanBuy(*schedule, origin.DayOfWeek)) {
    OverLayText::Show(DailyPlays::LimitOverText(*schedule, origin.DayOfWeek));
    co_return;
  }
  // Price and kind are fixed before the dialog opens, so the amount sent to the server is the one
  // that the player agreed to.
  const int price = DailyPlays::PriceOf(*schedule, origin.DayOfWeek);
  const std::string kind = PurchaseOf(*schedule);
  if (co_await ConfirmPurchase({.Type = PurchaseDialogType::ConsumeRuby,
                                .CostValue = price,
                                .TitleText = Text(kind + "_DIALOG_TITLE"),
                                .MessageText = Text(kind + "_COST_FORMAT"),
                                .WariningText = Text("PURCHASE_CONFIRM_CONSUMPTION_EXPLANATION") + "\n" +
                                                Text("DAILY_QUEST_RESET_WARNING")}))
    co_await model->RequestPurchaseRetryCount(origin.ScheduleId, price);
}

class DailyQuestDifficultyScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, DailyQuestDifficultyScene);
};

// ---------------------------------------------------------------- advents

class AdventQuestDifficultyModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, AdventQuestDifficultyModel);

  // Returns whether the advent is still running; if the request fails, assumes that it is.
  Task<bool> Load(QuestOrigin advent) {
    if (!co_await RequestGetUserAdventQuests()) co_return true;
    // Must follow the request, because it reads the schedules from the store that the request has
    // just refreshed.
    if (!IsOpenNow(advent)) co_return false;
    // Reached only if the advent was loaded and is running; otherwise the saved flag stays as it
    // was.
    GetDataStore<AdventQuestDataStore>().SaveNewAdventQuestSchedule(advent.ScheduleId, false);
    co_return true;
  }
};

class AdventQuestDifficultyPresenter final : public QuestDifficultyPresenter {
 public:
  Ref<AdventQuestDifficultyModel> model;
  LAYOUT_OF(QuestDifficultyPresenter, AdventQuestDifficultyPresenter, model);

  Task<> Enter() override {
    const auto advent = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.Type = AdventQuestStory, .ScheduleId = 1});
    // Begin() is left out for an advent that has ended, so no list is drawn behind the error
    // dialog. The scene changes once the dialog has been closed.
    if (co_await model->Load(advent)) co_return Begin(advent);
    co_await CommonDialog::ShowErrorDialog(Text("EVENT_INVALID_DIALOG_TITLE"), Text("EVENT_INVALID_DIALOG_MESSAGE"));
    GameManager::ChangeScene(SceneName::AdventQuest);
  }

 protected:
  void Initialize() override {
    QuestDifficultyPresenter::Initialize();
    // Watches the player's records, since these decide which difficulties are masked.
    GetDataStore<AdventQuestDataStore>().Quests.Subscribe([this](auto&) { Show(); }).AddTo(*this);
  }
  int DifficultyOf(int questId) const override {
    return GetDataStore<AdventQuestDataStore>().AdventQuestEpisodes->Find(questId)->Difficulty;
  }
  std::vector<EpisodeRow> Rows() override;
  // Unlike a daily quest, a masked advent quest can't be bought, so the same text serves for each
  // of them.
  Task<> Explain(int) override {
    OverLayText::Show(Text("QUEST_EPISODE_LOCK_ERROR"));
    co_return;
  }
};

std::vector<EpisodeRow> AdventQuestDifficultyPresenter::Rows() {
  const auto& store = GetDataStore<AdventQuestDataStore>();
  // Without the schedule the sign and the background keep their content, and the rows are still
  // built.
  if (const auto* schedule = store.AdventQuestSchedules->Find(origin.ScheduleId)) {
    sign->text = schedule->Name;
    background = BannerLoader::LoadBanner(schedule->BackgroundImage, *street);
  }
  counter->text = "";
  std::vector<EpisodeRow> rows;
  for (auto& [id, advent] : *store.AdventQuestEpisodes) {
    if (advent.AdventScheduleId != origin.ScheduleId) continue;
    EpisodeRow row = MakeRow(id);
    // Hide alone isn't enough, since the first quest of an advent is also Hide until it has a
    // record. If quest 2 names quest 1 as its predecessor and has no record, it is masked with
    // quest 1's difficulty in the note; quest 1 names none and stays open.
    row.IsMasked = row.State == AppConst::EpisodeState::Hide && advent.UnlockAdventQuestId;
    const auto* before = row.IsMasked ? store.AdventQuestEpisodes->Find(advent.UnlockAdventQuestId) : nullptr;
    if (before) row.Note = TextManager::Format("ADVENT_UNLOCK_FORMAT", DifficultyName(before->Difficulty));
    rows.push_back(std::move(row));
  }
  // The base expects the easiest quest first. Sorting by id gives that order as long as the ids of
  // an advent rise with the difficulty.
  std::ranges::sort(rows, {}, &EpisodeRow::Id);
  return rows;
}

class AdventQuestDifficultyScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, AdventQuestDifficultyScene);
};

}  // namespace Velnor
