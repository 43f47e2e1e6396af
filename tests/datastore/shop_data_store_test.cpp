/*
 * Checks the shop store from the server reply to the numbers a player sees: lineup, stock, update
 * price and monthly payment limit. The fixture builds a reply whose rows are deliberately out of
 * order, and a test may alter it before passing it to Setup. After that, the Update methods change
 * single parts. Bonuses from the VIP effect store enter into prices and limits.
 */
#include "datastore/shop_data_store.h"

#include "data_store_test.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"

using namespace Server::Models;

class ShopTest : public DataStoreTest {
 protected:
  ShopTest() {
    // Shop 1 comes second but has the lower Sequence, so it must become the front shop that Shop()
    // returns.
    reply.Shops = {{.Id = 2, .Sequence = 2}, {.Id = 1, .InitialFreeUpdateCount = 1, .InitialUpdateCount = 4, .Sequence = 1}};
    reply.ShopItemUpdates = {{.ShopId = 1, .UpdateCount = 4, .Crystal = 200}, {.ShopId = 1, .UpdateCount = 1, .Crystal = 50},
                             {.ShopId = 1, .UpdateCount = 2, .Crystal = 100}};
    reply.ShopItems = {{.Id = 12, .ShopId = 1, .StockCount = 3, .Sequence = 3},
                       {.Id = 5, .ShopId = 1, .Sequence = 1, .ProductIdGooglePlay = "gems"},
                       {.Id = 9, .ShopId = 1, .Sequence = 2}};
    for (auto& item : reply.ShopItems) {
      // Item and detail group share one number, and ItemCount repeats it. A detail attached to the
      // wrong item would therefore show a wrong count.
      item.ShopItemDetailGroupId = item.Id;
      reply.ShopItemDetails.push_back({.GroupId = item.Id, .ItemCount = item.Id});
    }
  }
  std::vector<int> Lineup() {
    std::vector<int> ids;
    for (auto& item : Shop().Items) ids.push_back(item->Id);
    return ids;
  }
  IShopData& Shop() { return *shops.Shops->front(); }
  // The id has to be in the lineup, since the result of the search is dereferenced unchecked.
  IShopItemData& Item(int id) { return **std::ranges::find(Shop().Items, id, [](auto& item) { return item->Id; }); }

  GetUserShopsResponse reply;
  ShopDataStore& shops = GetDataStore<ShopDataStore>();
  VipEffectDataStore& vip = GetDataStore<VipEffectDataStore>();
};

TEST_F(ShopTest, PricesTheUpdatesOfALineup) {
  shops.Setup(reply);
  // The price is 0 while a free update is left. After that, the row with the highest UpdateCount
  // not above the next paid update applies: with 2 paid, the next is the 3rd, so the row for 2
  // gives 100; with 3 paid, the 4th costs 200, and so does any later one.
  const struct { int free, paid, price, atRate; } cases[] = {
      {0, 0, 0, 0}, {1, 0, 50, 45}, {1, 2, 100, 90}, {1, 3, 200, 180}, {1, 5, 200, 180}};
  for (auto& one : cases) {
    // The previous round left the rate at 0.9, so it is reset before the full price is checked.
    vip.ShopUpdateCostRate.Set(1);
    shops.UpdateUserUpdateShop(UserUpdateShopItem{.ShopId = 1, .ShopItemIds = "5", .FreeUpdateCount = one.free, .UpdateCount = one.paid});
    EXPECT_EQ(Shop().ListUpdateCost(), one.price);
    // No update of the shop follows, so the cost has to take the new rate into account by itself.
    vip.ShopUpdateCostRate.Set(0.9f);
    EXPECT_EQ(Shop().ListUpdateCost(), one.atRate);
  }
  vip.ShopPaidUpdateCountUp.Set(2);
  // 1 free update, 4 initial ones and 2 from the VIP effect make 7.
  EXPECT_EQ(Shop().ListTotalUpdateCountMax(), 7);
  EXPECT_EQ(shops.Shops->back()->ListTotalUpdateCountMax(), 0) << "the items of this shop are never replaced";
  EXPECT_EQ(shops.Shops->back()->ListUpdateCost(), -1);
}

