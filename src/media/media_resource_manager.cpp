/*
 * Keeps the device's media files in step with the server. CheckUpdateResources() obtains both
 * hashes, PrepareForDownload() merges the server's list with the record on the device, and
 * StartDownload() fetches what is marked as missing, then stores the hash. They share the
 * variables below: the list, the byte counts, the running requests and two flags. Stopping is
 * cooperative: StopDownload() sets a flag, aborts the requests and waits until StartDownload() has
 * finished, so the functions that replace the list or delete the folder call it first.
 */
#include "media/media_resource_manager.h"

#include <sstream>

#include "common/asset_catalog_utility.h"
#include "common/utility.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/preferences.h"
#include "engine/core/clock.h"
#include "engine/core/thread_pool.h"
#include "engine/net/http.h"

namespace Velnor {

constexpr const char* hashKey = "MEDIA_RESOURCE_HASH_KEY";
static std::optional<std::string> localHash, remoteHash;  // of the last complete download, and of the server's current files

// Downloadable file. isMissing: not on the device, or in another version.
struct MediaResourceInfo {
  std::string Path, Tag;
  int64_t Size = 0;  // as listed; used only for the progress
  bool isMissing = false;
};
// Never freed, so no destructor runs at exit. FetchFiles() works with pointers to the elements, so
// the vector must not grow or be replaced during a download.
static auto& allFiles = *new std::vector<MediaResourceInfo>;
static int64_t totalSize = 0, fetchedSize = 0;
static bool isDownloading = false;
static auto& runningRequests = *new std::vector<std::shared_ptr<HttpProgress>>;
static bool isStopped = false;

std::filesystem::path MediaResourceManager::DownloadedResoucePath() { return dataFolder / "Downloaded/Media"; }
using MediaResourceManager::DownloadedResoucePath;
static std::string UrlOf(const std::string& file) { return UrlUtility::Combine(AssetCatalogUtility::RuntimeUrl, "Media/" + file); }

static Task<std::optional<std::string>> Fetch(std::string file) {
  const std::string url = UrlOf(file);
  const HttpReply reply = co_await Exchange({.method = "GET", .url = url});
  if (reply.error.empty()) co_return reply.body;
  LogError(Format("<MediaResouceManager> ファイル[{0}]の読み込みに失敗しました : {1}", url, reply.error));
  co_return std::nullopt;
}

// Returns the first line that isn't a heading.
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

// An empty optional differs from a filled one: after DeleteCache() has reset the local hash, a
// fetched hash asks for a download.
bool MediaResourceManager::IsNecessaryToDownload() { return remoteHash != localHash; }

// ---------------------------------------------------------------- list of files

static bool IsInside(const std::string& path) {
  try {
    // Both an empty result and a ContentError count as outside.
    return !path.empty() && !Below(DownloadedResoucePath(), path).empty();
  } catch (const ContentError&) {
    return false;
  }
}

// Reads rows of the form FullName,Size,Tag. Skips invalid ones, and paths outside of the download folder.
static std::vector<MediaResourceInfo> ReadCatalogFile(const std::string& text) {
  std::vector<MediaResourceInfo> rows;
  // A byte order mark would otherwise stick to the first field, and the heading would no longer
  // equal FullName.
  std::istringstream lines(text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text);
  for (std::string line; std::getline(lines, line);) {
    // Otherwise the carriage return would end up in the tag, the last field, and equal tags would
    // compare as different.
    if (line.ends_with('\r')) line.pop_back();
    std::istringstream fields(line);
    std::string path, size, tag;
    std::getline(std::getline(std::getline(fields, path, ','), size, ','), tag, ',');
    // At most 15 digits, which fit in 64 bits, so stoll() below cannot throw.
    const bool isNumber = !size.empty() && size.size() < 16 && size.find_first_not_of("0123456789") == size.npos;
    if (path == "FullName" || line.empty()) continue;
    if (isNumber && IsInside(path)) rows.push_back({path, tag, std::stoll(size)});
    else LogWarning("invalid row in the list of media files: " + line);
  }
  return rows;
}

// Saves the list of the files on the device.
static void WriteRecord() {
  // Uses the row format of the server's list, so ReadCatalogFile() reads both. It is rewritten
  // after each saved file, which lets an interrupted download continue with the rest.
  std::string rows;
  for (auto& one : allFiles)
    if (!one.isMissing) rows += Format("{0},{1},{2}\n", one.Path, one.Size, one.Tag);
  WriteFile(DownloadedResoucePath() / "DownLoadedCatalog.csv", rows);
}

Task<bool> MediaResourceManager::PrepareForDownload() {
  co_await StopDownload();  // a running download modifies the list
  const auto remote = co_await Fetch("MediaAsset.csv");
  // The previous list and totals stay in place.
  if (!remote) co_return false;
  const auto record = DownloadedResoucePath() / "DownLoadedCatalog.csv";
  // The record, not the content of the folder, decides what counts as present; its rows start with
  // isMissing false.
  std::vector<MediaResourceInfo> all = exists(record) ? ReadCatalogFile(ReadFile(record)) : std::vector<MediaResourceInfo>();
  for (auto& row : ReadCatalogFile(*remote)) {
    // Example: the record has a,10,v1. The same row from the server changes nothing, while a,12,v2
    // replaces it and is fetched again. Rows that only the record has are kept.
    const auto known = std::ranges::find(all, row.Path, &MediaResourceInfo::Path);
    row.isMissing = true;
    if (known == all.end()) all.push_back(row);
    else if (known->Tag != row.Tag) *known = row;
  }
  allFiles = std::move(all);
  totalSize = fetchedSize = 0;
  for (auto& one : allFiles)
    if (one.isMissing) totalSize += one.Size;
  co_return true;
}

int64_t MediaResourceManager::DownloadTotalSize() { return totalSize; }
// With nothing to fetch the rate is 1, which also avoids a division by zero; 30 of 120 bytes give
// 0.25.
float MediaResourceManager::DownloadingRate() { return totalSize < 1 ? 1 : static_cast<float>(fetchedSize) / totalSize; }
int MediaResourceManager::NumDownloadFile() { return static_cast<int>(std::ranges::count(allFiles, true, &MediaResourceInfo::isMissing)); }

// ---------------------------------------------------------------- download

// Downloads waiting files one by one. Several of these run in parallel.
static Task<> FetchFiles(std::shared_ptr<std::vector<MediaResourceInfo*>> waiting) {
  while (!waiting->empty() && !isStopped) {
    // Taken off the waiting list before the first co_await, so that a parallel fetch doesn't pick
    // the same file. The reference outlives the erased entry because it points into allFiles.
    MediaResourceInfo& file = *waiting->front();
    waiting->erase(waiting->begin());
    HttpRequest request{.method = "GET", .url = UrlOf(file.Path), .timeout = 0};
    LogInfo(Format("Download Start: path={0} size={1}", file.Path, file.Size));
    runningRequests.push_back(request.progress);
    // Kept because the request is moved away below; it identifies the entry to remove afterwards.
    const auto progress = request.progress;
    const HttpReply reply = co_await Exchange(std::move(request));
    std::erase(runningRequests, progress);
    if (!reply.error.empty()) {
      isStopped ? LogInfo("Download Cancel: path=" + file.Path) : LogError("Download Skip: path=" + file.Path);
      // The file stays marked as missing, so StartDownload() returns false and a later one tries
      // it again.
      continue;
    }
    if (std::cmp_not_equal(reply.body.size(), file.Size))
      LogWarning(Format("Download Size: path={0} expected={1} received={2}", file.Path, file.Size, reply.body.size()));
    try {
      co_await OnWorker([path = DownloadedResoucePath() / file.Path, bytes = reply.body] { WriteFile(path, bytes); });
      // Must precede WriteRecord(), which leaves out missing files.
      file.isMissing = false;
      WriteRecord();
      // Adds the listed size, not the received one, because totalSize is a sum of listed sizes;
      // that way the rate ends at 1.
      fetchedSize += file.Size;
      LogInfo("Download End: path=" + file.Path);
    } catch (const std::exception&) {  // e.g. the disk is full
      // The mark is set again because WriteRecord() can also fail, after it was cleared.
      file.isMissing = true;
      LogException(std::current_exception());
    }
  }
}

Task<bool> MediaResourceManager::StartDownload(int parallelDownloadCount) {
  if (isDownloading) throw InvalidOperation("既にダウンロード中です。");
  if (parallelDownloadCount < 1)
    LogWarning(Format("parallelDownloadCountが不正な値だったので1として動作させます。 parallelDownloadCount = {0}", parallelDownloadCount));
  isDownloading = true;
  // Clears both flags on every way out, exceptions included. StopDownload() waits for this.
  const Subscription end([] { isDownloading = isStopped = false; });
  const auto waiting = std::make_shared<std::vector<MediaResourceInfo*>>();
  for (auto& one : allFiles)
    if (one.isMissing) waiting->push_back(&one);
  std::vector<Task<>> fetches;
  for (int i = 0; i < std::max(1, parallelDownloadCount); ++i) fetches.push_back(FetchFiles(waiting));
  co_await AllOf(std::move(fetches));
  if (NumDownloadFile()) {
    LogError(isStopped ? "Download stop" : "Download error!");
    co_return false;
  }
  // Reached only when no file is missing, so a partial download never stores the new hash.
  localHash = remoteHash;
  LogInfo("MediaResourceManager.DownloadMediaResource: Save hash value    " + remoteHash.value_or(""));
  Preferences::Set(hashKey, remoteHash.value_or(""));
  Preferences::Save();
  co_return true;
}

Task<> MediaResourceManager::StopDownload() {
  if (!isDownloading) co_return;
  isStopped = true;
  // The flag only keeps further files from being started; transfers under way have to be aborted
  // one by one.
  for (auto& one : runningRequests) one->isAborted = true;
  while (isDownloading) co_await NextFrame();
}

Task<> MediaResourceManager::DeleteCache() {
  co_await StopDownload();
  // The record lies in this folder and goes with it, so the next PrepareForDownload() finds all
  // listed files missing.
  co_await OnWorker([folder = DownloadedResoucePath()] { DeleteFolder(folder); });
  Preferences::Delete(hashKey);
  Preferences::Save();
  localHash.reset();
}

}  // namespace Velnor
