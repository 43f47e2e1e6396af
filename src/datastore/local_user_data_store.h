#pragma once
#include "datastore/data_store.h"

namespace Velnor::StorageData {

// The account as this device knows it.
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

  Held<std::optional<StorageData::LocalUserData>> LocalUserData{this};  // none: nobody has signed up here

  Task<> Save(StorageData::LocalUserData data);  // shows the new one when it is written
  void Delete();

 private:
  void Initialize() override;
};

}  // namespace Velnor::Model::LocalData
