/*
 * Maps invented download names to content files, and builds the catalogs that list them. Find()
 * reads the files from disk at each request, also to compute the sizes and hashes in the catalogs,
 * so these match what a download then returns.
 */
#include "test_downloads.h"

#include "engine/base/cipher.h"
#include "engine/base/files.h"
#include "engine/base/format.h"

using Engine::ReadFile;

TestDownloads::TestDownloads(const std::filesystem::path& content) {
  for (const std::string image : {"season_1.png", "season_2.png", "season_3.png"})
    files["Assets/" + image] = content / "server/files/Quest" / image;
  for (const std::string part : {".acb", ".awb"}) files["Media/Sound/BGM/trial" + part] = content / ("Sound/BGM/internal_bgm_home" + part);
}

std::optional<std::string> TestDownloads::Find(const std::string& name) {
  if (!isOffered) return {};
  if (name == "Media/Hash.txt") return "Hash\ntrial\n";
  const bool isCatalog = name == "Assets/catalog.txt", isMedia = name == "Media/MediaAsset.csv";
  if (isCatalog || isMedia) {
    std::string list = isMedia ? "FullName,Size,Tag\n" : "";
    for (auto& [path, file] : files) {
      // The lists name files without their first folder: "Assets/season_1.png" becomes
      // "season_1.png".
      const std::string bytes = ReadFile(file), below = path.substr(path.find('/') + 1);
      if (path.starts_with("Media/") && isMedia) list += Engine::Format("{0},{1},1\n", below, bytes.size());
      if (path.starts_with("Assets/") && isCatalog)
        list += Engine::Format("File {0} size={1} hash={2}\n  Asset Trial/{0} labels=default\n", below, bytes.size(),
                               Engine::Sha256(bytes));
    }
    return list;
  }
  const auto found = files.find(name);
  if (found == files.end()) return {};
  // Catalogs and unknown names don't count. With filesLeft at 1, the first file arrives and the
  // next is empty; the test for > 0 keeps the counter from falling below 0.
  return filesLeft > 0 && filesLeft-- ? ReadFile(found->second) : "";
}
