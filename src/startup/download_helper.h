#pragma once
#include <any>

#include "common/scene_name.h"
#include "common/velnor.h"

namespace Velnor {

// What the download screen is told: which assets by key or label, and where the player goes on.
struct DownloadArguments {
  std::vector<std::string> Keys;
  SceneName NextSceneName{};
  std::any NextSceneArgs;
};

// The way to a screen whose pictures and sounds may still lie on the server.
namespace DownloadHelper {

int64_t GetDownloadAnySize();  // of everything that is missing, in bytes
Task<bool> ShowDownloadConfirmDialog(int64_t downloadSize);
void ChangeSceneAndDownload(std::vector<std::string> downloadKeys, SceneName sceneName, std::any sceneArgs);

// False: the player doesn't want the download; nothing changes.
Task<bool> ChangeSceneAndDownloadConfirm(SceneName sceneName, std::any sceneArgs = {});

}  // namespace DownloadHelper
}  // namespace Velnor
