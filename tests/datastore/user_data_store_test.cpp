/*
 * Checks what the user store derives from the account: limits, experience, crystals and recovering
 * action points. The fixture replaces the global clock by a value that moves only through Pass,
 * which makes recovery predictable to the second. Server time comes from the API access store
 * instead and advances with the frames. The last test needs no account and reads constants and
 * player levels straight from the tables.
 */
#include "datastore/user_data_store.h"

#include "common/constants/tutorial.h"
#include "common/game_constants.h"
#include "data_store_test.h"
#include "datastore/api_access_data_store.h"
#include "datastore/player_levels.h"

class UserDataTest : public DataStoreTest {
 protected:
  // The installed clock refers to this fixture, so it must be replaced before the fixture is gone.
  ~UserDataTest() override { utcClock = clockBefore; }

  void Pass(double seconds) {
    now = now.AddSeconds(seconds);
    // The frame itself lasts 0 seconds. Only the clock moves, and the store catches up during the
    // frame.
    Run(0);
  }

  // The order of these members matters: the clock function reads now, and it must be installed
  // before the user store is created.
  DateTime now{2026, 4, 1, 3, 0, 0, 0, DateTimeKind::Utc};
  std::function<DateTime()> clockBefore = std::exchange(utcClock, [this] { return now; });
  UserDataStore& user = GetDataStore<UserDataStore>();
};

TEST_F(UserDataTest, ComputesLimitsAndExperienceFromTheAccount) {
  EXPECT_EQ(*user.Level, 0);
  EXPECT_FALSE(user.HasLoginAt());
  Watch("level", user.Level);
  Watch("crystals", user.AllCrystal);

  user.Set({.UserId = 5, .Nickname = "ルカ", .Level = 2, .Exp = 130, .Crystal = 20, .FreeCrystal = 3, .ActionPoint = 150,
            .AddCharacterCount = 10, .TutorialState = 2});
  // Crystal and FreeCrystal both change, but their sum is reported once.
  EXPECT_EQ(TakeEvents(), "level crystals");
  EXPECT_EQ(*user.ActionPoint, 150) << "gifts can exceed the maximum";
  EXPECT_EQ(*user.MaxActionPoint, 100);
  EXPECT_EQ(*user.CharacterCountMax, 80);
  EXPECT_EQ(*user.StillCountMax, 90);
  // Level 2 starts at 100 experience points and level 3 at 250. Of 130 points, 30 belong to the
  // current level, and the second value is the whole span of 150, not the 120 still missing.
  EXPECT_EQ(user.GetOffsetExp(), 30);
  EXPECT_EQ(user.GetOffsetNextExp(), 150);
  EXPECT_EQ(*user.TutorialState, AppConst::TutorialState::Completed);
  user.SetActionPoint(2000, {});
  // The maximum for the level may be exceeded, but 999 is a hard cap.
  EXPECT_EQ(*user.ActionPoint, 999);

}

TEST_F(UserDataTest, UpdatesAllFieldsWhenASubscriberThrows) {
  user.Gold.Subscribe([](int gold) { if (gold > 0) throw InvalidOperation("no label"); }).AddTo(user);
  user.Set({.Nickname = "ルカ", .Level = 2, .Crystal = 20, .Gold = 700, .ActionPoint = 30});
  EXPECT_EQ(TakeEvents(), "[no label]");
  // The exception is logged, and the other fields still receive their values.
  EXPECT_EQ(std::tuple(*user.Gold, *user.Level, *user.AllCrystal, *user.ActionPoint, *user.Nickname), std::tuple(700, 2, 20, 30, "ルカ"));
  user.Level.Set(9);
  EXPECT_NE(TakeEvents(), "") << "an unknown level is logged";
}

TEST_F(UserDataTest, PaysWithFreeCrystalsFirst) {
  // With 3 free and 20 paid crystals, a price of 10 takes all 3 free ones and 7 paid ones. If the
  // sum is too small, nothing is taken. The last case has a sum of 4,000,000,000, beyond the range
  // of a 32-bit int.
  const struct { int free, paid, price; bool isPaid; int freeAfter, paidAfter; } cases[] = {
      {3, 20, 10, true, 0, 13}, {30, 0, 10, true, 20, 0}, {3, 5, 10, false, 3, 5}, {5, 5, 10, true, 0, 0},
      {2'000'000'000, 2'000'000'000, 10, true, 1'999'999'990, 2'000'000'000}};
  for (auto& one : cases) {
    user.FreeCrystal.Set(one.free);
    user.Crystal.Set(one.paid);
    EXPECT_EQ(user.PayCrystal(one.price), one.isPaid);
    EXPECT_EQ(std::pair(*user.FreeCrystal, *user.Crystal), std::pair(one.freeAfter, one.paidAfter));
  }
}

