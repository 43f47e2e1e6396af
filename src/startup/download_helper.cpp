#include "startup/download_helper.h"

#include "core/game_manager.h"
#include "engine/scene/scenes.h"

namespace Velnor {

// This build brings everything with it.
Task<bool> DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName sceneName, std::any sceneArgs) {
  if (!Scenes::Exists(NameOf(sceneName))) co_return false;
  GameManager::ChangeScene(sceneName, std::move(sceneArgs));
  co_return true;
}

}  // namespace Velnor
