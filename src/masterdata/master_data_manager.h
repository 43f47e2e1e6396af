#pragma once
#include <flatbuffers/flatbuffers.h>

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>

#include "engine/core/task.h"
#include "masterdata/table.h"

// Access to the master tables. Some ship with the game; the others are downloaded as one archive, which is kept on the device.
//   auto character = MasterDataManager::Get<Characters>().ListByKey(id);
//   for (auto& item : MasterDataManager::Get<Items>()) ...
namespace Orsik::MasterDataManager {

// Downloads the server's archive to `file`, or throws. Set by the game.
extern std::function<Engine::Task<>(std::filesystem::path file)> DownloadDelegate;

std::filesystem::path FilePath();
Engine::Task<> LoadLocalAsync();                  // loads the tables that ship with the game
Engine::Task<> LoadAsync(std::string cryptoKey);  // loads the others; downloads them only if no readable archive is stored
const std::string& VersionHash();                 // of the archive that was loaded last
void Store(const std::string& fileKey, std::string bytes);  // adds or replaces a table
void Release();                                   // unloads all tables; rows that callers hold remain valid

const std::string* FindBytes(const char* table);  // if it isn't loaded: logs an error, returns null
int ReleaseCount();

bool IsLoaded(const char* table);
template <class List>
bool IsLoaded() { return IsLoaded(List::GetFullyQualifiedName()); }

// Returns the table; empty if it isn't loaded.
template <class List>
const MasterData::Table<List>& Get() {
  static auto& opened = *new std::map<const std::string*, MasterData::Table<List>>;  // never freed: rows outlive Release()
  static const MasterData::Table<List> none;
  static thread_local const MasterData::Table<List>* current = nullptr;  // per thread, because of ThreadTables
  static thread_local int openedAt = -1;
  if (openedAt == ReleaseCount()) return *current;

  const std::string* bytes = FindBytes(List::GetFullyQualifiedName());
  if (!bytes) return none;
  static std::mutex opening;
  const std::lock_guard held(opening);
  if (!opened.contains(bytes)) {
    flatbuffers::Verifier verifier(reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size());
    if (!verifier.VerifyBuffer<List>()) throw Engine::OutOfRange(std::string(List::GetFullyQualifiedName()) + " is damaged.");
    opened.emplace(bytes, *flatbuffers::GetRoot<List>(bytes->data()));
  }
  current = &opened.at(bytes);
  openedAt = ReleaseCount();
  return *current;
}

}  // namespace Orsik::MasterDataManager
