#include "startup/account_screen.h"

#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "net/endpoints/account.h"

namespace Velnor {

using Network::Api;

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

Task<int> AccountModel::RequestMakeSession() {
  Api::SessionId = Api::TemporaryCommonKey = {};
  const auto reply = co_await CallApi(Server::App::AppMakeSessionPost);
  if (reply) {
    Api::SessionId = reply->SessionId;
    Api::TemporaryCommonKey = reply->TemporaryCommonKey;
  }
  co_return reply.ResultCode;
}

Task<> AccountPresenter::Enter() {
  bool hasLedOn = false;
  try {
    hasLedOn = co_await EnterInternal();
  } catch (const std::exception&) {
    LogException(std::current_exception());
  }
  if (!hasLedOn) GameManager::ChangeScene(SceneName::Title);
}

}  // namespace Velnor
