#pragma once
#include <flatbuffers/flatbuffers.h>

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>

#include "engine/core/task.h"
#include "masterdata/table.h"

// The master tables: some are shipped with the game, the others come from the server as one archive that this device keeps.
//   auto character = MasterDataManager::Get<Characters>().ListByKey(id);
//   for (auto& item : MasterDataManager::Get<Items>()) ...
namespace Orsik::MasterDataManager {

// Puts the server's archive there, whole, or fails.
extern std::function<Engine::Task<>(std::filesystem::path file)> DownloadDelegate;

std::filesystem::path FilePath();
Engine::Task<> LoadLocalAsync();
Engine::Task<> LoadAsync(std::string cryptoKey);  // downloads only when no readable archive is stored
const std::string& VersionHash();                 // of the archive that was opened last
void Store(const std::string& fileKey, std::string bytes);
void Release();                                   // what is asked for next comes from what is loaded next

const std::string* FindBytes(const char* table);  // none, and a line in the log, when it isn't loaded
int ReleaseCount();

bool IsLoaded(const char* table);
template <class List>
bool IsLoaded() { return IsLoaded(List::GetFullyQualifiedName()); }

// Empty while it isn't loaded.
template <class List>
const MasterData::Table<List>& Get() {
  static auto& opened = *new std::map<const std::string*, MasterData::Table<List>>;  // rows outlive a release
  static const MasterData::Table<List> none;
  static thread_local const MasterData::Table<List>* current = nullptr;  // each thread may read tables of its own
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
