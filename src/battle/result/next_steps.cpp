#include "battle/result/next_steps.h"

#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"

namespace Velnor::Battle {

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
  const SavedQuest& saved = arguments->Saved;
  const bool isStory = arguments->Battle->Origin.Type == AppConst::QuestType::QuestStory;
  view->wayButton->SetText(Text(saved.ReleasedSeasonId    ? "BATTLE_RESULT_SEASON_BUTTON"
                                : saved.ReleasedChapterId ? "BATTLE_RESULT_CHAPTER_BUTTON"
                                : isStory                 ? "BATTLE_RESULT_EPISODE_BUTTON"
                                                          : "BATTLE_RESULT_DIFFICULTY_BUTTON"));
  view->costText->text = std::to_string(Cost());
  staminaChanges = Stamina().Subscribe([this](int) { view->retryButton->SetGrayout(!CanRepeat()); });
  SetActiveView(false);
}

bool BattleResultPortalPresenter::CanRepeat() const { return *Stamina() >= Cost() && IsOpenNow(arguments->Battle->Origin); }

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

void BattleResultPortalPresenter::GoOn() { GoToList(arguments->Battle->Origin); }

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
