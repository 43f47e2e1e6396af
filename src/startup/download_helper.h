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

NAMED_ENUM(DownloadType, Unknown, Batch, Split)  // everything at once, or what is needed first

// The way to a screen whose pictures and sounds may still lie on the server.
namespace DownloadHelper {

// What is missing, in bytes: assets by address or label, with what the game can't do without; all assets; movies and sounds; everything.
int64_t GetDownloadSize(std::vector<std::string> keys);
int64_t GetDonwloadBatchSize();
int64_t GetDonwloadMediaSize();
inline int64_t GetDownloadAnySize() { return GetDonwloadBatchSize() + GetDonwloadMediaSize(); }

Task<bool> ShowDownloadConfirmDialog(int64_t downloadSize);
Task<DownloadType> ShowDownloadTypeSelectDialog(std::vector<std::string> keys);  // these alone, or everything
void ChangeSceneAndDownload(std::vector<std::string> downloadKeys, SceneName sceneName, std::any sceneArgs);
void ChangeSceneAndDownloadBatch(SceneName sceneName, std::any sceneArgs = {});

// False: the player doesn't want the download; nothing changes.
Task<bool> ChangeSceneAndDownloadConfirm(SceneName sceneName, std::any sceneArgs = {});

}  // namespace DownloadHelper
}  // namespace Velnor
