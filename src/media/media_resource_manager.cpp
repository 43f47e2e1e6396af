#include "media/media_resource_manager.h"

#include <sstream>

#include "common/utility.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/preferences.h"
#include "engine/core/workers.h"
#include "engine/net/http.h"
#include "framework/network/api.h"

namespace Velnor {

constexpr const char* hashKey = "MEDIA_RESOURCE_HASH_KEY";
static std::optional<std::string> localHash, remoteHash;

static Task<std::optional<std::string>> Fetch(std::string file) {
  const std::string url = UrlUtility::Combine(Network::Api::AssetBundleHostname, "Media/" + file);
  const HttpReply reply = co_await Exchange({.method = "GET", .url = url});
  if (reply.error.empty()) co_return reply.body;
  LogError(Format("ファイル[{0}]の読み込みに失敗しました : {1}", url, reply.error));
  co_return std::nullopt;
}

// The first line that isn't a heading.
static std::optional<std::string> ReadHash(const std::string& text) {
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);)
    if (!line.starts_with("Hash")) return line;
  return {};
}

Task<> MediaResourceManager::CheckUpdateResources() {
  localHash = Preferences::Get(hashKey);
  const auto text = co_await Fetch("Hash.txt");
  remoteHash = text ? ReadHash(*text) : std::nullopt;
  if (!remoteHash) LogError("MediaResourceManager.Initialize: Hash値の取得に失敗しました");
  LogInfo(Format("IsNecessaryToDownload:{0}", IsNecessaryToDownload()));
}

bool MediaResourceManager::IsNecessaryToDownload() { return remoteHash != localHash; }

Task<bool> MediaResourceManager::PrepareForDownload() { co_return (co_await Fetch("MediaAsset.csv")).has_value(); }

Task<> MediaResourceManager::DeleteCache() {
  co_await OnWorker([folder = dataFolder / "Downloaded/Media"] { DeleteFolder(folder); });
  Preferences::Delete(hashKey);
  Preferences::Save();
  localHash.reset();
}

}  // namespace Velnor
