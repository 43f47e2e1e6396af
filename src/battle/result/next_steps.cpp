/*
 * Offers what to do after a won battle: repeat it, edit the deck, or go on to a list or event.
 * SetArguments() connects the buttons and keeps them current while the screen is open, through
 * UpdateButtons(). The base class handles stamina and the start of the next battle; one subclass
 * per quest type decides where the way button leads and, where needed, when the quest can be
 * played. A repeated battle passes through the retry screen at the end.
 */
#include "battle/result/next_steps.h"

#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/user_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "scenario/adv_manager.h"
#include "ui/overlay_text.h"

namespace Velnor::Battle {

using enum AppConst::QuestType;

// Event quests always do, advent quests only if their schedule is found and refers to an event
// schedule, other types never.
bool BelongsToEvent(const QuestOrigin& quest) {
  if (quest.Type != AdventQuestStory) return quest.Type == EventQuestStory;
  const auto* schedule = Model::GetDataStore<Model::AdventQuestDataStore>().AdventQuestSchedules->Find(quest.ScheduleId);
  return schedule && schedule->EventQuestScheduleId;
}

static const Observable<int>& Stamina() { return Model::GetDataStore<Model::UserDataStore>().ActionPoint; }

bool BattleResultPortalPresenterBase::IsPlayable() const { return IsOpenNow(Origin()); }
bool BattleResultPortalPresenterBase::CanRepeat() const { return *Stamina() >= CostActionPoint() && IsPlayable(); }
// Uses the quest's data from before the battle if FindQuest() has no result.
int BattleResultPortalPresenterBase::CostActionPoint() const { return FindQuest(Origin()).value_or(arguments->QuestBefore).ActionPoint; }

void BattleResultPortalPresenterBase::Initialize() {
  SetActiveView(false);
}

void BattleResultPortalPresenterBase::SetArguments(ResultArgumentsPointer won) {
  arguments = std::move(won);
  // RetryBattle() hands this value to the next battle, not the one in the arguments.
  control = arguments->ControlType;
  view->costText->text = std::to_string(CostActionPoint());
  // Without this, a second call would leave the old subscriptions in place, and one click would
  // act twice.
  bindings.Dispose();
  bindings.Keep(view->retryButton->OnClick().Subscribe([this] { Retry().Forget(); }));
  bindings.Keep(view->deckEditButton->OnClick().Subscribe([this] { GoToDeck(Origin()); }));
  bindings.Keep(view->wayButton->OnClick().Subscribe([this] { destination.Go(); }));
  bindings.Keep(view->eventSelectButton->OnClick().Subscribe([] { GameManager::ChangeScene(SceneName::EventList); }));
  // Checked every frame because a quest can close while the screen is open; only a change of the
  // result gets through.
  const auto isPlayable = EveryFrame().Select([this](float) { return IsPlayable(); }).DistinctUntilChanged();
  // Stamina takes part only to trigger an update when it changes; UpdateButtons() reads its value
  // itself.
  bindings.Keep(CombineLatest(isPlayable, Stamina()).Subscribe([this](const auto& now) { UpdateButtons(std::get<0>(now)); }));
  SetActiveView(false);
}

void BattleResultPortalPresenterBase::UpdateButtons(bool isPlayable) {
  view->deckEditButton->object->SetActive(isPlayable);
  view->retryButton->object->SetActive(isPlayable);
  // Too little stamina leaves the button visible but gray, while a quest that can't be played
  // hides it. At a cost of 10, stamina of 9 grays it out and 10 doesn't.
  view->retryButton->SetGrayout(*Stamina() < CostActionPoint());
  view->eventSelectButton->object->SetActive(!isPlayable && HasEvent());
  // Stored because the click handler uses it later, so the button's text and its target come from
  // the same decision.
  destination = NextDestination(isPlayable);
  view->wayButton->SetText(Text(destination.text));
}

Task<> BattleResultPortalPresenterBase::Retry() {
  // A gray button still reacts, to tell the player the reason.
  if (view->retryButton->IsGrayout()) OverLayText::Show(Text("COMMON_STAMINA_NOT_ENOUGH"));
  else co_await RetryBattle();
}

// Requests the start first and changes the scene only if that succeeds. The result tells whether a
// new battle is starting; after false, the player stays on this screen.
Task<bool> BattleResultPortalPresenterBase::RetryBattle() {
  const auto started = co_await model->RequestStartBattle(Origin(), arguments->Battle->UseDeckIndex);
  if (!started.IsSuccess) co_return false;
  // A copy, so that the arguments of the finished battle remain unchanged. Whatever SetStart() and
  // the lines below don't replace carries over.
  auto next = std::make_shared<BattleArguments>(*arguments->Battle);
  next->SetStart(started);
  next->ControlType = control;
  next->Speed = arguments->Speed;
  GameManager::ChangeScene(SceneName::BattleRetry, BattleArgumentsPointer(std::move(next)));
  co_return true;
}

// ---------------------------------------------------------------- presenters by quest type

static std::function<void()> To(SceneName scene) {
  return [scene] { GameManager::ChangeScene(scene); };
}

class BattleResultStoryQuestPortalPresenter final : public BattleResultPortalPresenterBase {
 public:
  LAYOUT_OF(BattleResultPortalPresenterBase, BattleResultStoryQuestPortalPresenter);
  AppConst::QuestType QuestType() const override { return QuestStory; }

