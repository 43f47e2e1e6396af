#include "startup/account_screen.h"

#include "core/fade_manager.h"
#include "core/game_manager.h"

namespace Velnor {

Task<> AccountView::Enter() {
  if (std::exchange(isEntered, true)) co_return;
  wholeCanvasGroup->object->SetActive(true);
  co_await FadeManager::Instance()->FadeInAnimation();
}

Task<> AccountView::Exit() {
  if (!isEntered) co_return;
  co_await FadeManager::Instance()->FadeOutAnimation();
  wholeCanvasGroup->object->SetActive(false);
  isEntered = false;
}

Task<> AccountPresenter::Enter() {
  if (!co_await EnterInternal()) GameManager::ChangeScene(SceneName::Title);
}

}  // namespace Velnor
