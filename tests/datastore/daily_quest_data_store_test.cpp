/*
 * Checks prices, play counts and states of daily quests and of the schedules that group them.
 * Setup builds both from the master rows, the Apply methods then lay the server's records over
 * them, and the player's level unlocks quests. A schedule has no state of its own but derives it
 * from its quests, as it does with their free plays. Watch logs each notification, so the tests
 * also see when nothing was announced.
 */
#include "datastore/daily_quest_data_store.h"

#include "common/constants/quests.h"
#include "data_store_test.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "masterdata/tables/vip.h"

using State = AppConst::EpisodeState;
using Day = AppConst::DayOfWeek;

class DailyQuestTest : public DataStoreTest {
 protected:
  // The rows have to be loaded before Setup, which builds the store from them. The empty VIP table
  // means that no effect changes a price unless a test sets one.
  DailyQuestTest() {
    LoadRows<VipLevelEffects>({});
    LoadRows<QuestMissions>({{.Id = 1, .Description = "勝つ"}, {.Id = 2}, {.Id = 3}});
    // A row holds from its RetryCount up to the next row: 3 paid plays still cost 50 and 4 cost
    // 150. Below the first row its price applies too, and the last one has no end.
    LoadRows<DailyQuestCosts>({{.RetryCount = 1, .EveryDayCoinBattle = 50, .DayOfWeekRelease = 100},
                               {.RetryCount = 4, .EveryDayCoinBattle = 150, .DayOfWeekRelease = 200}});
    // Category 1 is open daily. In category 2 the SubCategory is the weekday, 1 for Monday and 7
    // for Sunday.
    LoadRows<DailyQuestSchedules>({{.Id = 1, .Category = 1, .SubCategory = 9, .FreePlay = 2, .Retry = 3},
                                   {.Id = 2, .Category = 2, .SubCategory = 1}, {.Id = 3, .Category = 2, .SubCategory = 7}});
    LoadRows<DailyQuests>({Quest(10, 1, 1), Quest(11, 1, 2), Quest(20, 2, 1), Quest(30, 3, 1)});
    store.Setup();
  }
  static DailyQuestT Quest(int id, int schedule, int level) {
    return {.Id = id, .DailyQuestScheduleId = schedule, .UnlockPlayerLevel = level,
            .QuestMissionId1 = 1, .QuestMissionId2 = 2, .QuestMissionId3 = 3};
  }
  ScheduleData& Schedule(int id) { return **store.Schedules->Find(MasterDailyQuestScheduleId(id)); }
  QuestData& Quest(int id) { return **store.Quests->Find(MasterDailyQuestId(id)); }

  DailyQuestDataStore& store = GetDataStore<DailyQuestDataStore>();
};

TEST_F(DailyQuestTest, PricesPaidPlays) {
  ScheduleData& coins = Schedule(1);
  // Reduced prices are cut to whole coins: 50 * 0.95 = 47.5 gives 47. 0.9f is slightly less than
  // 0.9, so cutting 150 * 0.9f in double precision would give 134 instead of 135.
  const struct { int played; float rate; int price; } cases[] = {
      {0, 1, 50}, {1, 1, 50}, {3, 1, 50}, {4, 1, 150}, {99, 1, 150}, {4, 0.9f, 135}, {0, 0.95f, 47}};
  for (auto& one : cases) {
    coins.PaidPlayCount = one.played;
    GetDataStore<VipEffectDataStore>().DailyChallengeRetryCostRate.Set(one.rate);
    EXPECT_EQ(coins.PaidPlayCost(), one.price) << one.played;
  }
  GetDataStore<VipEffectDataStore>().DailyChallengeFreePlayCountUp.Set(1);
  EXPECT_EQ(coins.FreePlayCountMax(), 3);
  // Two free plays and one from the VIP effect, plus three paid ones.
  EXPECT_EQ(coins.TotalPlayCountMax(), 6);
}

