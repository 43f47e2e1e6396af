#pragma once
#include "datastore/data_store.h"

namespace Velnor::StorageData {

// Account, as saved on this device.
struct LocalUserData {
  int UserID = 0;
  std::string UUID, PublicUserId, BrimwoldGuid;

  bool operator==(const LocalUserData&) const = default;
  auto SavedFields() { return std::tie(UserID, UUID, PublicUserId, BrimwoldGuid); }
};

}  // namespace Velnor::StorageData

namespace Velnor::Model::LocalData {

class LocalUserDataStore final : public DataStoreBase {
 public:
  LocalUserDataStore();

  Held<std::optional<StorageData::LocalUserData>> LocalUserData{this};  // empty: no account on this device

  Task<> Save(StorageData::LocalUserData data);  // updates LocalUserData after the file is written
  void Delete();

 private:
  void Initialize() override;
};

}  // namespace Velnor::Model::LocalData
