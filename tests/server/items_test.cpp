/*
 * Checks combining and selling items, and the list of places where items can be found, through
 * direct calls to the server's endpoints. The tests hand out items with Give, look up the player's
 * stack with Own and pass its id together with the count and price the client would show. The
 * server has to refuse a price that differs from its own, so the wrong requests each contain one
 * mistake and leave the stack as it was for the valid one.
 */
#include "server/game_server_test.h"

#include "common/constants/items.h"
#include "net/endpoints/account.h"
#include "net/endpoints/item.h"

namespace {

class ItemsTest : public GameServerTest {
 protected:
  ItemsTest() : player(SignUp("ルカ")) { Enter(player); }

  void Give(int item, int count) { Switch("give/" + std::to_string(item) + "/" + std::to_string(count)); }
  // Fetches the holdings anew on each call, so the result reflects the latest request. An item the
  // player does not have gives a default UserItem, not an error.
  UserItem Own(int item) {
    const auto owned = Owned(player);
    const auto found = std::ranges::find(owned.UserItems, item, &UserItem::ItemId);
    return found == owned.UserItems.end() ? UserItem() : *found;
  }
  static auto Compose(int64_t id, int count, int gold) { return Await(Item::ItemComposeItemsPost({id, count, gold})); }
  static auto Sell(int64_t id, int count, int gold) { return Await(Item::ItemSellItemsPost({id, count, gold})); }

  static constexpr int gold = AppConst::CurrencyId::Gold, charmPiece = 304001, charm = 303001, memory = 601001, drink = 1401001;
  const SignUpResponse player;
};

TEST_F(ItemsTest, PiecesAreCombined) {
  Give(charmPiece, 25);
  Give(memory, 50);
  Give(gold, 100000);
  const int64_t pieces = Own(charmPiece).Id;
  const int charms = Own(charm).ItemCount;
  // One charm costs 10 pieces and 1000 gold. Here the price is too low for two; the next request
  // has the right price for three, but needs 30 of the 25 pieces.
  EXPECT_EQ(Compose(pieces, 2, 1000).ResultCode, AppResultCode::InvalidPrice);
  EXPECT_EQ(Compose(pieces, 3, 3000).ResultCode, AppResultCode::UserItemCountShorten);
  // Without a charm, Own returns a default id, which the server cannot find. The expected code
  // therefore depends on what a new player starts with.
  EXPECT_EQ(Compose(Own(charm).Id, 1, 0).ResultCode, charms ? AppResultCode::ItemNotCompose : AppResultCode::UserItemNotFound);
  const auto made = Compose(pieces, 2, 2000);
  ASSERT_EQ(made.ResultCode, 0);
  EXPECT_EQ(made.Data->GetItems[0].ItemCount, 2);
  EXPECT_EQ(Own(charm).ItemCount, charms + 2);
  EXPECT_EQ(Own(charmPiece).ItemCount, 5);

  const auto people = Owned(player).UserCharacters.size();
  const auto person = Compose(Own(memory).Id, 1, 20000);
  ASSERT_EQ(person.ResultCode, 0);
  EXPECT_EQ(person.Data->UserCharacters.size(), 1);
  EXPECT_EQ(Owned(player).UserCharacters.size(), people + 1);
}

TEST_F(ItemsTest, SellForTheShownPrice) {
  Give(charmPiece, 3);
  const int64_t id = Own(charmPiece).Id;
  const int before = Owned(player).User->Gold;
  // A piece sells for 10, so two bring 20, not 25. Four for 40 would be the right price, but only
  // three are there.
  EXPECT_EQ(Sell(id, 2, 25).ResultCode, AppResultCode::InvalidPrice);
  EXPECT_EQ(Sell(id, 4, 40).ResultCode, AppResultCode::UserItemCountShorten);
  const auto sold = Sell(id, 3, 30);
  ASSERT_EQ(sold.ResultCode, 0);
  EXPECT_EQ(sold.Data->UserItem->ItemCount, 0) << "an item that is used up is returned with a count of 0";
  EXPECT_EQ(sold.Data->User->Gold, before + 30);
  Give(drink, 1);
  EXPECT_EQ(Sell(Own(drink).Id, 1, 0).ResultCode, AppResultCode::ItemNotSell);
}

TEST_F(ItemsTest, ListTheQuestsThatDropThem) {
  const auto reply = Await(Item::ItemGetItemPlacePost());
  ASSERT_EQ(reply.ResultCode, 0);
  std::set<int> kinds;
  for (auto& place : reply.Data->ItemPlaces) kinds.insert(place.FunctionCategory);
  EXPECT_TRUE(kinds.contains(AppConst::ItemPlaceCategories::Quest));
  EXPECT_TRUE(kinds.contains(AppConst::ItemPlaceCategories::DailyQuest));
  for (auto& place : reply.Data->ItemPlaces) {
    // Without an open advent this loop checks nothing. Otherwise each place must lead to a quest
    // in the same reply, and that quest to a schedule in it.
    if (place.FunctionCategory != AppConst::ItemPlaceCategories::AdventQuest) continue;
    const auto quest = std::ranges::find(reply.Data->AdventQuests, place.FunctionReferenceId, &AdventQuest::Id);
    ASSERT_NE(quest, reply.Data->AdventQuests.end());
    EXPECT_TRUE(std::ranges::count(reply.Data->AdventSchedules, quest->AdventScheduleId, &AdventSchedule::Id))
        << "only advents that are open";
  }
}

}  // namespace
