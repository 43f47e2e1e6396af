/*
 * Checks the mission store from the first full list through partial updates to the daily reset,
 * along with the lookups of rewards and target counts. Set takes the whole list, Apply only
 * changed records, and both decide which event missions can be received and when daily and weekly
 * missions end.
 */
#include "datastore/mission_data_store.h"

#include "common/constants/missions.h"
#include "data_store_test.h"

using namespace Mission;
using Server::Models::UserMissionList;

TEST_F(DataStoreTest, UpdatesMissionsAndTheirEndTimes) {
  LoadRows<Missions>({{.Id = 1, .Category = 1}, {.Id = 2, .Category = AppConst::MissionCategory::Event}});
  LoadRows<MissionLists>({{.Id = 10, .Category = 2, .MissionId = 1}, {.Id = 11, .Category = 3, .MissionId = 1},
                          {.Id = 12, .Category = 5, .MissionId = 2, .Value1 = 77},
                          {.Id = 13, .Category = 5, .MissionId = 2, .Value1 = 78}});
  // Category 3 has two rows on purpose: the reward lookup needs exactly one match and throws for
  // several as well as for none.
  LoadRows<MissionCategoryRewards>({{.Id = 1, .Category = 2, .ItemCount = 5}, {.Category = 3}, {.Category = 3}});
  auto& missions = GetDataStore<MissionDataStore>();
  EXPECT_THROW(missions.GetDailyMissionEndAt(), InvalidOperation);

  const DateTime end(2026, 4, 2), weekEnd(2026, 4, 6);
  // Seven records go in and five stay: record 6 names a list without a row, and record 7 has an
  // unknown state.
  missions.Set({{.Id = 1, .MissionListId = 10, .Count = 4, .State = 2, .EndAt = end},
                {.Id = 2, .MissionListId = 11, .State = 1, .EndAt = weekEnd}, {.Id = 3, .MissionListId = 12, .State = 1},
                {.Id = 4, .MissionListId = 13, .State = 1}, {.Id = 5, .MissionListId = 12, .State = 2},
                {.Id = 6, .MissionListId = 99}, {.Id = 7, .MissionListId = 10, .State = 3}});
  EXPECT_EQ(TakeEvents(), "[MasterData.MissionLists has no such row.] [未知のcaseです。 case value = 3]");
  EXPECT_EQ(missions.Dict.size(), 5u);
  EXPECT_EQ(missions.GetDailyMissionEndAt(), end);
  // Lists 12 and 13 differ in Value1, so record 4 belongs to 78. Of records 3 and 5, only the one
  // in state 1 can be received.
  ASSERT_EQ(missions.GetReceiveableEventMissions(77).size(), 1u);
  EXPECT_EQ(missions.GetReceiveableEventMissions(77)[0]->Id, 3);

  // Record 3 moves to state 2 and is no longer receivable, record 8 is added, and the others stay,
  // which makes six.
  missions.Apply({{.Id = 3, .MissionListId = 12, .State = 2}, {.Id = 8, .MissionListId = 12}});  // only the missions that have changed
  EXPECT_EQ(missions.Dict.size(), 6u);
  EXPECT_EQ(missions.GetReceiveableEventMissions(77).size(), 0u);

  // The reset puts the state back and moves the daily end from April 2 to April 3, but keeps the
  // count of 4 and the weekly end.
  missions.ResetAllDailyMissionState();
  const auto& daily = **missions.Dict.Find(1);
  EXPECT_EQ(daily.nowMissionState, AppConst::MissionState::Challenge);
  EXPECT_EQ(daily.AchievementCount, 4);
  EXPECT_EQ(missions.GetDailyMissionEndAt(), end.AddDays(1));
  EXPECT_EQ(missions.GetWeeklyMissionEndAt(), weekEnd);

  EXPECT_EQ(MissionCategoryRewardsExtensions::FindMissionCategoryReward(ServerConst::MissionCategory::Daily).ItemCount, 5);
  EXPECT_THROW(MissionCategoryRewardsExtensions::FindMissionCategoryReward(ServerConst::MissionCategory::Weekly), InvalidOperation);
  EXPECT_THROW(MissionCategoryRewardsExtensions::FindMissionCategoryReward(ServerConst::MissionCategory::Beginner), InvalidOperation);
}

TEST_F(DataStoreTest, MissionTargetIsTheLastOfItsValues) {
  LoadRows<Missions>({{.Id = 1, .SubCategory = AppConst::MissionSubCategory::PlayerLevel},
                      {.Id = 2, .SubCategory = AppConst::MissionSubCategory::HardEpisodeClear}});
  // The last nonzero value is the target: {3, 10, 0} asks for 10, and {1, 0, 30} skips the gap and
  // asks for 30. A zero in first place gives 1, even if a 5 follows.
  const struct {
    int mission, values[3], asked;
  } cases[] = {{1, {0, 5, 0}, 1}, {1, {5, 0, 0}, 5}, {1, {3, 10, 0}, 10}, {1, {1, 2, 30}, 30}, {1, {1, 0, 30}, 30}, {2, {7, 1, 0}, 1}};
  for (auto& [mission, values, asked] : cases)
    EXPECT_EQ(MissionListsExtensions::GetAchievementMaxCount(
                  {.MissionId = mission, .Value1 = values[0], .Value2 = values[1], .Value3 = values[2]}),
              asked);
}
