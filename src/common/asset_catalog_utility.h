#pragma once
#include "engine/core/task.h"

// Where everything lies that is downloaded, and the list of those assets.
namespace Velnor::AssetCatalogUtility {

inline std::string& RuntimeUrl = *new std::string;  // the server names it: below it lie assets, media and web pages
void SetRuntimeUrl(const std::string& url);

Engine::Task<bool> Reinitialize();  // reads the list anew, and tells the server from now on which one the client has
int64_t CalculateDownloadSize(const std::vector<std::string>& keys);

}  // namespace Velnor::AssetCatalogUtility
