/*
 * Sets the address of downloadable assets and, after the catalog is read, hands its version to the
 * network API.
 */
#include "common/asset_catalog_utility.h"

#include "common/utility.h"
#include "engine/assets/assets.h"
#include "framework/network/api.h"

namespace Velnor {

using Orsik::Network::Api;

void AssetCatalogUtility::SetRuntimeUrl(const std::string& url) {
  RuntimeUrl = url;
  Engine::Assets::remoteAddress = UrlUtility::Combine(url, "Assets");
}

Engine::Task<bool> AssetCatalogUtility::Reinitialize() {
  // A failure returns before the assignments, so the API keeps its earlier version values. The
  // asset version is queried only after a successful read.
  if (!co_await Engine::Assets::ReadCatalog()) co_return false;
  Api::ClientVersion = Utility::applicationVersion;
  Api::AssetBundleVersionHash = Engine::Assets::Version();
  co_return true;
}

int64_t AssetCatalogUtility::CalculateDownloadSize(const std::vector<std::string>& keys) { return Engine::Assets::DownloadSize(keys); }

}  // namespace Velnor