  // Episodes without a battle are read again.
  Task<bool> RetryBattle() override {
    const auto episode = MasterDataManager::Get<MasterData::QuestEpisodes>().ListByKey(Origin().QuestId);
    // Episodes of other types take the normal way, with its start request and scene change.
    if (episode->Type != AppConst::EpisodeType::Scenario) co_return co_await BattleResultPortalPresenterBase::RetryBattle();
    // The returned object lives until the coroutine ends, and so until the request below has
    // finished.
    const auto cover = co_await AdvManager::Play(AdvManager::ScenarioCategory::Story, episode->ScenarioId);
    co_await model->RequestReadFinishScenario(episode->Id);
    // No battle has started, so the result is the same as for a failed start.
    co_return false;
  }

 protected:
  // Ignores whether the quest can still be played; only what the victory has released counts.
  Destination NextDestination(bool) const override {
    const SavedQuest& saved = arguments->Saved;
    if (!saved.ReleasedChapterId && !saved.ReleasedSeasonId)
      return {"BATTLE_RESULT_EPISODE_BUTTON", [this] { GoToList(Origin()); }};
    // A released chapter decides the text even if a season was released too. Both texts lead to
    // the same scene, with season 0 if only a chapter was released.
    return {saved.ReleasedChapterId ? "BATTLE_RESULT_CHAPTER_BUTTON" : "BATTLE_RESULT_SEASON_BUTTON",
            [season = saved.ReleasedSeasonId.value_or(0)] {
              GameManager::ChangeScene(SceneName::StoryQuestSeason, SeasonArguments{.SeasonId = season});
            }};
  }
};

class BattleResultEventQuestPortalPresenter final : public BattleResultPortalPresenterBase {
 public:
  LAYOUT_OF(BattleResultPortalPresenterBase, BattleResultEventQuestPortalPresenter);
  AppConst::QuestType QuestType() const override { return EventQuestStory; }

 protected:
  Destination NextDestination(bool isPlayable) const override {
    // Once the quest has closed, its episode list is no longer offered and the event list takes
    // its place.
    if (isPlayable) return {"BATTLE_RESULT_EPISODE_BUTTON", [this] { GoToList(Origin()); }};
    return {"BATTLE_RESULT_EVENT_BUTTON", To(SceneName::EventList)};
  }
};

class BattleResultDailyQuestPortalPresenter final : public BattleResultPortalPresenterBase {
 public:
  LAYOUT_OF(BattleResultPortalPresenterBase, BattleResultDailyQuestPortalPresenter);
  AppConst::QuestType QuestType() const override { return DailyQuestStory; }

 protected:
  // Only while free plays are left, and on the weekday that the quest belongs to.
  bool IsPlayable() const override {
    // A quest without a schedule counts as not playable.
    const auto* schedule =
        Model::GetDataStore<Model::DailyQuestDataStore>().Schedules->Find(MasterDailyQuestScheduleId(Origin().ScheduleId));
    const DateTime now = Model::ServerNow();
    // Uses server time, not the device's clock. As the base class checks this every frame, the
    // buttons also change when the weekday ends while the screen is open.
    return schedule && DateTimeUtility::GetDayOfWeek(now) == Origin().DayOfWeek &&
           (*schedule)->CountFreePlaysLeft(Origin().DayOfWeek);
  }
  Destination NextDestination(bool isPlayable) const override {
    if (isPlayable) return {"BATTLE_RESULT_DIFFICULTY_BUTTON", [this] { GoToList(Origin()); }};
    return {"BATTLE_RESULT_LIST_BUTTON", To(SceneName::DailyQuest)};
  }
};

class BattleResultAdventQuestPortalPresenter final : public BattleResultPortalPresenterBase {
 public:
  LAYOUT_OF(BattleResultPortalPresenterBase, BattleResultAdventQuestPortalPresenter);
  AppConst::QuestType QuestType() const override { return AdventQuestStory; }

 protected:
  Destination NextDestination(bool isPlayable) const override {
    // With all difficulties cleared, the way leads to the quest list even while the quest can be
    // played.
    if (isPlayable && !arguments->Saved.IsAllDifficultyClear)
      return {"BATTLE_RESULT_DIFFICULTY_BUTTON", [this] { GoToList(Origin()); }};
    return {"BATTLE_RESULT_LIST_BUTTON", To(SceneName::AdventQuest)};
  }
  // Matters only once the quest can't be played, when UpdateButtons() may show the event button.
  bool HasEvent() const override { return BelongsToEvent(Origin()); }
};

// Screen between two battles, since the Battle screen can't change to itself.
class BattleRetryPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, BattleRetryPresenter);

  Task<> Enter() override {
    co_await NextFrame();  // the change to this screen has to end first
    // Hands over the arguments from RetryBattle() unchanged, or a null pointer if there are none.
    GameManager::ChangeScene(SceneName::Battle, GameManager::GetArguments<BattleArgumentsPointer>().value_or(nullptr));
  }
};
class BattleRetryScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, BattleRetryScene);
};

}  // namespace Velnor::Battle
