#include "battle/result/next_steps.h"

#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"

namespace Velnor::Battle {

using enum AppConst::QuestType;

// Whether the quest is offered once more: an event or advent within its period, a training while it is free and still that day.
static bool IsPlayable(const QuestOrigin& origin) {
  if (origin.Type != DailyQuestStory) return IsOpenNow(origin);
  const auto* schedule =
      Model::GetDataStore<Model::DailyQuestDataStore>().Schedules->Find(MasterDailyQuestScheduleId(origin.ScheduleId));
  const DateTime now = Model::GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->Now();
  return schedule && DateTimeUtility::GetDayOfWeek(now) == origin.DayOfWeek && (*schedule)->CountFreePlaysLeft(origin.DayOfWeek);
}

static const Observable<int>& Stamina() { return Model::GetDataStore<Model::UserDataStore>().ActionPoint; }

int BattleResultPortalPresenter::Cost() const {
  const auto quest = FindQuest(arguments->Battle->Origin);
  return quest ? quest->ActionPoint : arguments->QuestBefore.ActionPoint;
}

void BattleResultPortalPresenter::Initialize() {
  view->retryButton->OnClick().Subscribe([this] { Retry().Forget(); }).AddTo(*this);
  view->deckEditButton->OnClick().Subscribe([this] { GoToDeck(arguments->Battle->Origin); }).AddTo(*this);
  view->wayButton->OnClick().Subscribe([this] { GoOn(); }).AddTo(*this);
  SetActiveView(false);
  isInitialized = true;
}

void BattleResultPortalPresenter::SetArguments(ResultArgumentsPointer won) {
  arguments = std::move(won);
  view->costText->text = std::to_string(Cost());
  changes =
      CombineLatest(EveryFrame().Select([this](float) { return IsPlayable(arguments->Battle->Origin); }).DistinctUntilChanged(),
                    Stamina())
          .Subscribe([this](const auto& now) { ShowWays(std::get<0>(now)); });
  SetActiveView(false);
}

void BattleResultPortalPresenter::ShowWays(bool isPlayable) {
  const SavedQuest& saved = arguments->Saved;
  const auto type = arguments->Battle->Origin.Type;
  view->deckEditButton->object->SetActive(isPlayable);
  view->retryButton->object->SetActive(isPlayable);
  view->retryButton->SetGrayout(*Stamina() < Cost());
  isListOfAll = !isPlayable || saved.IsAllDifficultyClear;
  view->wayButton->SetText(Text(saved.ReleasedChapterId                         ? "BATTLE_RESULT_CHAPTER_BUTTON"
                                : saved.ReleasedSeasonId                        ? "BATTLE_RESULT_SEASON_BUTTON"
                                : isListOfAll                                   ? "BATTLE_RESULT_LIST_BUTTON"
                                : type == QuestStory || type == EventQuestStory ? "BATTLE_RESULT_EPISODE_BUTTON"
                                                                                : "BATTLE_RESULT_DIFFICULTY_BUTTON"));
}

bool BattleResultPortalPresenter::CanRepeat() const { return *Stamina() >= Cost() && IsPlayable(arguments->Battle->Origin); }

Task<> BattleResultPortalPresenter::Retry() {
  if (view->retryButton->IsGrayout()) {
    co_return co_await CommonDialog::ShowNoticeDialog(Text("BATTLE_RESULT_RETRY_BUTTON"), Text("COMMON_STAMINA_NOT_ENOUGH"));
  }
  co_await RetryBattle(control);
}

Task<bool> BattleResultPortalPresenter::RetryBattle(ControlType control) {
  const auto& before = *arguments->Battle;
  const auto started = co_await model->RequestStartBattle(before.Origin, before.UseDeckIndex);
  if (!started.IsSuccess) co_return false;
  auto next = std::make_shared<BattleArguments>();
  static_cast<IBattleArguments&>(*next) = *arguments->Battle;
  next->UserQuestTransactionId = started.TransactionId;
  next->NormalDropItemCount = started.NormalDropItemCount;
  next->RareDropItemCount = started.RareDropItemCount;
  next->ControlType = control;
  GameManager::ChangeScene(SceneName::BattleRetry, BattleArgumentsPointer(std::move(next)));
  co_return true;
}

void BattleResultPortalPresenter::GoOn() {
  static const std::map<AppConst::QuestType, SceneName> lists{{EventQuestStory, SceneName::EventTop},
                                                              {DailyQuestStory, SceneName::DailyQuest},
                                                              {AdventQuestStory, SceneName::AdventQuest}};
  const SavedQuest& saved = arguments->Saved;
  const QuestOrigin& origin = arguments->Battle->Origin;
  if (saved.ReleasedChapterId || saved.ReleasedSeasonId)
    GameManager::ChangeScene(SceneName::StoryQuestSeason, SeasonArguments{.SeasonId = saved.ReleasedSeasonId.value_or(0)});
  else if (isListOfAll) GameManager::ChangeScene(lists.at(origin.Type));
  else GoToList(origin);
}

// The battle begins anew by way of this screen, since a screen can't follow itself.
class BattleRetryScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, BattleRetryScene);

 protected:
  Task<> CoEntranceDirection(SceneName) override {
    GameManager::ChangeScene(SceneName::Battle, GameManager::GetArguments<BattleArgumentsPointer>().value_or(nullptr));
    co_return;
  }
};

}  // namespace Velnor::Battle
