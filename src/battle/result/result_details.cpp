#include "battle/result/result_details.h"

#include "core/game_manager.h"

namespace Velnor::Battle {

Task<> ResultEventDetailScene::CoEntranceDirection(SceneName previous) {
  const auto arguments = GameManager::GetArguments<ResultEventDetailArguments>();
  const auto found = std::ranges::find_if(presenters, [&](auto& one) { return arguments && one->IsMatchArgs(*arguments); });
  if (found == presenters.end()) throw InvalidOperation("プレゼンターの取得に失敗しました");
  CurrentPresenter = *found;
  CurrentPresenter->SetArguments(*arguments);
  co_await VelnorSceneBase::CoEntranceDirection(previous);
  co_await CurrentPresenter->Enter();
}

Task<> ResultEventDetailScene::CoExitDirection(SceneName next) {
  if (CurrentPresenter) co_await CurrentPresenter->Exit();
  co_await VelnorSceneBase::CoExitDirection(next);
}

}  // namespace Velnor::Battle
