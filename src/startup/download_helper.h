#pragma once
#include <any>

#include "common/scene_name.h"
#include "common/velnor.h"

namespace Velnor {

// Arguments of the download screen: assets to download, by key or label, and the screen that follows.
struct DownloadArguments {
  std::vector<std::string> Keys;
  SceneName NextSceneName{};
  std::any NextSceneArgs;
};

NAMED_ENUM(DownloadType, Unknown, Batch, Split)  // Batch: all assets; Split: only those needed now

// Opens screens whose assets may have to be downloaded first.
namespace DownloadHelper {

// Number of bytes that still have to be downloaded.
int64_t GetDownloadSize(std::vector<std::string> keys);  // assets with these addresses or labels, and those that are always needed
int64_t GetDonwloadBatchSize();                          // all assets
int64_t GetDonwloadMediaSize();                          // movies and sounds
inline int64_t GetDownloadAnySize() { return GetDonwloadBatchSize() + GetDonwloadMediaSize(); }

Task<bool> ShowDownloadConfirmDialog(int64_t downloadSize);
Task<DownloadType> ShowDownloadTypeSelectDialog(std::vector<std::string> keys);  // asks whether to download only these assets or all
void ChangeSceneAndDownload(std::vector<std::string> downloadKeys, SceneName sceneName, std::any sceneArgs);
void ChangeSceneAndDownloadBatch(SceneName sceneName, std::any sceneArgs = {});

// Asks before a download. Returns false and stays on the current screen if the player declines.
Task<bool> ChangeSceneAndDownloadConfirm(SceneName sceneName, std::any sceneArgs = {});

}  // namespace DownloadHelper
}  // namespace Velnor
