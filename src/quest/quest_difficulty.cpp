#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/velnor_scene_base.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/purchase_dialogs.h"
#include "net/endpoints/event.h"
#include "net/endpoints/quest.h"
#include "net/result_codes.h"
#include "quest/episode_list.h"
#include "quest/quest_model_base.h"
#include "ui/image_loader.h"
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
    if (reply) {
      UpdateUser(*reply->User);
      GetDataStore<DailyQuestDataStore>().ApplyDailyQuestSchedule(*reply->UserDailyQuestSchedule);
    }
    co_return reply.isSuccess;
  }
  Task<bool> RequestGetUserAdventQuests() {
    const auto reply = co_await CallApi(Server::Advent::AdventGetUserAdventQuestsPost);
    if (reply) {
      GetDataStore<AdventQuestDataStore>().Set(*reply.Data);
      UpdateUserVipEffects(reply->UserVipEffects);
    }
    co_return reply.isSuccess;
  }

 protected:
  // A new day began on the server: the list comes anew.
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override {
    if (response.ResultCode != Server::AppResultCode::DailyQuestReset) co_return co_await QuestModelBase::CheckResponse(std::move(response));
    co_await CommonDialog::ShowNoticeDialog(Text("DAILY_QUEST_EXPIRED_TITLE"), Text("DAILY_QUEST_EXPIRED_MESSAGE"));
    GameManager::ChangeScene(SceneName::DailyQuest);
    co_return Checked(ReactionType::None, false);
  }
};

// The quests of one schedule, from the easy to the hard one, on the same street as the story's.
class QuestDifficultyPresenter : public PresenterBase {
 public:
  Ref<QuestDifficultyModel> model;
  Ref<EpisodeList> list;
  Ref<Label> sign, counter;
  Ref<Image> street;
  LAYOUT_OF(PresenterBase, QuestDifficultyPresenter, model, list, sign, counter, street);

  Task<> Enter(QuestOrigin next) {
    origin = next;
    if (origin.Type == AdventQuestStory && co_await model->RequestGetUserAdventQuests() && !IsOpenNow(origin)) {
      co_await CommonDialog::ShowNoticeDialog(Text("EVENT_INVALID_DIALOG_TITLE"), Text("EVENT_INVALID_DIALOG_MESSAGE"), "", Size::Small);
      GameManager::ChangeScene(SceneName::AdventQuest);
    }
    hasEntered = true;
    Show();
  }
  Task<> Reveal() { return list->Enter(); }

 protected:
  void Initialize() override {
    GetDataStore<DailyQuestDataStore>().Schedules.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    GetDataStore<AdventQuestDataStore>().Quests.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    list->OnClick().Subscribe([this](int id) { GoToDeck(Of(id)); }).AddTo(*this);
    list->OnClickMask().Subscribe([this](int id) { Explain(id).Forget(); }).AddTo(*this);
    list->OnClickDetails().Subscribe([this](int id) { ShowMissionsOf(Of(id)).Forget(); }).AddTo(*this);
    isInitialized = true;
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
    list->Show(rows);
  }
  EpisodeRow MakeRow(int questId, int difficulty) const {
    const auto quest = FindQuest(Of(questId));
    EpisodeRow row{.Id = questId,
                   .Name = Text("QUEST_DIFFICULTY_" + std::to_string(difficulty)),
                   .State = quest->State,
                   .Power = quest->TotalPower,
                   .Stamina = quest->ActionPoint,
                   .Drops = quest->Drops};
    for (auto& mission : quest->Missions)
      if (mission.Number >= 1 && mission.Number <= 3) row.Stars[mission.Number - 1] = mission.IsClear;
    return row;
  }