TEST_F(ShopTest, SkipsInvalidItems) {
  // Five entries are invalid and logged once each: item 77 of the unknown shop 9, the list with
  // item 99, the empty list, the unknown shop 8 and the limited item 99.
  reply.ShopItems.push_back({.Id = 77, .ShopId = 9});
  reply.UserUpdateShopItems = {{.ShopId = 1, .ShopItemIds = "12:5:9"}, {.ShopId = 1, .ShopItemIds = "5:99"},
                               {.ShopId = 1, .ShopItemIds = ""}, {.ShopId = 8, .ShopItemIds = "5"}};
  reply.UserLimitedShopItems = {{.ShopItemId = 99, .StockCount = 1}, {.ShopItemId = 12, .StockCount = 1}};
  shops.Setup(reply);
  // The ids arrive as 12:5:9 but are listed by Sequence. The later lists for shop 1 don't reduce
  // the lineup to item 5.
  EXPECT_EQ(Lineup(), (std::vector{5, 9, 12}));
  EXPECT_EQ(Item(12).StockCount(), 1);
  const std::string told = TakeEvents();
  EXPECT_EQ(std::ranges::count(told, '['), 5) << told;
}

TEST_F(ShopTest, CountsWhatCanStillBeBought) {
  vip.ShopItemBuyCountUpShop.Set({{MasterShopId(1), 1}});
  vip.ShopItemBuyCountUpItem.Set({{MasterShopItemId(12), 2}});
  shops.Setup(reply);
  // A stock of 3, plus 1 for the shop and 2 for the item, makes 6. Item 9 has no stock count of
  // its own and stays at 0 despite the bonus for its shop.
  EXPECT_EQ(std::pair(Item(12).StockCount(), Item(12).StockCountMax()), std::pair(6, 6));
  EXPECT_EQ(std::pair(Item(9).StockCount(), Item(9).StockCountMax()), std::pair(0, 0));
  EXPECT_EQ(Item(12).Details.front().ItemCount, 12);

  Watch("shops", shops.Shops);
  shops.UpdateUserLimitedShopItem(UserLimitedShopItem{.ShopItemId = 12, .StockCount = 4});
  // Neither the repeated row nor the empty argument notifies again.
  shops.UpdateUserLimitedShopItem(UserLimitedShopItem{.ShopItemId = 12, .StockCount = 4});
  shops.UpdateUserLimitedShopItem({});
  EXPECT_EQ(TakeEvents(), "shops");
  EXPECT_EQ(std::pair(Item(12).StockCount(), Item(12).StockCountMax()), std::pair(4, 6));
  // Item 5 finds its product through "gems": 3 allowed purchases minus 1 made leaves 2. No item
  // belongs to "other".
  shops.UpdateProducts({{.ProductId = "gems", .PurchaseCount = 1, .PurchaseCountMax = 3},
                        {.ProductId = "other", .PurchaseCountMax = 1}});
  EXPECT_EQ(Item(5).StockCount(), 2);
}

TEST_F(ShopTest, KeepsTheMonthlyLimit) {
  EXPECT_FALSE(shops.IsOverMonthlyPaymentLimit(1'000'000)) << "unknown";
  // Reaching the limit exactly is allowed, and a limit of 0 means no limit. In the last case the
  // sum is 4,000,000,000, which doesn't fit a 32-bit int, so it must be computed in a wider type.
  const struct { int paid, limit, price; bool isOver; } cases[] = {
      {4000, 5000, 1000, false}, {4000, 5000, 1001, true}, {4000, 0, 9999, false},
      {2'000'000'000, 2'100'000'000, 2'000'000'000, true}};
  for (auto& one : cases) {
    shops.UpdatePaymentInfo(one.paid, one.limit);
    EXPECT_EQ(shops.IsOverMonthlyPaymentLimit(one.price), one.isOver);
  }
}
