#include "datastore/local_user_data_store.h"

#include "framework/files/save_utility.h"

namespace Velnor::Model::LocalData {

constexpr const char* saveKey = "LocalUserData";

void LocalUserDataStore::Initialize() { LocalUserData.Set(SaveUtility::TryLoad<StorageData::LocalUserData>(saveKey)); }

Task<> LocalUserDataStore::Save(StorageData::LocalUserData data) {
  if (*LocalUserData == data) co_return;
  co_await SaveUtility::SaveAsync(saveKey, data);
  LocalUserData.Set(data);
}

void LocalUserDataStore::Delete() {
  SaveUtility::Delete(saveKey);
  LocalUserData.Set({});
}

}  // namespace Velnor::Model::LocalData
