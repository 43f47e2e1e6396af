/*
 * Plays the mission system from the client's side: a test sends requests to the game server and
 * reads back the count and state of single missions. The state goes from 0 (open) to 1 (fulfilled)
 * to 2 (reward received), and a reward is paid once. Reading and winning quests raises the counts,
 * and the clock switch brings new days and weeks. One test writes states straight into the
 * server's records instead of playing for them.
 */
#include "server/game_server_test.h"

#include "net/endpoints/account.h"
#include "net/endpoints/character.h"
#include "net/endpoints/item.h"
#include "net/endpoints/quest.h"

namespace {

class MissionsTest : public GameServerTest {
 protected:
  MissionsTest() : player(SignUp("ルカ")) { Enter(player); }

  static GetUserMissionListsResponse List() { return *Await(Server::Mission::MissionGetUserMissionListsPost()).Data; }
  static std::string Shown(const GetUserMissionListsResponse& list, int id) {  // "COUNT STATE" of a mission
    for (auto& one : list.UserMissionLists)
      if (one.MissionListId == id) return std::to_string(one.Count) + " " + std::to_string(one.State);
    return "none";
  }
  // Sends a new request on every call. To compare several missions at the same moment, take List()
  // once and use the other overload.
  static std::string Shown(int id) { return Shown(List(), id); }
  static auto Receive(int64_t id) { return Await(Server::Mission::MissionReceiveMissionRewardPost({id})); }
  static auto ReceiveAll(int category) { return Await(Server::Mission::MissionReceiveCategoryAllClearRewardPost({category})); }
  static int Badge() { return Await(Home::HomeGetHomeInfoPost()).Data->MissionCount; }
  // Episode 1101 must have been read before, since 1102 is locked until then. The id from the
  // start reply ties the result to this battle. One survivor with 100 HP is enough for a win.
  static void WinStory() {
    const auto play = Await(Quest::QuestStartQuestPost({.QuestEpisodeId = 1102, .UserDeckId = 1}));
    const QuestBattleResult won{.StageClearState = 1, .StageClearTime = 10, .CharacterRestHps = std::vector{100, 0, 0, 0}};
    Await(Quest::QuestSaveQuestPost({.UserQuestTransactionId = play.Data->UserQuestTransactionId, .QuestBattleResult = won}));
  }

  const SignUpResponse player;
};

TEST_F(MissionsTest, CountThePlayersActionsAndPayOnce) {
  EXPECT_EQ(Badge(), 1) << "the login mission is fulfilled";
  EXPECT_EQ(Shown(201), "1 1");
  EXPECT_EQ(Shown(101), "0 0");
  Await(Quest::QuestSaveScenarioQuestPost({.QuestEpisodeId = 1101}));
  EXPECT_EQ(Shown(101), "1 1") << "one episode is cleared";
  EXPECT_EQ(Shown(414), "0 0");
  WinStory();
  EXPECT_EQ(Shown(202), "1 0");
  EXPECT_NE(Shown(414), "0 0") << "defeated enemies count";
  WinStory();
  WinStory();
  WinStory();
  // Four wins against a target of three: the fourth leaves the count at 3.
  EXPECT_EQ(Shown(202), "3 1") << "the count stops at the target";

  EXPECT_EQ(Receive(104).ResultCode, 0);
  // Taken after the payment, so that the comparison below shows that none of the three refused
  // requests paid anything.
  const auto owned = Owned(player);
  const auto refused = Receive(104);
  EXPECT_EQ(refused.ResultCode, AppResultCode::MissionNotCleared);
  EXPECT_EQ(Receive(203).ResultCode, AppResultCode::MissionNotCleared);
  EXPECT_EQ(Receive(9).ResultCode, AppResultCode::UserMissionListNotFound);
  EXPECT_EQ(Owned(player).User->FreeCrystal, owned.User->FreeCrystal);
  EXPECT_EQ(Shown(104), "3 2");
  Restart();
  Enter(player);
  EXPECT_EQ(Shown(104), "3 2");
}

TEST_F(MissionsTest, ResetEachDayAndWeek) {
  Await(Quest::QuestSaveScenarioQuestPost({.QuestEpisodeId = 1101}));
  WinStory();
  // Brings mission 201 to state 2. Otherwise the "1 1" of the next day could be a leftover of the
  // first day.
  Receive(201);
  constexpr int day = 24 * 60 * 60;
  // Clock switches add up: the test goes to day 1, then day 8, then back to day 1.
  Switch("clock/" + std::to_string(day));
  const auto next = List();
  EXPECT_EQ(Shown(next, 201), "1 1") << "the login on the next day";
  EXPECT_EQ(Shown(next, 202), "0 0");
  EXPECT_EQ(Shown(next, 104), "1 0") << "not a daily mission: keeps its count";
  Switch("clock/" + std::to_string(7 * day));
  EXPECT_EQ(Shown(301), "1 0") << "the first login of this week";
  Receive(201);
  Switch("clock/" + std::to_string(-7 * day));
  EXPECT_EQ(Shown(201), "1 1") << "missions restart although the clock was ahead";
}

TEST_F(MissionsTest, GrantABonusForACompletedCategory) {
  List();
  EXPECT_EQ(ReceiveAll(2).ResultCode, AppResultCode::MissionNotAllCleared);
  EXPECT_EQ(ReceiveAll(7).ResultCode, AppResultCode::UserMissionCategoryAllClearNotFound);
  // Marks the missions of category 1 as fulfilled on the server itself, which makes both the bonus
  // and the single rewards claimable without any quest.
  for (auto& one : server->Players()[0].Missions)
    if (one.Shown->Category == 1) one.Shown->State = CountedMission::Clear;
  const int crystals = Owned(player).User->FreeCrystal;
  // Counts item records, not pieces, so the bonus must bring an item of which the player had no
  // record.
  const auto tickets = [&] { return Owned(player).UserItems.size(); };
  const auto before = tickets();
  const auto all = ReceiveAll(1);
  ASSERT_EQ(all.ResultCode, 0);
  EXPECT_GT(tickets(), before);
  EXPECT_EQ(ReceiveAll(1).ResultCode, AppResultCode::MissionNotAllCleared) << "only once";
  EXPECT_NE(Shown(101), "none") << "the mission's own reward is still available";
  for (const int id : {101, 102, 103, 104, 105, 106, 107, 108}) EXPECT_EQ(Receive(id).ResultCode, 0) << id;
  EXPECT_GT(Owned(player).User->FreeCrystal, crystals);
  EXPECT_EQ(Shown(101), "none") << "no beginners' missions after the last reward";
}

TEST_F(MissionsTest, SendRewardsAboveTheLimitToThePresentBox) {
  // With the stock filled up first, the reward of 201 no longer fits and comes back whole, as a
  // delivery of 1000.
  Switch("give/1/999999999");
  const auto full = Receive(201);
  ASSERT_EQ(full.ResultCode, 0);
  ASSERT_EQ(full.Data->MaxUserDeliveryItems.size(), 1);
  EXPECT_EQ(full.Data->MaxUserDeliveryItems[0].ItemCount, 1000);
}

}  // namespace
