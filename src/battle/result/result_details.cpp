#include "battle/result/result_details.h"

#include "core/game_manager.h"
#include "engine/scene/template.h"

namespace Velnor::Battle {

Task<> ResultDetailScene::CoEntranceDirection(SceneName previous) {
  const auto arguments = GameManager::GetArguments<ResultDetailArguments>().value_or(ResultDetailArguments());
  std::vector<Task<>> moves;
  if (playerExp) {
    playerExp->Set(LevelWay::OfPlayer(arguments.PreviousUserData.Exp, arguments.UserData.Exp), true);
    moves.push_back(playerExp->Play());
  }
  for (std::size_t i = 0; i < characters.size(); ++i) {
    const bool isThere = i < arguments.PreviousCharactersData.size() && i < arguments.CharactersData.size();
    characters[i]->object->SetActive(isThere);
    if (!isThere) continue;
    characters[i]->SetCharacterData(arguments.PreviousCharactersData[i], arguments.CharactersData[i]);
    moves.push_back(characters[i]->Play());
  }
  if (dropItem) dropItem->object->SetActive(false);
  for (auto& item : arguments.DropItemsData) {
    if (!dropItem) break;
    Object& drop = Copy(*dropItem->object, dropItem->object->Parent());
    drop.SetActive(true);
    drop.Get<ResultDropItemIconView>()->Show(item);
    moves.push_back(drop.Get<ResultDropItemIconView>()->Play());
  }
  moves.push_back(VelnorSceneBase::CoEntranceDirection(previous));
  co_await AllOf(std::move(moves));
}

// ---------------------------------------------------------------- an event's points

class ResultEventDetailPresenter final : public ResultEventDetailPresenterBase {
 public:
  Ref<ResultEventDetailView> view;
  LAYOUT_OF(ResultEventDetailPresenterBase, ResultEventDetailPresenter, view);

  bool IsMatchArgs(const ResultEventDetailArguments& arguments) const override { return BelongsToEvent(arguments.Origin); }
  void SetArguments(const ResultEventDetailArguments& arguments) override {
    SavedQuest saved;
    saved.EventPoint = arguments.GainEventPoint;
    saved.EventRewards = arguments.EventRewards;
    view->Setup(arguments.Origin.ScheduleId, saved);
  }
  Task<> Enter() override {
    co_await view->PlayGainPointAnimation();
    co_await view->PlayCumulativeGainPointAnimation();
    co_await view->OpenRewardItem();
    co_await view->PlayNextRewardPointAnimation();
  }
  Task<> Exit() override { co_return; }
};

Task<> ResultEventDetailScene::CoEntranceDirection(SceneName previous) {
  const auto arguments = GameManager::GetArguments<ResultEventDetailArguments>();
  const auto found = std::ranges::find_if(presenters, [&](auto& one) { return arguments && one->IsMatchArgs(*arguments); });
  if (found == presenters.end()) throw InvalidOperation("プレゼンターの取得に失敗しました");
  CurrentPresenter = *found;
  CurrentPresenter->SetArguments(*arguments);
  co_await VelnorSceneBase::CoEntranceDirection(previous);
  CurrentPresenter->Enter().Forget();
}

Task<> ResultEventDetailScene::CoExitDirection(SceneName next) {
  if (CurrentPresenter) co_await CurrentPresenter->Exit();
  co_await VelnorSceneBase::CoExitDirection(next);
}

}  // namespace Velnor::Battle
