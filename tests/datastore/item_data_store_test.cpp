/*
 * Checks how the item store turns user records into its item map and into the id lists of new and
 * increased items. Records without a master row are logged and skipped, and a count of zero keeps
 * an item out or removes it.
 */
#include "datastore/item_data_store.h"

#include "common/constants/items.h"
#include "data_store_test.h"

using namespace Item;
using UserItemIds = std::vector<UserItemId>;

class ItemDataTest : public DataStoreTest {
 protected:
  ItemDataTest() {
    LoadRows<Items>({{.Id = 101, .Category = 101}, {.Id = 302, .Category = 302}, {.Id = 401, .Category = 401}});
  }
  ItemDataStore& items = GetDataStore<ItemDataStore>();
};

TEST_F(ItemDataTest, MarksNewAndIncreasedItems) {
  items.Set({{.Id = 1, .ItemId = 101, .ItemCount = 3}, {.Id = 2, .ItemId = 302, .ItemCount = 0}}, true);
  EXPECT_EQ(items.Items->size(), 1u);
  EXPECT_TRUE(items.NewItemIds->empty() && items.AddItemIds->empty()) << "the login marks nothing as new";

  const auto notebook = *items.Items->Find(MasterItemId(101));
  Watch("items", items.Items);
  // Record 1 rises from 3 to 5, so it is increased but not new. Record 3 counts as both, and
  // record 2 has no count and is ignored.
  items.Add({{.Id = 1, .ItemId = 101, .ItemCount = 5}, {.Id = 3, .ItemId = 401, .ItemCount = 1}, {.Id = 2, .ItemId = 302}});
  EXPECT_EQ(TakeEvents(), "items");
  EXPECT_EQ(notebook->ItemCount, 5) << "existing items are updated in place";
  EXPECT_EQ(*items.NewItemIds, UserItemIds{UserItemId(3)});
  EXPECT_EQ(*items.AddItemIds, (UserItemIds{UserItemId(1), UserItemId(3)}));

  // A drop from 5 to 2 adds no id. Item 401 leaves the map, yet its id stays in AddItemIds.
  items.Add({{.Id = 1, .ItemId = 101, .ItemCount = 2}, {.Id = 3, .ItemId = 401, .ItemCount = 0}});
  EXPECT_EQ(items.Items->size(), 1u);
  EXPECT_EQ(items.AddItemIds->size(), 2u);

  // The id lists outlive the stores, so the store is fetched anew to read them.
  dataManager->DeleteAllDataStore();
  EXPECT_EQ(GetDataStore<ItemDataStore>().AddItemIds->size(), 2u);
}

TEST_F(ItemDataTest, SkipsUnknownItems) {
  items.Set({{.Id = 1, .ItemId = 999, .ItemCount = 1}, {.Id = 2, .ItemId = 302, .ItemCount = 1},
             {.Id = 3, .ItemId = 998, .ItemCount = 1}});
  EXPECT_EQ(TakeEvents(), "[not found master id:999] [not found master id:998]");
  EXPECT_EQ(items.Items->size(), 1u);
  EXPECT_EQ(*items.NewItemIds, UserItemIds{UserItemId(2)});
  EXPECT_EQ((*items.Items->Find(MasterItemId(302)))->CategoryRank(), AppConst::CategoryRank::Normal);
  EXPECT_THROW((*items.Items->Find(MasterItemId(302)))->CategoryLimitBreak(), InvalidOperation);

  MasterDataManager::Release();
  // Set throws before it clears anything, so the old item is still there.
  EXPECT_THROW(items.Set({}), InvalidOperation);
  EXPECT_EQ(items.Items->size(), 1u);
}