TEST_F(DailyQuestTest, SumsThePaidPlaysOfOtherWeekdays) {
  store.ApplyAll({{.DailyQuestScheduleId = 1, .RetryCount = 9},
                  {.DailyQuestScheduleId = 2, .RetryCount = 1, .RetryRemainingCount = 1},
                  {.DailyQuestScheduleId = 3, .RetryCount = 3}}, {});
  // Today's own schedule is left out: on Monday only the 3 plays of schedule 3 count. Day::None
  // leaves out nothing, so 1 + 3 = 4 plays reach the higher price. The 9 plays of schedule 1 don't
  // count, because it belongs to no weekday.
  const struct { Day today; int played, left, price; } cases[] = {
      {Day::Monday, 3, 0, 100}, {Day::Sunday, 1, 1, 100}, {Day::None, 4, 1, 200}};
  for (auto& one : cases) {
    EXPECT_EQ(store.GetOtherDayOfWeekTotalPlayCount(one.today), one.played);
    EXPECT_EQ(store.GetTotalRetryReaminingCountAtOtherDayOfWeek(one.today), one.left);
    EXPECT_EQ(store.GetCostOtherDayOfWeek(one.today), one.price);
  }
  // Quests 10 and 11 share schedule 1, so their play counts add up to INT_MAX + 1, which would
  // overflow an int.
  store.ApplyAll({{.DailyQuestScheduleId = 2, .RetryCount = INT_MAX, .RetryRemainingCount = INT_MAX}},
                 {{.DailyQuestId = 10, .State = State::Cleared, .PlayCount = INT_MAX}, {.DailyQuestId = 11, .State = State::Cleared, .PlayCount = 1}});
  EXPECT_EQ(store.GetOtherDayOfWeekTotalPlayCount(Day::None), INT_MAX) << "implausible counts saturate";
  EXPECT_EQ(store.GetCostOtherDayOfWeek(Day::None), 200);
  EXPECT_EQ(Schedule(1).CountFreePlaysLeft(Day::Monday), 0);
  // The daily schedule sorts first with 0, today's weekday follows with 1, and another weekday
  // comes after them.
  EXPECT_EQ(Schedule(1).GetSequence(Day::Monday), 0);
  EXPECT_EQ(Schedule(2).GetSequence(Day::Monday), 1);
  EXPECT_EQ(Schedule(3).GetSequence(Day::Monday), 8);
}

TEST_F(DailyQuestTest, ScheduleStateDependsOnAllItsQuests) {
  using enum Server::Const::AppConst::EpisodeState;
  // A schedule is hidden only if both quests are. One hidden quest beside a completed one makes it
  // NotCleared, since something is still to be done.
  const struct { State first, second, both; } cases[] = {
      {Hide, Hide, Hide},           {Complete, Complete, Complete}, {Complete, Unlocked, Unlocked},
      {Cleared, Complete, Cleared}, {Complete, Hide, NotCleared},   {Cleared, NotCleared, NotCleared}};
  for (auto& one : cases) {
    // The states are set directly, without any notification, and the schedule still follows
    // because it works out its state when asked.
    Quest(10).State = one.first;
    Quest(11).State = one.second;
    EXPECT_EQ(Schedule(1).State(), one.both);
  }
}

TEST_F(DailyQuestTest, QuestStatesDependOnTheServerAndThePlayersLevel) {
  auto& level = GetDataStore<UserDataStore>().Level;
  Watch("schedules", store.Schedules);
  Watch("quests", store.Quests);
  level.Set(1);
  // The quests are announced before the schedules, although the schedules were watched first.
  EXPECT_EQ(TakeEvents(), "quests schedules");
  EXPECT_EQ(Quest(10).State, State::Unlocked);
  EXPECT_EQ(Quest(11).State, State::Hide);

  // The server's state wins over the level: quest 11 needs level 2, yet it becomes Cleared at
  // level 1.
  store.ApplyDailyQuest({.DailyQuestId = 11, .State = State::Cleared, .PlayCount = 2, .IsClearMission2 = 1});
  EXPECT_EQ(TakeEvents(), "quests schedules");
  EXPECT_EQ(Schedule(1).FreePlayCount(), 2);
  EXPECT_EQ(Schedule(1).ClearMissionNum(), 1);
  store.ApplyDailyQuest({.DailyQuestId = 11, .State = State::Cleared, .PlayCount = 2, .IsClearMission2 = 1});
  store.ApplyDailyQuestSchedule({.DailyQuestScheduleId = 1});
  // Records that change nothing are not announced.
  EXPECT_EQ(TakeEvents(), "");

  store.ApplyAll({{.DailyQuestScheduleId = 99}},
                 {{.DailyQuestId = 10, .PlayCount = 5}, {.DailyQuestId = 20, .State = State::Complete}});
  // Bad records are logged and skipped while the rest is applied, with one notification for each
  // list. Quest 10 therefore keeps a count of 0 instead of 5.
  EXPECT_EQ(TakeEvents(), "[not found master id:99] [The daily quest 10 has no state.] quests schedules");
  EXPECT_EQ(Quest(10).FreePlayCount, 0);
  EXPECT_EQ(Quest(20).State, State::Complete);

  // No change of the level follows, so Setup has to apply the current one itself.
  store.Setup();
  EXPECT_EQ(Quest(10).State, State::Unlocked) << "unlocked again by the player's level";
}
