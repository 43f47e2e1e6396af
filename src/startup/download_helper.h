#pragma once
#include <any>

#include "common/scene_name.h"
#include "common/velnor.h"

// The way to a screen whose pictures and sounds may still lie on the server.
namespace Velnor::DownloadHelper {

// False: the player doesn't want the download, or there is no such screen; nothing changes.
Task<bool> ChangeSceneAndDownloadConfirm(SceneName sceneName, std::any sceneArgs = {});

}  // namespace Velnor::DownloadHelper
