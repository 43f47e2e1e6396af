#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/task.h"
#include "engine/draw/sprite.h"
#include "engine/net/http.h"

// Assets by address: files that came with the game, or that a catalog offers for download. An asset is cached while it is in use. If it
// can't be loaded, the result is null, and the error is logged once.
//
//   const auto image = co_await Assets::LoadSprite("StillImage/still_101");
namespace Engine::Assets {

Task<std::shared_ptr<const Sprite>> LoadSprite(std::string address);
Task<std::shared_ptr<const std::string>> LoadFile(std::string address);  // the file's content

// ---------------------------------------------------------------- downloads

inline std::string& remoteAddress = *new std::string;  // base URL of the catalog and its files; empty: no downloads

// Adds the entries of a catalog. It has a line for each file, and below it one for each asset in that file:
//
//   File asahi.png size=40213 hash=9f3a...  # SHA-256
//     Asset Character/asahi labels=Minimum,default
//
// Assets replace earlier ones with the same address. Throws ContentError, which names the invalid line.
void AddCatalog(std::string_view text);
Task<bool> ReadCatalog();      // replaces all entries with the server's current catalog; false: failed, and no entries are left
const std::string& Version();  // hash of the server's catalog; empty if none was read

struct RemoteFile {
  std::string name, hash;
  int64_t size = 0;
};
// Returns the files that these addresses and labels need and that aren't downloaded yet, without duplicates.
std::vector<RemoteFile> Missing(const std::vector<std::string>& keys);
int64_t DownloadSize(const std::vector<std::string>& keys);
// Returns false if it failed, which is logged.
Task<bool> Download(RemoteFile file, std::shared_ptr<HttpProgress> progress = std::make_shared<HttpProgress>());
void DeleteDownloads();

}  // namespace Engine::Assets
