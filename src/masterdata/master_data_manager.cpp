/*
 * Keeps the master data tables as raw bytes and finds them by file key. LoadLocalAsync() stores
 * the tables shipped with the program, LoadAsync() those of the saved archive, which it downloads
 * if the file is absent or unreadable. FindBytes() does the lookup, and a changed ReleaseCount()
 * tells readers to repeat it. With a Reading, a thread uses its own ThreadTables instead of the
 * shared ones.
 */
#include "masterdata/master_data_manager.h"

#include <set>

#include "engine/base/cipher.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/core/thread_pool.h"
#include "engine/scene/template.h"
#include "framework/files/crypto_file.h"
#include "framework/files/save_utility.h"
#include "framework/orsik_framework.h"
#include "masterdata/archive.h"
#include "masterdata/rows.h"
#include "masterdata/thread_tables.h"

namespace Orsik::MasterDataManager {
namespace {

// Tables by file key. The bytes are never freed, since callers may hold rows; identical tables share them.
std::map<std::string, const std::string*> tables;
// A set never moves its elements, so pointers to them stay valid as it grows. It is never deleted,
// so rows remain readable even while static objects are destroyed at exit.
std::set<std::string>& allBytes = *new std::set<std::string>;
int releases = 0;  // when it changes, Get() looks up its table again
std::string versionHash;
thread_local const ThreadTables* threadTables = nullptr;  // replaces `tables` in this thread, if set

Engine::Task<> InternalLoad(std::string cryptoKey) {
  // Reading, decrypting and unpacking finish before the hash or a table changes, so a damaged file
  // leaves the earlier state as it was.
  auto [hash, loaded] = co_await Engine::OnWorker([path = FilePath(), cryptoKey] {
    if (!exists(path)) throw Engine::InvalidOperation("ストレージに保存されているマスターデータが存在しない。");
    const std::string archive = DecryptFile(Engine::ReadFile(path), cryptoKey);
    return std::pair(Engine::Sha256(archive), MasterData::UnpackArchive(archive));
  });
  versionHash = hash;
  Engine::LogInfo("MasterData hash: " + versionHash);
  const auto& shipped = FrameworkSettings::Object().LocalMasters;
  // An archive entry with the key of a shipped table is dropped, so it can't replace that table.
  for (auto& [key, bytes] : loaded)
    if (std::ranges::find(shipped, key) == shipped.end()) Store(key, std::move(bytes));
}

}  // namespace

std::function<Engine::Task<>(std::filesystem::path)> DownloadDelegate;

std::filesystem::path FilePath() { return SaveUtility::GetEncryptSavePath("MasterData"); }
const std::string& VersionHash() { return versionHash; }

Engine::Task<> LoadLocalAsync() {
  const std::filesystem::path folder = Engine::contentFolder + "/MasterData";
  for (std::string key : std::vector(FrameworkSettings::Object().LocalMasters))
    Store(key, co_await Engine::OnWorker([file = folder / key] { return DecryptFile(Engine::ReadFile(file)); }));
}

Engine::Task<> LoadAsync(std::string cryptoKey) {
  if (exists(FilePath())) {
    Engine::LogInfo("ストレージのマスターデータの読込開始。");
    try {
      co_await InternalLoad(cryptoKey);
      Engine::LogInfo("マスターデータ読込完了");
      co_return;
    } catch (const Engine::CipherError&) {
      Engine::LogInfo("ストレージのマスターデータの展開に失敗した。");
    } catch (const Engine::ContentError& damage) {
      Engine::LogError("ストレージのマスターデータが破損している可能性がある。");
      Engine::LogError(damage.what());
    }
  }

  // Reached when the file is absent or its content was damaged. The download stands after the try
  // block because a catch handler can't contain co_await.
  if (!DownloadDelegate) {
    const char* missing = "MasterDataManager.DownloadDelegateが登録されていない。";
    Engine::LogError(missing);
    throw Engine::InvalidOperation(missing);
  }
  Engine::LogInfo("最新のマスターデータを取得する。");
  try {
    co_await DownloadDelegate(FilePath());
    co_await InternalLoad(cryptoKey);
    Engine::LogInfo("マスターデータの読込完了");
  } catch (const std::exception& failure) {
    Engine::LogError(std::string("マスターデータの読込に失敗した。\n") + failure.what());
    throw;
  }
}

// If equal bytes are there already, insert() returns the existing element, which is how tables
// share them. The count stays unchanged; ReloadTables() is what makes Get() notice new bytes.
void Store(const std::string& fileKey, std::string bytes) { tables[fileKey] = &*allBytes.insert(std::move(bytes)).first; }
void ReloadTables() { ++releases; }

void Release() {
  tables.clear();
  ++releases;
}
int ReleaseCount() { return threadTables ? threadTables->release : releases; }

ThreadTables::ThreadTables(const std::map<std::string, std::string>& bytes) {
  static int count = -1;  // Get() uses -1 for "not read yet"
  // Counts down from -2 while `releases` counts up from 0, so a thread's tables never share a
  // number with the common ones.
  release = --count;
  for (auto& [key, table] : bytes) tables[key] = &*allBytes.insert(table).first;
}
ThreadTables::Reading::Reading(const ThreadTables& tables) { threadTables = &tables; }
// Sets null rather than the tables of an enclosing Reading, so Readings must not be nested within
// a thread.
ThreadTables::Reading::~Reading() { threadTables = nullptr; }

bool IsLoaded(const char* table) { return tables.contains(MasterData::FileKey(table)); }

const std::string* FindBytes(const char* table) {
  // The thread's tables replace the shared ones entirely: a key missing there isn't searched in
  // `tables`.
  const auto& loaded = threadTables ? threadTables->tables : tables;
  const auto found = loaded.find(MasterData::FileKey(table));
  if (found != loaded.end()) return found->second;
  Engine::LogError(Engine::Format("{0} は読み込まれていません。\nLoadLocalAsyncかLoadAsyncを実行しているか確認してください。", table));
  return nullptr;
}

}  // namespace Orsik::MasterDataManager
