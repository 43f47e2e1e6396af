/*
 * Checks three calculations behind the result screen: the clear rank, the distribution of reward
 * boxes over the enemies, and the experience gauge. They are called directly with small inputs,
 * without a scene.
 */
#include "battle/result/result_event.h"

#include "battle/hud/drop_reward.h"
#include "datastore/data_store_test.h"
#include "masterdata/tables/quests.h"
#include "ui/experience.h"

namespace Velnor::Battle {
namespace {

class ResultTest : public DataStoreTest {};

TEST_F(ResultTest, TheRankIsTheMeanOfHealthAndTime) {
  // The rates are lower bounds in percent. The last row leaves them at zero, so it takes whatever
  // the others reject.
  LoadRows<MasterData::QuestClearRanks>({{.Id = 1, .Rank = 1, .RestHpRate = 90, .RestTimeRate = 70},
                                         {.Id = 2, .Rank = 2, .RestHpRate = 75, .RestTimeRate = 55},
                                         {.Id = 3, .Rank = 3, .RestHpRate = 60, .RestTimeRate = 40},
                                         {.Id = 4, .Rank = 4, .RestHpRate = 40, .RestTimeRate = 25},
                                         {.Id = 5, .Rank = 5, .RestHpRate = 20, .RestTimeRate = 10},
                                         {.Id = 6, .Rank = 6}});
  struct Case {
    int hp, maxHp;
    float limit, left;
    int rank;  // 0: the best
  };
  // In the second case 80 % health meets row 2 and 50 % time meets row 3, which are 1 and 2 when
  // counted from 0; their mean of 1.5 becomes 1. A maximum or limit of zero must give the worst
  // rank, 5, instead of a division by zero.
  for (const auto& [hp, maxHp, limit, left, rank] : {Case{1000, 1000, 100, 70, 0}, {800, 1000, 100, 50, 1}, {600, 1000, 180, 90, 2},
                                                     {1, 1000, 100, 0, 5}, {0, 0, 100, 0, 5}, {0, 0, 0, 0, 5}})
    EXPECT_EQ(static_cast<int>(CalculateClearRank(hp, maxHp, limit, left)), rank)
        << hp << " of " << maxHp << ", " << left << " s of " << limit;
}

TEST_F(ResultTest, AllRewardBoxesAreDistributed) {
  const auto spawn = [](int id, bool isBoss) {
    SpawnData one;
    one.Id = id;
    one.IsBoss = isBoss;
    return one;
  };
  std::vector<WaveData> waves(2);
  waves[0].WaveId = 1;
  waves[1].WaveId = 2;
  for (int id = 1; id <= 3; ++id) waves[0].Spawns.push_back(spawn(id, false));
  waves[1].Spawns.push_back(spawn(4, true));
  // With 0 and 0 no target may be returned at all, since each one must carry a box. With 7 and 4
  // there are 11 boxes for three enemies, so some must carry several.
  for (const auto& [normal, rare] : {std::pair{0, 0}, {2, 0}, {1, 1}, {7, 4}}) {
    int normals = 0, rares = 0;
    for (auto& target : UI::RewardSorting(waves, normal, rare)) {
      EXPECT_EQ(target.WaveId, 1);  // none in the last wave, which ends before the player could see them
      EXPECT_GT(target.Normal + target.Rare, 0);
      normals += target.Normal;
      rares += target.Rare;
    }
    EXPECT_EQ(std::pair(normals, rares), std::pair(normal, rare));
  }
  // Now the last wave is the only one, so the boxes have to go there: enemy 4 of wave 2 gets all 3
  // normal and 1 rare.
  waves.erase(waves.begin());
  EXPECT_EQ(UI::RewardSorting(waves, 3, 1), std::vector<UI::RewardTargetData>({{2, 4, 3, 1}}));
}

TEST_F(ResultTest, TheGaugeOfTheLastRankIsFull) {
  // 175 lies halfway through level 2. 300 reaches level 3, the last one, where no further level is
  // left to measure against, so the gauge shows 1 instead of 0.
  const LevelProgress way = LevelProgress::OfPlayer(175, 300);
  EXPECT_EQ(std::tuple(way.FromLevel, way.From, way.ToLevel, way.To), std::tuple(2, 0.5f, 3, 1.0f));
}

}  // namespace
}  // namespace Velnor::Battle
