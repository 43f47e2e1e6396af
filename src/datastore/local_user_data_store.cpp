/*
 * Holds the account of this device and keeps memory in step with the saved file: Initialize()
 * loads it, Save() writes the file and then updates memory, and Delete() clears both.
 */
#include "datastore/local_user_data_store.h"

#include "common/storage_key.h"
#include "framework/files/save_utility.h"

namespace Velnor::Model::LocalData {

LocalUserDataStore::LocalUserDataStore() = default;

static bool IsId(const std::string& text) {
  // An empty text passes, since all_of() is true when there are no letters.
  return std::ranges::all_of(text, [](char letter) { return letter > ' ' && letter <= '~'; });
}

void LocalUserDataStore::Initialize() {
  LocalUserData.Set(SaveUtility::TryRecover<StorageData::LocalUserData>(StorageKey::LocalUserDataKey, [](auto& account) {
    return IsId(account.UUID) && IsId(account.PublicUserId) && IsId(account.BrimwoldGuid);
  }));
}

Task<> LocalUserDataStore::Save(StorageData::LocalUserData data) {
  // An empty store differs from any account, so the first save is written.
  if (*LocalUserData == data) co_return;
  for (int i = 0; i < 2; ++i)  // twice, so that the backup doesn't contain another account
    co_await SaveUtility::SaveAsync(StorageKey::LocalUserDataKey, data);
  LocalUserData.Set(data);
}

void LocalUserDataStore::Delete() {
  SaveUtility::Delete(StorageKey::LocalUserDataKey);
  LocalUserData.Set({});
}

}  // namespace Velnor::Model::LocalData
