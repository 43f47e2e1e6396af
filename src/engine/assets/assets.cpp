/*
 * Resolves an asset address to a file, fetches it if the catalog lists it, and shares the decoded
 * result among callers. ReadCatalog and AddCatalog fill the table `files`, which decides for
 * Missing and the loaders whether an address is remote. A downloaded file is stored under its
 * SHA-256, so changed content gets a new path while unchanged files stay usable with the next
 * catalog. A load looks in the cache, then joins or starts a Fetch, which reads and decodes on a
 * worker thread and sends the result to the waiting callers.
 */
#include "engine/assets/assets.h"

#include <charconv>
#include <filesystem>
#include <unordered_map>

#include "engine/base/cipher.h"
#include "engine/base/config_node.h"
#include "engine/base/files.h"
#include "engine/core/stream.h"
#include "engine/core/thread_pool.h"
#include "engine/draw/bitmap.h"
#include "engine/scene/template.h"

namespace Engine {

namespace fs = std::filesystem;
using Assets::RemoteFile;

// ---------------------------------------------------------------- catalog

static auto& files = *new std::unordered_map<std::string, std::vector<RemoteFile>>;  // by address and by label
static auto& version = *new std::string;

static fs::path DownloadPath(const RemoteFile& file) { return dataFolder / "assets" / file.hash; }

// Entries are stored as they are read, so those before an invalid line remain when it throws;
// ReadCatalog clears them itself.
void Assets::AddCatalog(std::string_view text) {
  const ConfigNode catalog = ConfigNode::Parse(text, "the catalog");
  for (const ConfigNode& line : catalog.lines) {
    RemoteFile file{line.name, line.Get("hash")};
    const std::string size = line.Get("size");
    // The hash becomes a file name in the download folder and is later compared with the result of
    // Sha256, so it must have exactly that form: 64 lower-case hex digits.
    const bool isHash = file.hash.size() == 64 && file.hash.find_first_not_of("0123456789abcdef") == std::string::npos;
    const bool isSize = std::from_chars(size.data(), size.data() + size.size(), file.size).ec == std::errc() && file.size > 0;
    if (line.type != "File" || file.name.empty() || !isHash || !isSize)
      line.Fail("expected a File with its name, its size and its SHA-256");
    file.size = std::min(file.size, int64_t{1} << 40);  // only for the progress; sums of larger sizes could overflow
    for (const ConfigNode& asset : line.lines) {
      // An address keeps only the last file listed for it. A label collects the file once for each
      // asset that carries it, and Missing drops the repeats.
      files[asset.name] = {file};
      for (auto& label : SplitNames(asset.Get("labels"))) files[label].push_back(file);
    }
  }
}

Task<bool> Assets::ReadCatalog() {
  // The old entries go before the request is sent, so while it runs, addresses resolve to the
  // files that came with the game. Without a remote address, this empty state counts as success.
  files.clear();
  version.clear();
  if (remoteAddress.empty()) co_return true;
  const HttpReply reply = co_await Exchange({.method = "GET", .url = remoteAddress + "/catalog.txt"});
  try {
    if (!reply.error.empty()) throw ContentError("the catalog can't be read: " + reply.error);
    AddCatalog(reply.body);
    // Set only after the whole catalog was accepted, so the version stays empty for a refused one.
    version = Sha256(reply.body);
    co_return true;
  } catch (const ContentError& failure) {
    LogError(failure.what());
    files.clear();
    co_return false;
  }
}

const std::string& Assets::Version() { return version; }

// ---------------------------------------------------------------- downloads

std::vector<RemoteFile> Assets::Missing(const std::vector<std::string>& keys) {
  std::vector<RemoteFile> missing;
  for (auto& key : keys) {
    const auto known = files.find(key);
    // A key that isn't in the catalog needs no download and is no error here.
    if (known == files.end()) continue;
    for (auto& file : known->second) {
      // Compared by hash, so a file that is reached through both an address and a label counts
      // once, also in DownloadSize.
      const bool isListed = std::ranges::count(missing, file.hash, &RemoteFile::hash);
      if (!isListed && !fs::exists(DownloadPath(file))) missing.push_back(file);
    }
  }
  return missing;
}

int64_t Assets::DownloadSize(const std::vector<std::string>& keys) {
  int64_t size = 0;
  for (auto& file : Missing(keys)) size += file.size;
  return size;
}

Task<bool> Assets::Download(RemoteFile file, std::shared_ptr<HttpProgress> progress) {
  static auto& running = *new std::unordered_map<std::string, std::shared_ptr<Once<>>>;  // by hash; later callers wait for the first
  // A loop, because after a failed download several waiters wake up, and one of them may already
  // have started the next attempt.
  while (running.contains(file.hash)) {
    const auto first = running[file.hash];
    co_await first->First();
  }
  // Checked after the wait: if the first caller succeeded, its file is there now.
  if (fs::exists(DownloadPath(file))) co_return true;
  running[file.hash] = std::make_shared<Once<>>(nullptr);
  // Runs on success and failure alike. It takes the entry out before it wakes the waiters, so they
  // don't find it again and wait for a download that has ended.
  const Subscription end([hash = file.hash] { running.extract(hash).mapped()->Send(); });

  HttpReply reply =
      co_await Exchange({.method = "GET", .url = remoteAddress + "/" + file.name, .timeout = 0, .progress = progress});
  try {
    if (!reply.error.empty()) throw ContentError(file.name + " can't be fetched: " + reply.error);
    // The hash is checked before the write, because Missing and later calls of Download take the
    // presence of a file as a sign that it is complete.
    co_await OnWorker([file, bytes = std::move(reply.body)] {
      if (Sha256(bytes) != file.hash) throw ContentError(file.name + " doesn't match the hash in the catalog");
      WriteFile(DownloadPath(file), bytes);
    });
    co_return true;
  } catch (const std::exception& failure) {
    LogError(failure.what());
    co_return false;
  }
}

void Assets::DeleteDownloads() { DeleteFolder(dataFolder / "assets"); }

// ---------------------------------------------------------------- loading

// Reads a downloaded file. Downloads it if it is missing or damaged.
static Task<std::string> ReadRemote(RemoteFile file) {
  const auto read = [file] {
    std::string bytes = fs::exists(DownloadPath(file)) ? ReadFile(DownloadPath(file)) : "";
    const bool isWhole = Sha256(bytes) == file.hash;
    // A damaged file must go, since Download fetches nothing while the path exists.
    if (!isWhole) fs::remove(DownloadPath(file));
    return isWhole ? std::optional(std::move(bytes)) : std::nullopt;
  };
  auto bytes = co_await OnWorker(read);
  // Read again from disk rather than passed on by Download, which also returns true if another
  // caller has stored the file.
  if (!bytes && co_await Assets::Download(file)) bytes = co_await OnWorker(read);
  if (!bytes) throw ContentError(file.name + " is unavailable");
  co_return std::move(*bytes);
}

// Cache of loaded and pending assets, by path.
template <class T>
struct AssetCache {
  using Asset = std::shared_ptr<const T>;
  // Weak, so the cache keeps no asset alive. When the last user drops it, the next Load reads it
  // again.
  std::unordered_map<std::string, std::weak_ptr<const T>> loaded;
  // An entry exists from just before a Fetch starts until its result is sent.
  std::unordered_map<std::string, std::shared_ptr<Once<Asset>>> pending;
};

// Loads an asset: `read` decodes the bytes on a worker thread, `finish` creates the asset from the result. Continues even if the first
// caller is canceled, since others may be waiting.
template <class T>
static Task<> Fetch(std::reference_wrapper<AssetCache<T>> cache, std::string address, fs::path path, auto read, auto finish) {
  typename AssetCache<T>::Asset asset;
  try {
    std::string bytes;
    if (const auto known = files.find(address); known != files.end()) bytes = co_await ReadRemote(known->second[0]);
    else bytes = co_await OnWorker([path] { return ReadFile(path); });
    asset = finish(co_await OnWorker([=, bytes = std::move(bytes)]() mutable { return read(std::move(bytes)); }));
  } catch (const std::exception& failure) {
    // Leaves `asset` null and goes on, so the waiting callers get their answer and the entry
    // leaves `pending`.
    LogErrorOnce("Addressable: " + address + "は読み込めませんでした\n" + failure.what());
  }
  cache.get().loaded[path] = asset;
  cache.get().pending.extract(path).mapped()->Send(asset);
}

// Each instantiation has its own static cache, so LoadFile and LoadSprite share no entries even
// for the same path. The key is the path, not the address: two addresses in one downloaded file
// share one asset.
template <class T>
static Task<std::shared_ptr<const T>> Load(std::string address, auto read, auto finish) {
  static auto& cache = *new AssetCache<T>;
  fs::path path;
  try {
    const auto known = files.find(address);
    path = known != files.end() ? DownloadPath(known->second[0]) : Below(fs::path(contentFolder) / "assets", address);
  } catch (const ContentError& failure) {
    LogErrorOnce("Addressable: " + address + "は読み込めませんでした\n" + failure.what());
    co_return nullptr;
  }
  // An unknown path, a released asset and an earlier failure all give null here, so each of them
  // leads to a new load.
  if (auto asset = cache.loaded[path].lock()) co_return asset;
  if (!cache.pending.contains(path)) {
    // Must be there before Fetch starts, as Fetch extracts it at its end without checking that it
    // exists.
    cache.pending[path] = std::make_shared<Once<std::shared_ptr<const T>>>(nullptr);
    Fetch<T>(std::ref(cache), address, path, read, finish).Forget();
  }
  // The copied pointer keeps the result alive after Fetch has removed the entry.
  const auto pending = cache.pending[path];
  co_return co_await pending->First();
}

Task<std::shared_ptr<const std::string>> Assets::LoadFile(std::string address) {
  return Load<std::string>(std::move(address), [](std::string bytes) { return bytes; },
                           [](std::string bytes) { return std::make_shared<const std::string>(std::move(bytes)); });
}

Task<std::shared_ptr<const Sprite>> Assets::LoadSprite(std::string address) {
  const std::string name = address.ends_with(".png") ? address.substr(0, address.size() - 4) : address;
  // A catalog entry takes precedence over a sprite that Sprite finds itself. That lookup uses the
  // name without the ending, so "Character/asahi.png" is tried as "Character/asahi".
  if (!files.contains(address) && Sprite::Exists(name)) return Sprite::Load(name);
  return Load<Sprite>(
      std::move(address),
      [](const std::string& bytes) {
        return ReadBitmap({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
      },
      [](const Bitmap& image) { return Sprite::From(image); });
}

}  // namespace Engine
