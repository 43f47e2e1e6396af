/*
 * Checks on the client's side whether a shop item can be bought when its price is in event points.
 * The shop leads to its event schedule through the shop's id, and the schedule to the player's
 * points.
 */
#include "shop/shop_item.h"

#include "common/constants/shop.h"
#include "common/game_constants.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/game_tables.h"
#include "datastore/user_data_store.h"

using namespace Server::Models;
using Money = AppConst::CurrencyId;

// No other screen has loaded the event yet, and the player has the maximum number of crystals.
TEST_F(GameTables, SellsPvpPointsForEventPoints) {
  // A full stock of crystals must not prevent the purchase, since the item grants another
  // currency.
  GetDataStore<UserDataStore>().Set(User{.Crystal = Velnor::Constants::GetInt("MAX_CRYSTAL_COUNT")});
  auto& shops = GetDataStore<ShopDataStore>();
  shops.Setup({.Shops = std::vector<Shop>{{.Id = 4, .Category = AppConst::ShopCategory::EventExchange}},
               .ShopItems = std::vector<ShopItem>{{.Id = 1, .ShopId = 4, .ShopItemDetailGroupId = 1,
                                                   .PriceCategoryId = AppConst::Category::Currency,
                                                   .PriceReferenceId = Money::EventPoint, .PriceItemCount = 5}},
               .ShopItemDetails = std::vector<ShopItemDetail>{{.GroupId = 1, .CategoryId = AppConst::Category::Currency,
                                                               .ReferenceId = Money::PvpPoint, .ItemCount = 1}},
               .EventQuestSchedules = std::vector<EventQuestSchedule>{{.Id = 7, .ShopId = 4}}});
  // Schedule 7 belongs to shop 4, and the 5 points are exactly the price, so the lowest sufficient
  // amount is tested.
  GetDataStore<EventQuestDataStore>().ApplyUserEventRankingObject(UserEventRankingObject{.EventQuestScheduleId = 7, .Point = 5});
  // Receives the reason of a refusal, which is printed if the test fails.
  std::string message;
  EXPECT_TRUE(Velnor::IsAvailableShopItem({shops.Shops->front()->Items.front(), DateTime()}, message)) << message;
}
