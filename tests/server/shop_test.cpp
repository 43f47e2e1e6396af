/*
 * Sends purchases, updates of a shop's selection and VIP bonus claims to a test server and
 * compares result codes, where 0 means success, and what the player owns afterwards. Switch
 * changes the conditions between two requests: a lost reply, a shifted clock, a gift. The steps
 * within a test build on each other, because gold, stock and the count of updates carry over from
 * one request to the next, so their order matters. The price rule of sales is tested by itself,
 * without a server.
 */
#include "server/game_server_test.h"

#include "common/constants.h"
#include "common/sale.h"
#include "net/endpoints/shop.h"

namespace {

using namespace Server::Shop;

TEST(Sale, RoundsTheDiscountUp) {
  // A tenth of 99 is 9.9, which is taken off as 10 and leaves 89. The rows with 0 and 100 percent
  // cover both ends of the range.
  const struct {
    int price, percentOff, expected;
  } cases[] = {{300, 15, 255}, {99, 10, 89}, {30, 20, 24}, {100, 0, 100}, {100, 100, 0}};
  for (auto& one : cases) EXPECT_EQ(Velnor::PriceInSale(one.price, one.percentOff), one.expected) << one.price;
}

// Noon of the day on which an event begins.
class ShopServerTest : public GameServerTest {
 protected:
  ShopServerTest() : player(SignUp("ルカ")) {
    // The clock counts in UTC, so 3:00 here is noon in Japan. It is set after the sign-up in the
    // initializer list, but before the player enters.
    Engine::utcClock = [] { return Engine::DateTime(2026, 4, 13, 3, 0, 0); };
    Enter(player);
  }
  ~ShopServerTest() override { Engine::utcClock = clock; }

  // The price is what the player believes to pay. The server compares it with its own and refuses
  // a purchase if they differ.
  static int Buy(int shop, int item, int price) {
    return Await(ShopPurchaseItemPost({.ShopId = shop, .ShopItemId = item, .Price = price})).ResultCode;
  }
  static std::string Lineup() { return Await(ShopGetUserShopsPost()).Data->UserUpdateShopItems[0].ShopItemIds; }

