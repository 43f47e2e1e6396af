#pragma once
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "datastore/item_data.h"
#include "engine/base/dictionary.h"

namespace Velnor::Model::Item {

class ItemDataStore final : public DataStoreBase {
 public:
  ItemDataStore();

  Collection<Dictionary<MasterItemId, std::shared_ptr<ItemData>>> Items{this};
  SavedCollection<std::vector<UserItemId>> NewItemIds{this, StorageKey::NewItemIdsKey};  // kinds that the player had none of
  SavedCollection<std::vector<UserItemId>> AddItemIds{this, StorageKey::AddItemIdsKey};  // those, and kinds that have become more

  void Set(const std::vector<UserItem>& userItems, bool isLogin = false);  // at the login nothing is new
  void Add(const std::vector<UserItem>& userItems);

 private:
  bool AddKind(const UserItem& record, bool isNew);
};

}  // namespace Velnor::Model::Item
