#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/advent_quest_data_store.h"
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

class QuestDifficultyModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, QuestDifficultyModel);

  Task<bool> RequestPurchaseRetryCount(int scheduleId, int price) {
    const auto reply = co_await CallApi(Models::PurchaseRetryCountRequest{scheduleId, price}, Server::DailyQuest::DailyQuestPurchaseRetryCountPost);
    if (!reply || !HasCome(reply->UserDailyQuestSchedule)) co_return false;
    UpdateUser(reply->User);
    GetDataStore<DailyQuestDataStore>().ApplyDailyQuestSchedule(*reply->UserDailyQuestSchedule);
    co_return true;
  }
};

// The difficulties of a daily quest or an advent, as shops of a street like the episodes of the story.
class QuestDifficultyPresenter : public ScreenPresenter {
 public:
  Ref<QuestDifficultyModel> model;
  Ref<EpisodeList> list;
  Ref<Label> sign, counter;
  Ref<Image> street;
  LAYOUT_OF(ScreenPresenter, QuestDifficultyPresenter, model, list, sign, counter, street);

  Task<> Enter() override {
    origin = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.Type = DailyQuestStory, .ScheduleId = 8});
    if (origin.Type == AdventQuestStory && co_await model->RequestGetUserAdventQuests()) {
      if (IsOpenNow(origin)) {
        GetDataStore<AdventQuestDataStore>().SaveNewAdventQuestSchedule(origin.ScheduleId, false);
      } else {
        co_await CommonDialog::ShowErrorDialog(Text("EVENT_INVALID_DIALOG_TITLE"), Text("EVENT_INVALID_DIALOG_MESSAGE"));
        GameManager::ChangeScene(SceneName::AdventQuest);
      }
    }
    hasEntered = true;
    street->color = Color(0.45f, 0.45f, 0.5f);  // it shows between the shops
    Show();
  }
  Task<> Reveal() override { return list->Enter(); }

 protected:
  void Initialize() override {
    GetDataStore<DailyQuestDataStore>().Schedules.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    GetDataStore<AdventQuestDataStore>().Quests.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    list->OnClick().Subscribe([this](int id) { GoToDeck(Of(id)); }).AddTo(*this);
    list->OnClickMask().Subscribe([this](int id) { Explain(id).Forget(); }).AddTo(*this);
    list->OnClickDetails().Subscribe([this](int id) { ShowMissionsOf(Of(id)).Forget(); }).AddTo(*this);
  }

 private:
  QuestOrigin Of(int questId) const {
    QuestOrigin quest = origin;
    quest.QuestId = questId;
    if (origin.Type == DailyQuestStory)
      quest.Difficulty = AppConst::Difficulty((*GetDataStore<DailyQuestDataStore>().Quests->Find(MasterDailyQuestId(questId)))->Difficulty);
    else if (const auto* advent = GetDataStore<AdventQuestDataStore>().AdventQuestEpisodes->Find(questId))
      quest.Difficulty = AppConst::Difficulty(advent->Difficulty);
    return quest;
  }

  void Show() {
    if (!hasEntered) return;
    std::vector<EpisodeRow> rows = origin.Type == DailyQuestStory ? DailyRows() : AdventRows();
    std::ranges::reverse(rows);  // the hardest on the right
    list->Show(rows, true);
  }
  EpisodeRow MakeRow(int questId, int difficulty) const {
    EpisodeRow row = Velnor::MakeRow(questId, *FindQuest(Of(questId)));
    row.Name = Text("QUEST_DIFFICULTY_" + std::to_string(difficulty));
    row.Number.clear();
    return row;
  }

  std::string PurchaseOf(const Model::ScheduleData& schedule) const {  // how the texts call it
    return schedule.IsOfOtherDay(origin.DayOfWeek) ? "DAILY_UNLOCK" : "DAILY_RETRY";
  }
  std::vector<EpisodeRow> DailyRows();
  std::vector<EpisodeRow> AdventRows();
  Task<> Explain(int questId);

  std::shared_ptr<Model::ScheduleData> Schedule() const {
    const auto* found = GetDataStore<DailyQuestDataStore>().Schedules->Find(MasterDailyQuestScheduleId(origin.ScheduleId));
    if (!found) throw InvalidOperation("there is no daily schedule " + std::to_string(origin.ScheduleId));
    return *found;
  }

  QuestOrigin origin;
  bool hasEntered = false;
  Subscription background;
};

