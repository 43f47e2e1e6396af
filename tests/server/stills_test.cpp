/*
 * Equips, removes, sells, trains and redraws stills on a test server and checks the rules for
 * each. Most requests carry the price the player expects, and the server refuses them if it
 * calculates another. Stills are found by their master id, but requests need the id of the single
 * copy, which Id looks up in the player's current data. Each test starts with a new player, while
 * the steps within it depend on the board and the locks left by earlier ones.
 */
#include "server/game_server_test.h"

#include <set>

#include "net/endpoints/still.h"

namespace {

// A new player with stills of 3 and 4 stars. Set effects, prices and experience are those of the master tables.
class StillsTest : public GameServerTest {
 protected:
  StillsTest() : player(SignUp("ルカ")) {
    Enter(player);
    for (int still : {101, 102, 103, 201}) Switch("give/4/" + std::to_string(still) + "/1");
    Switch("give/2/501001/5");
    Switch("give/1/1/50000");
    Enter(player);
  }

  LoginResponse Now() { return Owned(player); }
  // Copies of the same still are told apart by their place among the player's stills: Id(101, 1)
  // is the second copy of 101. The place counts down at matching stills alone. The result is 0 if
  // there are too few copies, which the tests use to show that a still is gone.
  int64_t Id(int stillId, int place = 0) {
    const auto owned = Now();
    for (auto& still : owned.UserStills)
      if (still.StillId == stillId && place-- == 0) return still.Id;
    return 0;
  }
  int64_t Character(int place = 0) { return Now().UserCharacters[place].Id; }
  static int Equip(int64_t character, int64_t still, int position, int gold) {
    return Await(Still::StillEquipStillPost({character, still, position, gold})).ResultCode;
  }
  static int Sell(std::vector<int64_t> ids, int gold) { return Await(Still::StillSellStillPost({std::move(ids), gold})).ResultCode; }

