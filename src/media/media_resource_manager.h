#pragma once
#include <filesystem>

#include "common/velnor.h"

// Downloads movies and sounds from the server, and keeps them on the device.
namespace Velnor::MediaResourceManager {

std::filesystem::path DownloadedResoucePath();  // download folder

Task<> CheckUpdateResources();    // fetches the hash of the server's current files
bool IsNecessaryToDownload();     // the fetched hash differs from that of the last complete download
Task<bool> PrepareForDownload();  // stops a running download and lists the missing files; returns false if the server's list is unavailable

// Call PrepareForDownload() first. Returns whether all files are there now. The next download retries those that failed.
Task<bool> StartDownload(int parallelDownloadCount = 1);
Task<> StopDownload();  // keeps the files that are complete
float DownloadingRate();  // progress by size, 0 to 1
int64_t DownloadTotalSize();
int NumDownloadFile();

Task<> DeleteCache();

}  // namespace Velnor::MediaResourceManager
