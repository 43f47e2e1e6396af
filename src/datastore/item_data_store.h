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
  SavedCollection<std::vector<UserItemId>> NewItemIds{this, StorageKey::NewItemIdsKey};  // kinds that the player didn't have before
  SavedCollection<std::vector<UserItemId>> AddItemIds{this, StorageKey::AddItemIdsKey};  // these, and those whose number has increased

  void Set(const std::vector<UserItem>& userItems, bool isLogin = false);  // isLogin: marks none of them as new
  void Add(const std::vector<UserItem>& userItems);

 private:
  bool AddKind(const UserItem& record, bool isNew);  // returns whether the item was added and marked as new
};

}  // namespace Velnor::Model::Item
