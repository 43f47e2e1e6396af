#include "startup/download_helper.h"

#include "common/asset_catalog_utility.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "dialog/common_dialog.h"
#include "media/media_resource_manager.h"

namespace Velnor {

constexpr const char *downloadBatchLabel = "default", *downloadMinimumLabel = "Minimum";

int64_t DownloadHelper::GetDownloadSize(std::vector<std::string> keys) {
  keys.push_back(downloadMinimumLabel);
  return AssetCatalogUtility::CalculateDownloadSize(keys);
}
int64_t DownloadHelper::GetDonwloadBatchSize() { return GetDownloadSize({downloadBatchLabel}); }
int64_t DownloadHelper::GetDonwloadMediaSize() {
  const double media = static_cast<double>(MediaResourceManager::DownloadTotalSize());
  return static_cast<int64_t>((1 - MediaResourceManager::DownloadingRate()) * media);
}

Task<bool> DownloadHelper::ShowDownloadConfirmDialog(int64_t downloadSize) {
  return CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(
      {.DialogSize = Size::Medium,
       .Title = Text("DOWNLOAD_TITLE_CONFIRM_TITLE"),
       .Message = TextManager::Format("DOWNLOAD_TITLE_CONFIRM_MESSAGE", Format("{0:f1}", downloadSize * Utility::ByteToMB)),
       .AlertMessage = Text("DOWNLOAD_TITLE_CONFIRM_ALERT"),
       .NegativeButtonText = Text("COMMON_BUTTON_CANCEL"),
       .PositiveButtonText = Text("COMMON_BUTTON_OK"),
       .IsSystemDialog = true},
      false));
}

Task<DownloadType> DownloadHelper::ShowDownloadTypeSelectDialog(std::vector<std::string> keys) {
  const bool isAll = co_await CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(
      Text("DOWNLOAD_BULK_TITLE"),
      TextManager::Format("DOWNLOAD_BULK_MESSAGE", GetDownloadSize(std::move(keys)) * Utility::ByteToMB,
                          GetDonwloadBatchSize() * Utility::ByteToMB),
      {.AlertMessage = Text("DOWNLOAD_BULK_ALERT_MESSAGE"),
       .PositiveText = Text("DOWNLOAD_BULK_OK"),
       .NegativeText = Text("DOWNLOAD_BULK_CANCEL"),
       .IsModalClickable = false}));
  co_return isAll ? DownloadType::Batch : DownloadType::Split;
}

void DownloadHelper::ChangeSceneAndDownload(std::vector<std::string> downloadKeys, SceneName sceneName, std::any sceneArgs) {
  GameManager::ChangeScene(SceneName::Download, DownloadArguments{std::move(downloadKeys), sceneName, std::move(sceneArgs)});
}

void DownloadHelper::ChangeSceneAndDownloadBatch(SceneName sceneName, std::any sceneArgs) {
  ChangeSceneAndDownload({downloadBatchLabel, downloadMinimumLabel}, sceneName, std::move(sceneArgs));
}

Task<bool> DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName sceneName, std::any sceneArgs) {
  const int64_t size = GetDownloadAnySize();
  if (size > 0 && !co_await ShowDownloadConfirmDialog(size)) co_return false;
  if (size > 0) ChangeSceneAndDownloadBatch(sceneName, std::move(sceneArgs));
  else GameManager::ChangeScene(sceneName, std::move(sceneArgs));
  co_return true;
}

}  // namespace Velnor
