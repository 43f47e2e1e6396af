/*
 * Keeps the player's items by master id, along with the saved lists of new and increased ones.
 * Set() rebuilds the collection from a full list, while Add() merges changed records into it; a
 * record carries the total count, not the difference. Both finish their loop before they notify,
 * and save the id lists only if those have grown.
 */
#include "datastore/item_data_store.h"

#include "masterdata/master_data_manager.h"

namespace Velnor::Model::Item {

ItemDataStore::ItemDataStore() = default;

static const auto& Masters() {
  const auto& items = MasterDataManager::Get<MasterData::Items>();
  if (items.ListLength() == 0) throw InvalidOperation("Get failed MasterData.Items");
  return items;
}

bool ItemDataStore::AddKind(const UserItem& record, bool isNew) {
  const auto master = Masters().ListByKey(record.ItemId);
  if (!master) {
    // An unknown kind is skipped, so the other records still get in.
    LogError("not found master id:" + std::to_string(record.ItemId));
    return false;
  }
  Items.Edit()[MasterItemId(record.ItemId)] = std::make_shared<ItemData>(record, *master);
  if (!isNew) return false;
  NewItemIds.Edit().emplace_back(record.Id);
  AddItemIds.Edit().emplace_back(record.Id);
  return true;
}

void ItemDataStore::Set(const std::vector<UserItem>& userItems, bool isLogin) {
  Masters();  // throws if the table is missing, before the old items are cleared
  Items.Edit().clear();
  bool hasNew = false;
  for (auto& record : userItems)
    if (record.ItemCount > 0) hasNew |= AddKind(record, !isLogin);
  Items.Notify();
  if (!hasNew) return;
  NewItemIds.NotifyAndSave();
  AddItemIds.NotifyAndSave();
}

void ItemDataStore::Add(const std::vector<UserItem>& userItems) {
  bool hasNew = false, hasMore = false;
  for (auto& record : userItems) {
    const MasterItemId kind(record.ItemId);
    if (const auto* known = Items->Find(kind)) {
      ItemData& item = **known;
      // Compared before the count is overwritten: going from 3 to 5 lists the item, from 5 to 3
      // doesn't.
      if (item.ItemCount < record.ItemCount) {
        AddItemIds.Edit().push_back(item.Id);
        hasMore = true;
      }
      item.ItemCount = record.ItemCount;
      // `item` refers to the object in this entry, so it mustn't be used after the erase.
      if (record.ItemCount == 0) Items.Edit().erase(kind);
    } else if (record.ItemCount != 0) {
      hasNew |= AddKind(record, true);
    }
  }
  Items.Notify();
  if (hasNew) NewItemIds.NotifyAndSave();
  if (hasNew || hasMore) AddItemIds.NotifyAndSave();
}

}  // namespace Velnor::Model::Item