std::vector<EpisodeRow> QuestDifficultyPresenter::DailyRows() {
  const auto schedule = Schedule();
  const bool isPlayable = schedule->CountPlaysLeft(origin.DayOfWeek) > 0;
  const auto plays = DailyPlays::CountOf(*schedule, origin.DayOfWeek);
  sign->text = schedule->Name;
  counter->text = plays.Caption + "　" + plays.ToText();
  background = DailyBannerLoader::LoadDailyBannerImage(Format(schedule->BackgroundImage, schedule->Id), *street);

  std::vector<EpisodeRow> rows;
  for (auto& quest : schedule->Quests) {
    EpisodeRow row = MakeRow(quest->Id, quest->Difficulty);
    const bool isTooHard = *GetDataStore<Model::UserDataStore>().Level < quest->UnlockPlayerLevel;
    row.IsMasked = isTooHard || !isPlayable;
    if (isTooHard) row.Note = TextManager::Format("DAILY_QUEST_NOT_ENOUGH_LEVEL", quest->UnlockPlayerLevel);
    else if (row.IsMasked && DailyPlays::CanBuy(*schedule, origin.DayOfWeek))
      row.Note = TextManager::Format(PurchaseOf(*schedule) + "_COST_FORMAT_MASK", DailyPlays::PriceOf(*schedule, origin.DayOfWeek));
    else if (row.IsMasked) row.Note = DailyPlays::LimitOverText(*schedule, origin.DayOfWeek);
    rows.push_back(std::move(row));
  }
  return rows;
}

std::vector<EpisodeRow> QuestDifficultyPresenter::AdventRows() {
  const auto& store = GetDataStore<AdventQuestDataStore>();
  if (const auto* schedule = store.AdventQuestSchedules->Find(origin.ScheduleId)) {
    sign->text = schedule->Name;
    background = BannerLoader::LoadBanner(schedule->BackgroundImage, *street);
  }
  counter->text = "";
  std::vector<EpisodeRow> rows;
  for (auto& [id, advent] : *store.AdventQuestEpisodes) {
    if (advent.AdventScheduleId != origin.ScheduleId) continue;
    EpisodeRow row = MakeRow(id, advent.Difficulty);
    row.IsMasked = row.State == AppConst::EpisodeState::Hide && advent.UnlockAdventQuestId;
    const auto* before = row.IsMasked ? store.AdventQuestEpisodes->Find(advent.UnlockAdventQuestId) : nullptr;
    if (before) row.Note = TextManager::Format("ADVENT_UNLOCK_FORMAT", Text("QUEST_DIFFICULTY_" + std::to_string(before->Difficulty)));
    rows.push_back(std::move(row));
  }
  std::ranges::sort(rows, {}, &EpisodeRow::Id);
  return rows;
}

// Why a quest can't be played. Where a play can be bought, it is offered.
Task<> QuestDifficultyPresenter::Explain(int questId) {
  if (origin.Type == AdventQuestStory) {
    OverLayText::Show(Text("QUEST_EPISODE_LOCK_ERROR"));
    co_return;
  }
  const auto& quest = **GetDataStore<DailyQuestDataStore>().Quests->Find(MasterDailyQuestId(questId));
  if (*GetDataStore<Model::UserDataStore>().Level < quest.UnlockPlayerLevel) {
    OverLayText::Show(Text("QUEST_DAILY_LOCK_ERROR"));
    co_return;
  }
  const auto schedule = Schedule();
  if (!DailyPlays::CanBuy(*schedule, origin.DayOfWeek)) {
    OverLayText::Show(DailyPlays::LimitOverText(*schedule, origin.DayOfWeek));
    co_return;
  }
  const int price = DailyPlays::PriceOf(*schedule, origin.DayOfWeek);
  const std::string kind = PurchaseOf(*schedule);
  if (co_await ConfirmPurchase({.Type = PurchaseDialogType::ConsumeRuby,
                                .CostValue = price,
                                .TitleText = Text(kind + "_DIALOG_TITLE"),
                                .MessageText = Text(kind + "_COST_FORMAT"),
                                .WariningText = Text("PURCHASE_CONFIRM_CONSUMPTION_EXPLANATION") + "\n" + Text("DAILY_QUEST_RESET_WARNING")}))
    co_await model->RequestPurchaseRetryCount(origin.ScheduleId, price);
}

class DailyQuestDifficultyScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, DailyQuestDifficultyScene);
};
class AdventQuestDifficultyScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, AdventQuestDifficultyScene);
};

}  // namespace Velnor
