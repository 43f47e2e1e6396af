/*
 * Uncovers an account screen on demand, and falls back to the title screen if a presenter has
 * opened no other.
 */
#include "startup/account_screen.h"

#include "core/fade_manager.h"
#include "core/game_manager.h"

namespace Velnor {

Task<> AccountView::Enter() {
  if (object->IsActive()) co_return;
  object->SetActive(true);
  co_await FadeManager::Instance()->FadeInAnimation();
}

Task<> AccountPresenter::Enter() {
  if (!co_await EnterInternal()) GameManager::ChangeScene(SceneName::Title);
}

}  // namespace Velnor