  // Initialized before the constructor's body replaces the global clock, so it holds the previous
  // one for the destructor to restore.
  const std::function<Engine::DateTime()> clock = Engine::utcClock;
  const SignUpResponse player;
};

TEST_F(ShopServerTest, EnforcesPricesAndStock) {
  const auto gold = [this] { return Owned(player).User->Gold; };
  const int before = gold();
  // The first purchase reaches the server but its reply is lost, so the player sees a failure.
  // Repeating the same request must give the result of the first instead of a second charge.
  Switch("lost_replies/1");
  EXPECT_NE(Buy(2, 203, 2400), 0);
  EXPECT_EQ(Buy(2, 203, 2400), 0) << "the retry succeeds";
  EXPECT_EQ(gold(), before - 2400) << "charged once";
  EXPECT_EQ(Buy(2, 203, 2400), 0);
  EXPECT_EQ(gold(), before - 4800) << "a new purchase is charged again";

  const struct {
    int shop, item, price, expected;
    const char* why;
  } refused[] = {
      {2, 203, 2399, AppResultCode::InvalidPrice, "it costs more"},
      {3, 203, 2400, AppResultCode::ShopItemNotFound, "another shop has it"},
      {1, 1, 120, AppResultCode::ShopItemNotFound, "the store sells it"},
      {9, 203, 2400, AppResultCode::ShopExpired, "no such shop"},
      {6, 602, 30, AppResultCode::LackOfVipLevel, "for members"},
      {4, 402, 100, AppResultCode::UserShortenParameter, "no points"},
      {5, 504, 80, AppResultCode::UserShortenParameter, "free crystals don't pay here"},
  };
  for (auto& one : refused) EXPECT_EQ(Buy(one.shop, one.item, one.price), one.expected) << one.why;
  // None of the seven refusals may cost gold, so the two purchases of 2400 remain the whole
  // difference.
  EXPECT_EQ(gold(), before - 4800);

  for (int i = 0; i < 3; ++i) EXPECT_EQ(Buy(2, 201, 20), 0);
  EXPECT_EQ(Buy(2, 201, 20), AppResultCode::ShopLimitedItemSoldOut);
  Switch("clock/86400");
  EXPECT_EQ(Buy(2, 201, 20), 0) << "in stock again on the next day";
  Switch("clock/604800");
  EXPECT_EQ(Buy(5, 504, 80), AppResultCode::ShopItemExpired);
  // The gold rules out a lack of money as the reason for the refusal, which must come from the
  // amount the player already holds.
  Switch("give/1/1/999999999");
  Switch("give/2/101001/999999");
  EXPECT_EQ(Buy(2, 203, 2400), AppResultCode::PurchaseItemOverflow);
}

TEST_F(ShopServerTest, ReplacesItemsEachDayAndOnRequest) {
  const auto update = [](int price) { return Await(ShopUpdateShopItemsPost({.ShopId = 3, .Price = price})).ResultCode; };
  const std::string first = Lineup();
  EXPECT_EQ(Lineup(), first);
  EXPECT_EQ(update(0), 0);
  EXPECT_NE(Lineup(), first);
  EXPECT_EQ(update(0), 0);
  EXPECT_EQ(update(0), AppResultCode::InvalidPrice) << "the third update costs crystals";
  // With the two free updates, these five make seven. They cost 10 + 10 + 20 + 20 + 30 = 90
  // crystals, and an eighth is refused at the last price too.
  for (int price : {10, 10, 20, 20, 30}) EXPECT_EQ(update(price), 0);
  EXPECT_EQ(update(30), AppResultCode::ShopItemUpdateCountOverflow);
  EXPECT_EQ(Owned(player).User->FreeCrystal, player.User->FreeCrystal - 90);

  const std::string last = Lineup();
  // std::stoi reads the first id of the list and stops at the character after it. The refusal for
  // the price shows that the item is on offer today, so the same request can show the expiry
  // tomorrow.
  EXPECT_EQ(Buy(3, std::stoi(last), 1), AppResultCode::InvalidPrice);
  Switch("clock/86400");
  EXPECT_EQ(Buy(3, std::stoi(last), 1), AppResultCode::UserUpdateShopItemExpired) << "yesterday's selection has expired";
  // An update doesn't replace an expired selection. The line-up has to be requested first, which
  // draws a new one, and then a free update is possible again.
  EXPECT_EQ(update(0), AppResultCode::UserUpdateShopItemExpired);
  EXPECT_NE(Lineup(), last);
  EXPECT_EQ(update(0), 0);

  const std::string ahead = Lineup();
  Switch("clock/-86400");
  EXPECT_NE(Lineup(), ahead) << "the selection changes although the clock was ahead";
}

// The first claim of a day grants the bonuses of all VIP levels up to the player's. After a level-up, a second claim grants the
// difference.
TEST_F(ShopServerTest, GivesEachVipLevelItsBonusOnceADay) {
  const auto receive = [this](int level) {
    // The level is written straight into the server's data, so a test can raise it between two
    // claims without any purchase.
    server->Players()[0].User().VipLevel = level;
    const auto reply = Await(Server::Vip::VipReceiveVipDailyBonusPost());
    if (reply.ResultCode) return std::to_string(reply.ResultCode);
    int gold = 0, drinks = 0;
    for (auto& bonus : reply.Data->VipDailyBonuses) (bonus.CategoryId == AppConst::Category::Currency ? gold : drinks) += bonus.ItemCount;
    return std::to_string(gold) + "+" + std::to_string(drinks);
  };
  EXPECT_EQ(receive(0), std::to_string(AppResultCode::UserVipLevelNotEnough));
  EXPECT_EQ(receive(2), "1500+1");
  EXPECT_EQ(receive(2), std::to_string(AppResultCode::CannotReceiveVipDailyBonus));
  // Level 4 is worth 2500+2 a day. Level 2 has already brought 1500+1, so 1000+1 is left.
  EXPECT_EQ(receive(4), "1000+1");
  // Two claims succeeded, each with gold and a drink, which makes four presents.
  EXPECT_EQ(Await(Item::ItemGetDeliveryItemsPost({.Page = 1})).Data->MaxCount, 4) << "one present for each kind";
  EXPECT_EQ(Owned(player).UserVipDailyLog->ReceiveVipLevel, 4);
  Switch("clock/86400");
  EXPECT_EQ(receive(4), "2500+2");
}

}  // namespace
