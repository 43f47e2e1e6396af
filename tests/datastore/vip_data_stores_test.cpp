/*
 * Checks how the VIP level changes costs, counts and battle tickets. The fixture loads a small
 * effect table, and the tests then set VipLevel on the user store; the effect and PvP stores
 * follow that property without being called again. Setup has to run first, since they hold plain
 * defaults before it. Usage counts of effects arrive separately from the server and are grouped by
 * effect type.
 */
#include "common/constants/vip.h"
#include "data_store_test.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "masterdata/tables/vip.h"

using Type = AppConst::VipEffectType;

class VipTest : public DataStoreTest {
 protected:
  VipTest() {
    LoadRows<VipLevelEffects>({
        {.Id = 1, .VipLevel = 1, .Type = Type::EvolutionCostDown, .Value = 5},
        {.Id = 2, .VipLevel = 3, .Type = Type::EvolutionCostDown, .Value = 5},
        {.Id = 3, .VipLevel = 1, .Type = Type::QuestGoldUp, .Value = 5},
        {.Id = 4, .VipLevel = 3, .Type = Type::QuestGoldUp, .Value = 5},
        {.Id = 5, .VipLevel = 2, .Type = Type::QuestFreeSkipCountUp, .Value = 3},
        {.Id = 6, .VipLevel = 1, .Type = Type::ShopItemBuyCountUp, .Value = 1, .ReferenceId = 7},
        {.Id = 7, .VipLevel = 2, .Type = Type::ShopItemBuyCountUp, .Value = 2, .ReferenceId = 8},
    });
  }
  UserDataStore& user = GetDataStore<UserDataStore>();
};

TEST_F(VipTest, AddsUpTheEffectsOfTheLevels) {
  auto& vip = GetDataStore<VipEffectDataStore>();
  EXPECT_EQ(*vip.CharacterEvolutionCostRate, 1);
  vip.Setup();
  using Counts = std::map<MasterShopId, int>;
  const MasterShopId a(7), b(8);
  // Effects of all levels up to the current one add up: level 3 has two cost reductions of 5
  // percent, which gives 0.9. Level 9 has no rows and keeps the sums of level 3. Both shops are
  // listed at level 0 already, with a count of 0.
  const struct { int level; float cost, gold; int skips; Counts shops; } cases[] = {
      {0, 1.0f, 1.0f, 0, {{a, 0}, {b, 0}}},   {1, 0.95f, 1.05f, 0, {{a, 1}, {b, 0}}}, {2, 0.95f, 1.05f, 3, {{a, 1}, {b, 2}}},
      {3, 0.9f, 1.1f, 3, {{a, 1}, {b, 2}}}, {9, 0.9f, 1.1f, 3, {{a, 1}, {b, 2}}},
  };
  for (auto& one : cases) {
    user.VipLevel.Set(one.level);
    EXPECT_EQ(*vip.CharacterEvolutionCostRate, one.cost) << one.level;
    EXPECT_FLOAT_EQ(*vip.QuestGoldUpCostRate, one.gold) << one.level;
    EXPECT_EQ(*vip.QuestFreeSkipCountUp, one.skips) << one.level;
    EXPECT_EQ(*vip.ShopItemBuyCountUpShop, one.shops) << one.level;
    EXPECT_TRUE(vip.ShopItemBuyCountUpItem->empty());
  }
  // Uses the rate 0.9 left by the last case. Fractions are dropped: 1110.6 becomes 1110.
  EXPECT_EQ(AtRate(*vip.CharacterEvolutionCostRate, 1234), 1110);
  EXPECT_EQ(AtRate(*vip.CharacterEvolutionCostRate, 999), 899);
  // The float nearest to 0.9 is slightly smaller than 0.9, so cutting off the exact product would
  // give 134. The result has to be 135.
  EXPECT_EQ(AtRate(*vip.CharacterEvolutionCostRate, 150), 135);
  EXPECT_EQ(AtRate(0.95f, 10), 9);
}

TEST_F(VipTest, CountsHowOftenAnEffectWasUsed) {
  auto& vip = GetDataStore<UserVipDataStore>();
  Watch("effects", vip.UserVipEffects);
  vip.SetUserVipEffects({});
  EXPECT_EQ(TakeEvents(), "");
  vip.SetUserVipEffects({{.Id = 1, .VipLevelEffectId = 5, .Count = 1}, {.Id = 2, .VipLevelEffectId = 99}});
  // Row 1 is replaced, so its count becomes 2, and row 3 is added beside it because it belongs to
  // the same effect.
  vip.SetUserVipEffects({{.Id = 1, .VipLevelEffectId = 5, .Count = 2}, {.Id = 3, .VipLevelEffectId = 5, .Count = 1}});
  // Effect 99 isn't in the table. It is logged before the notification, and the valid row of that
  // call is still stored.
  EXPECT_EQ(TakeEvents(), "[not found master id:99] effects effects");
  const auto& skips = vip.UserVipEffects->at(Type::QuestFreeSkipCountUp);
  ASSERT_EQ(skips.size(), 2u);
  EXPECT_EQ(skips[0].Count, 2);

  // One matching type is enough: no row grants QuestDropItemCountUp, but the skips start at level
  // 2.
  for (auto [level, has] : {std::pair(0, false), {1, false}, {2, true}}) {
    user.VipLevel.Set(level);
    EXPECT_EQ(vip.HasVipEffectCurrentLevel({Type::QuestDropItemCountUp, Type::QuestFreeSkipCountUp}), has) << level;
  }
}

TEST_F(VipTest, PricesTheBattlesOfADay) {
  LoadRows<PvpTickets>({{.Id = 1, .VipLevel = 0, .PlayCount = 4, .Crystal = 50},
                        {.Id = 2, .VipLevel = 0, .PlayCount = 5, .Crystal = 100},
                        {.Id = 3, .VipLevel = 3, .PlayCount = 6, .Crystal = 30}});
  auto& pvp = GetDataStore<PvpDataStore>();
  EXPECT_EQ(*pvp.FreeTicketCount, 1);
  pvp.Setup();
  // The rows of the highest VipLevel not above the user's apply alone, so levels 0 and 2 share two
  // rows, and levels 3 and 7 use the third. Battles before the first PlayCount are free: 4 gives 3
  // free ones, 6 gives 5. The price is 0 while a free battle is left, then that of the next
  // battle, and after the last one it stays at 100.
  const struct { int vipLevel, played, playedFree, free, paid, price; } cases[] = {
      {0, 0, 0, 3, 2, 0},    {2, 3, 3, 0, 2, 50}, {0, 4, 3, 0, 1, 100},
      {0, 9, 3, 0, 0, 100}, {3, 4, 4, 1, 1, 0},  {7, 5, 5, 0, 1, 30}};
  for (auto& one : cases) {
    user.VipLevel.Set(one.vipLevel);
    pvp.UpdateUserPvp(UserPvp{.FreePlayCount = one.playedFree, .PlayCount = one.played});
    EXPECT_EQ(std::tuple(*pvp.FreeTicketCount, *pvp.PaidTicketCount, *pvp.Price), std::tuple(one.free, one.paid, one.price));
  }

  LoadRows<PvpRanks>({{.Id = 1, .Rank = 1, .NextRankPoint = 100}, {.Id = 2, .Rank = 2, .NextRankPoint = 300}});
  // An unknown rank yields 0 instead of an error.
  EXPECT_EQ(PvpRanksExtensions::FindNextPoint(0), 0);
  EXPECT_EQ(PvpRanksExtensions::FindNextPoint(2), 300);
  EXPECT_EQ(PvpRanksExtensions::FindMaxRank(), 2);
}
