#pragma once
#include <filesystem>

#include "common/velnor.h"

// The movies and sounds that lie on the server and are kept on the device: which there are, which are missing, and fetching them.
namespace Velnor::MediaResourceManager {

std::filesystem::path DownloadedResoucePath();  // where they are kept

Task<> CheckUpdateResources();    // which set of them is the current one
bool IsNecessaryToDownload();     // another one than on this device
Task<bool> PrepareForDownload();  // stops what still comes, and finds out what is missing; false: the list can't be had

// After PrepareForDownload. True when everything is here; what failed is missing again the next time.
Task<bool> StartDownload(int parallelDownloadCount = 1);
Task<> StopDownload();  // what has come already is kept
float DownloadingRate();  // of the files that were missing, by size
int64_t DownloadTotalSize();
int NumDownloadFile();

Task<> DeleteCache();

}  // namespace Velnor::MediaResourceManager