TEST_F(UserDataTest, RecoversActionPointsOneByOne) {
  // The given time is when the maximum of 100 will be reached. A point takes 300 seconds and a
  // started one still counts as missing: 750 or 601 seconds left mean 3 missing points, 600 mean
  // 2.
  user.Set({.Level = 2, .ActionPoint = 97, .ActionPointRecoveredAt = DateTime::Now().AddSeconds(750)});
  const std::pair<int, int> steps[] = {{0, 97}, {149, 97}, {1, 98}, {299, 98}, {1, 99}, {300, 100}, {900, 100}};
  for (auto [seconds, points] : steps) {
    Pass(seconds);
    EXPECT_EQ(*user.ActionPoint, points);
  }
  user.Set({.Level = 2, .ActionPoint = 147, .ActionPointRecoveredAt = DateTime::Now().AddSeconds(-5)});
  Pass(1);
  EXPECT_EQ(*user.ActionPoint, 147) << "stamina above the maximum is kept";
  user.Set({.Level = 2, .ActionPoint = 40});
  Pass(3000);
  EXPECT_EQ(*user.ActionPoint, 40) << "no recovery without a recovery time";
  const DateTime server = DateTime::Now().AddDays(-1);
  GetDataStore<ApiAccessDataStore>().Apply(server);
  // The time is relative to the server's clock. By the device's clock it would have passed long
  // ago and the points would be full. After 151 seconds 599 remain, so 2 points are missing.
  user.Set({.Level = 2, .ActionPoint = 97, .ActionPointRecoveredAt = server.AddSeconds(750)});
  Pass(0);
  EXPECT_EQ(*user.ActionPoint, 97) << "correct although this device's clock is a day ahead";
  Pass(151);
  EXPECT_EQ(*user.ActionPoint, 98);

  dataManager->DeleteAllDataStore();
  // The old store must no longer react to frames after its deletion. The last Pass then runs a
  // frame with a new store that has no account.
  Run(0);
  EXPECT_EQ(*GetDataStore<UserDataStore>().Level, 0);
  Pass(1);
}

TEST_F(UserDataTest, DetectsThatTheDayHasChanged) {
  auto& server = GetDataStore<ApiAccessDataStore>();
  user.LoginAt.Set({2026, 4, 1, 23, 59});
  server.Apply({2026, 4, 1, 23, 59, 59});
  EXPECT_FALSE(user.CheckLastLoginDateChange());
  // The device's clock stands still here. Frames of a little over a second in total carry the
  // server time past midnight.
  Run(0.1f);
  for (int i = 0; i < 10; ++i) Run(0.1f);
  EXPECT_TRUE(user.CheckLastLoginDateChange());
}

TEST_F(DataStoreTest, ReadsConstantsAndLevels) {
  // The first of two rows with the same key counts, and leading zeros are ignored. Keys are
  // case-sensitive, and "1.5" isn't cut down to an integer.
  LoadRows<GameConstants>({{.Id = 1, .TextKey = "A", .Value = "007"}, {.Id = 2, .TextKey = "A", .Value = "8"},
                           {.Id = 3, .TextKey = "B", .Value = "1.5"}});
  EXPECT_EQ(Constants::GetInt("A"), 7);
  EXPECT_EQ(Constants::GetFloat("B"), 1.5f);
  EXPECT_THROW(Constants::GetInt("B"), FormatError);
  EXPECT_THROW(Constants::GetInt("a"), InvalidOperation);

  using namespace PlayerLevelsExtensions;
  const std::pair<int, int> levels[] = {{0, 1}, {99, 1}, {100, 2}, {250, 3}, {9999, 4}};
  for (auto [exp, level] : levels) EXPECT_EQ(FindLevelFromExp(exp), level);
  EXPECT_EQ(FindLevelExpFromLevel(1), 0);
  EXPECT_EQ(FindLevelExpFromLevel(3), 250);
  // Level 4 is the highest, so there is no next threshold and the result is 0.
  EXPECT_EQ(FindNextLevelExpFromLevel(4), 0);
  // Skips level 2 and returns the next level that raises the member limit. The result is empty
  // when no such level follows.
  EXPECT_EQ(FindNextMaxPvpMemberExpFromLevel(1)->Level, 3);
  EXPECT_FALSE(FindNextMaxPvpMemberExpFromLevel(3));
}
