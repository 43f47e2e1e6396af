/*
 * Ties a scene change to the button's clicks; the handler keeps its own copies of next and
 * arguments.
 */
#include "core/navigate_on_click.h"

#include "core/game_manager.h"

namespace Velnor {

void NavigateOnClick(VelnorButton& button, SceneName next, std::function<std::any()> arguments) {
  button.OnClick().Subscribe([=] { GameManager::ChangeScene(next, arguments ? arguments() : std::any()); }).AddTo(button);
}

}  // namespace Velnor
