#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/task.h"
#include "engine/draw/sprite.h"
#include "engine/net/http.h"

// What is found by its address: a file that came with the game, or one that a catalogue offers for download. Whoever holds an asset
// keeps it, and who asks for it meanwhile gets the same one. An address that leads nowhere gives none; the log tells so once.
//
//   const auto picture = co_await Assets::LoadSprite("StillImage/still_101");
namespace Engine::Assets {

Task<std::shared_ptr<const Sprite>> LoadSprite(std::string address);
Task<std::shared_ptr<const std::string>> LoadFile(std::string address);  // its bytes

// ---------------------------------------------------------------- downloads

inline std::string& remoteAddress = *new std::string;  // below it lie the catalogue and its files; empty: there are none

// A catalogue has a line for each file, and below it one for each asset that needs it:
//
//   File asahi.png size=40213 hash=9f3a...  # SHA-256
//     Asset Character/asahi labels=Minimum,default
//
// Its assets take the place of earlier ones. A ContentError names the line that is wrong.
void AddCatalogue(std::string_view text);
Task<bool> ReadCatalogue();    // forgets all and reads what the server has now
const std::string& Version();  // tells one catalogue of the server from another

struct RemoteFile {
  std::string name, hash;
  int64_t size = 0;
};
// What has yet to be fetched for these addresses and labels, each file once.
std::vector<RemoteFile> Missing(const std::vector<std::string>& keys);
int64_t DownloadSize(const std::vector<std::string>& keys);
Task<bool> Download(RemoteFile file, std::shared_ptr<HttpProgress> progress = std::make_shared<HttpProgress>());
void DeleteDownloads();

}  // namespace Engine::Assets