  const SignUpResponse player;
};

TEST_F(StillsTest, FormHandsOnABoard) {
  const int64_t asahi = Character(), other = Character(1), first = Id(101), both = Id(102), rare = Id(201);
  const int gold = Now().User->Gold;
  EXPECT_EQ(Equip(asahi, first, 1, 500), AppResultCode::StillExchangeGoldError) << "filling an empty slot is free";
  EXPECT_EQ(Equip(asahi, first, 6, 0), AppResultCode::StillEquipPosition);
  EXPECT_EQ(Equip(asahi, first, 1, 0), 0);
  // A still can be on one board at a time, and a board can't hold two copies of the same still,
  // even in different positions.
  EXPECT_EQ(Equip(other, first, 1, 0), AppResultCode::StillOtherEquipped);
  EXPECT_EQ(Equip(asahi, Id(101, 1), 2, 0), AppResultCode::StillSameStillEquipment);

  const auto pair = Await(Still::StillEquipStillPost({asahi, both, 4, 0}));
  ASSERT_EQ(pair.ResultCode, 0);
  EXPECT_EQ(pair.Data->UserStillBoard->StillSetEffectId, 11) << "a pair: two stills of the same person";
  EXPECT_EQ(pair.Data->UserStillBoard->IsStillSetEffect1, 1);
  // The flags belong to positions. The pair is in 1 and 4, so these are set and the empty position
  // 2 isn't.
  EXPECT_EQ(pair.Data->UserStillBoard->IsStillSetEffect2, 0);
  EXPECT_EQ(pair.Data->UserStillBoard->IsStillSetEffect4, 1);

  // Position 4 is taken by now, so an exchange without payment is refused and the old still stays.
  EXPECT_EQ(Equip(asahi, rare, 4, 0), AppResultCode::StillExchangeGoldError);
  EXPECT_EQ(Equip(asahi, rare, 4, 5000), 0) << "the price for removing the previous still";
  EXPECT_EQ(Now().User->Gold, gold - 5000);
  const auto off = Await(Still::StillRemoveStillPost({asahi, first, 2000}));
  ASSERT_EQ(off.ResultCode, 0);
  // Just the still in position 4 is left, and one still makes no set.
  EXPECT_EQ(off.Data->UserStillBoard->StillSetEffectId, 0);
  EXPECT_EQ(off.Data->UserStill->EquippedUserCharacterId, 0);
  EXPECT_EQ(Await(Still::StillRemoveStillPost({asahi, first, 2000})).ResultCode, AppResultCode::StillNotEquipmentError);
  EXPECT_EQ(Equip(other, both, 1, 0), 0) << "no longer equipped";
}

TEST_F(StillsTest, AreSoldAndUsedUpOnlyWhenFree) {
  const int64_t asahi = Character(), worn = Id(102), plain = Id(103), target = Id(101), same = Id(101, 1), item = [&] {
    const auto owned = Now();
    return std::ranges::find(owned.UserItems, 501001, &UserItem::ItemId)->Id;
  }();
  Equip(asahi, worn, 1, 0);
  // The same request locks a still and, when sent again below, unlocks it.
  Await(Still::StillSaveStillLockedStatePost({std::vector{plain}}));
  EXPECT_EQ(Sell({worn}, 2000), AppResultCode::StillSelectEquippedUserCharacter);
  EXPECT_EQ(Sell({plain}, 120), AppResultCode::StillSelectLock);
  Await(Still::StillSaveStillLockedStatePost({std::vector{plain}}));
  // 240 is the right price for two stills at 120, so the refusal comes from the duplicate and not
  // from the price.
  EXPECT_EQ(Sell({plain, plain}, 240), AppResultCode::StillSellSelectError);
  EXPECT_EQ(Sell({plain}, 9999), AppResultCode::StillSellGoldError);

  const auto train = [&](std::vector<int64_t> stills, std::vector<int64_t> items, int gold) {
    return Await(Still::StillReinforceStillPost({target, std::move(stills), std::move(items), gold}));
  };
  EXPECT_EQ(train({worn}, {}, 2000).ResultCode, AppResultCode::StillSelectEquippedUserCharacter);
  EXPECT_EQ(train({target}, {}, 1600).ResultCode, AppResultCode::StillSelectSame);
  // Read after the refused requests, so that the difference below is the price of the successful
  // training alone.
  const int gold = Now().User->Gold;
  const auto grown = train({same}, {item, item}, 2000);  // the same still gives double experience: 2 x 400, and 100 for each item
  ASSERT_EQ(grown.ResultCode, 0);
  // 2 x 400 + 2 x 100 = 1000 points, enough for level 3.
  EXPECT_EQ(grown.Data->ReinforceUserStill->Exp, 1000);
  EXPECT_EQ(grown.Data->ReinforceUserStill->Level, 3);
  EXPECT_EQ(Now().User->Gold, gold - 2000);
  // The second copy has been used up, while the trained one is still the first.
  EXPECT_EQ(Id(101, 1), 0);
  // Shows that the still was unlocked and that the refused sales didn't take it away.
  EXPECT_EQ(Sell({plain}, 120), 0);
  EXPECT_EQ(Id(103), 0);
}

TEST_F(StillsTest, RedrawTheirEffectsForCrystals) {
  const int crystals = Now().User->FreeCrystal;
  EXPECT_EQ(Await(Still::StillDrawStillEffectPost({Id(103)})).ResultCode, AppResultCode::StillNotRedraw);
  std::set<std::pair<int, int>> drawn;
  for (int i = 0; i < 5; ++i) {
    const auto reply = Await(Still::StillDrawStillEffectPost({Id(102)}));
    ASSERT_EQ(reply.ResultCode, 0);
    const auto& still = *reply.Data->UserStill;
    EXPECT_NE(still.StillEffectId1, still.StillEffectId2);
    EXPECT_GT(still.StillEffectValue2, 0);
    drawn.emplace(still.StillEffectId1, still.StillEffectId2);
  }
  // Effects are drawn at random, so a single repetition is fine, but five equal pairs would mean
  // that nothing is redrawn.
  EXPECT_GT(drawn.size(), 1);
  // Five redraws at 30 crystals each. The refused one for 103 is free.
  EXPECT_EQ(Now().User->FreeCrystal, crystals - 150);
}

}  // namespace