  std::vector<EpisodeRow> DailyRows();
  std::vector<EpisodeRow> AdventRows();
  int Price() const;          // of the next daily play that isn't free
  bool IsLimitReached() const;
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

int QuestDifficultyPresenter::Price() const {
  const auto schedule = Schedule();
  return schedule->IsOfOtherDay(origin.DayOfWeek) ? GetDataStore<DailyQuestDataStore>().GetCostOtherDayOfWeek(origin.DayOfWeek)
                                                  : schedule->PaidPlayCost();
}

bool QuestDifficultyPresenter::IsLimitReached() const {
  const auto& store = GetDataStore<DailyQuestDataStore>();
  const auto schedule = Schedule();
  if (!schedule->IsOfOtherDay(origin.DayOfWeek)) return schedule->PaidPlayCount + schedule->RetryReaminingCount >= schedule->PaidPlayCountMax();
  const int taken = store.GetOtherDayOfWeekTotalPlayCount(origin.DayOfWeek) + store.GetTotalRetryReaminingCountAtOtherDayOfWeek(origin.DayOfWeek);
  return schedule->PaidPlayCount >= Constants::GetInt("DAILY_QUEST_UNLOCK_COUNT") || taken >= Constants::GetInt("DAILY_QUEST_MAX_UNLOCK");
}

std::vector<EpisodeRow> QuestDifficultyPresenter::DailyRows() {
  const auto schedule = Schedule();
  const bool isOther = schedule->IsOfOtherDay(origin.DayOfWeek);
  const int freeLeft = isOther ? 0 : schedule->FreePlayCountMax() - schedule->FreePlayCount();
  const bool isPlayable = schedule->RetryReaminingCount > 0 || freeLeft > 0;
  sign->text = schedule->Name;
  counter->text = Text("DAILY_QUEST_REMAIN_FREE_POSSIBLE") + " " + std::to_string(std::max(0, freeLeft) + schedule->RetryReaminingCount);
  background = ImageLoader::Shared().LoadImage("Quest/chapter_1_background.png", ImageLoader::LoadSpriteFromUrl, *street);

  std::vector<EpisodeRow> rows;
  for (auto& quest : schedule->Quests) {
    EpisodeRow row = MakeRow(quest->Id, quest->Difficulty);
    const bool isTooHard = *GetDataStore<Model::UserDataStore>().Level < quest->UnlockPlayerLevel;
    row.IsMasked = isTooHard || !isPlayable;
    if (isTooHard) row.Note = TextManager::Format("DAILY_QUEST_NOT_ENOUGH_LEVEL", quest->UnlockPlayerLevel);
    else if (row.IsMasked && IsLimitReached()) row.Note = Text("DAILY_QUEST_RETRY_LIMIT_OVER");
    else if (row.IsMasked) row.Note = TextManager::Format(isOther ? "DAILY_UNLOCK_COST_FORMAT_MASK" : "DAILY_RETRY_COST_FORMAT_MASK", Price());
    rows.push_back(std::move(row));
  }
  return rows;
}

std::vector<EpisodeRow> QuestDifficultyPresenter::AdventRows() {
  const auto& store = GetDataStore<AdventQuestDataStore>();
  if (const auto* schedule = store.AdventQuestSchedules->Find(origin.ScheduleId)) {
    sign->text = schedule->Name;
    background = ImageLoader::Shared().LoadImage(schedule->BackgroundImage, ImageLoader::LoadSpriteFromUrl, *street);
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
  if (IsLimitReached()) {
    OverLayText::Show(Text("DAILY_QUEST_RETRY_LIMIT_OVER"));
    co_return;
  }
  const int price = Price();
  const std::string kind = Schedule()->IsOfOtherDay(origin.DayOfWeek) ? "DAILY_UNLOCK" : "DAILY_RETRY";
  if (co_await ConfirmPurchase({.Type = PurchaseDialogType::ConsumeRuby,
                                .CostValue = price,
                                .TitleText = Text(kind + "_DIALOG_TITLE"),
                                .MessageText = Text(kind + "_COST_FORMAT"),
                                .WariningText = Text("DAILY_QUEST_RESET_WARNING")}))
    co_await model->RequestPurchaseRetryCount(origin.ScheduleId, price);
}

template <AppConst::QuestType type>
class QuestDifficultyScene : public VelnorSceneBase {
 public:
  Ref<QuestDifficultyPresenter> presenter;
  LAYOUT_FIELDS(VelnorSceneBase, presenter)

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    const auto origin = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.Type = type, .ScheduleId = 1});
    co_await presenter->Enter(origin);
    co_await AllOf(VelnorSceneBase::CoEntranceDirection(previous), presenter->Reveal());
  }
};
class DailyQuestDifficultyScene : public QuestDifficultyScene<DailyQuestStory> {
 public:
  LAYOUT_OF(QuestDifficultyScene, DailyQuestDifficultyScene);
};
class AdventQuestDifficultyScene : public QuestDifficultyScene<AdventQuestStory> {
 public:
  LAYOUT_OF(QuestDifficultyScene, AdventQuestDifficultyScene);
};

}  // namespace Velnor
