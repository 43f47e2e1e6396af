#pragma once
#include "engine/core/task.h"

// Location and list of the downloadable assets.
namespace Velnor::AssetCatalogUtility {

inline std::string& RuntimeUrl = *new std::string;  // base URL of assets, media and web pages, set by the server
void SetRuntimeUrl(const std::string& url);

Engine::Task<bool> Reinitialize();  // reloads the list, whose version is sent with all later API calls; false: failed
int64_t CalculateDownloadSize(const std::vector<std::string>& keys);  // in bytes

}  // namespace Velnor::AssetCatalogUtility
