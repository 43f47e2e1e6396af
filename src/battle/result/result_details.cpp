/*
 * Drives two screens that show pieces of a result on their own. The first reads its arguments in
 * Reveal, fills whichever views its layout provides, and waits until their animations have all
 * ended. The second prepares the event view in Enter, which Reveal relies on when it starts the
 * four point steps.
 */
#include "battle/result/result_details.h"

#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "engine/scene/template.h"

namespace Velnor::Battle {

// Shows the parts of a result that its layout has views for.
class ResultDetailPresenter final : public ScreenPresenter {
 public:
  Ref<ResultExpView> playerExp;
  Ref<ResultWinExpView> expView;
  Ref<ResultDropItemIconView> dropItem;  // template, copied for each item
  LAYOUT_OF(ScreenPresenter, ResultDetailPresenter, playerExp, expView, dropItem);

  Task<> Reveal() override {
    // Without arguments, empty defaults apply: experience goes from 0 to 0 and no boxes are
    // copied.
    const auto arguments = GameManager::GetArguments<ResultDetailArguments>().value_or(ResultDetailArguments());
    std::vector<Task<>> moves;
    if (playerExp) {
      playerExp->Set(LevelProgress::OfPlayer(arguments.PreviousUserData.Exp, arguments.UserData.Exp), true);
      moves.push_back(playerExp->Play());
    }
    if (expView) {
      expView->SetCharacterData(arguments.PreviousCharactersData, arguments.CharactersData);
      moves.push_back(expView->Play());
    }
    if (dropItem) dropItem->object->SetActive(false);
    for (auto& item : arguments.DropItemsData) {
      if (!dropItem) break;
      // The template has been hidden above, so each copy is activated explicitly before it plays.
      Object& drop = Copy(*dropItem->object, dropItem->object->Parent());
      drop.SetActive(true);
      drop.Get<ResultDropItemIconView>()->Show(item);
      moves.push_back(drop.Get<ResultDropItemIconView>()->Play());
    }
    co_await AllOf(std::move(moves));
  }
};
class ResultDetailScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, ResultDetailScene);
};

// ---------------------------------------------------------------- event points

class ResultEventDetailPresenter final : public ScreenPresenter {
 public:
  Ref<ResultEventDetailView> view;
  LAYOUT_OF(ScreenPresenter, ResultEventDetailPresenter, view);

  Task<> Enter() override {
    const auto arguments = GameManager::GetArguments<ResultEventDetailArguments>();
    // Setup looks up points by ScheduleId, so other quests are turned away before the view is
    // touched.
    if (!arguments || !BelongsToEvent(arguments->Origin)) throw InvalidOperation("only an event's quest has points to show");
    SavedQuest saved;
    saved.EventPoint = arguments->GainEventPoint;
    saved.EventRewards = arguments->EventRewards;
    view->Setup(arguments->Origin.ScheduleId, saved);
    co_return;
  }
  Task<> Reveal() override {
    Play().Forget();  // not awaited: it takes longer than the entrance of the screen
    co_return;
  }

 private:
  Task<> Play() {
    // Each step ends before the next block appears; the order is gained points, total, rewards,
    // next reward.
    co_await view->PlayGainPointAnimation();
    co_await view->PlayCumulativeGainPointAnimation();
    co_await view->OpenRewardItem();
    co_await view->PlayNextRewardPointAnimation();
  }
};
class ResultEventDetailScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, ResultEventDetailScene);
};

}  // namespace Velnor::Battle
