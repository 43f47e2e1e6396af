/*
 * Fights ranking matches through the network endpoints and checks what they cost, what they pay
 * and how they move the ranking. A test asks for opponents, passes the ranking id of one of them
 * to a match, and then reads the player's status, history or account again. The winner isn't known
 * in advance, so expectations either depend on IsPlayerWin or a loop repeats matches until the
 * wanted case occurs. Five matches a day are free, which is why longer loops move the clock on.
 */
#include "engine/base/files.h"
#include "framework/files/crypto_file.h"
#include "housing/model/housing.h"
#include "masterdata/archive.h"
#include "masterdata/thread_tables.h"
#include "net/endpoints/item.h"
#include "net/endpoints/pvp.h"
#include "server/game_server_test.h"

namespace {

using Orsik::Network::List;

// A new player, and matches against opponents from the ranking. Prices, points and rewards are those of the master tables.
class PvpTest : public GameServerTest {
 protected:
  PvpTest() : player(SignUp("ルカ")) { Enter(player); }

  static GetPvpResponse Top() { return *Await(Pvp::PvpGetPvpPost()).Data; }
  static List<PvpRanking> Opponents() { return Await(Pvp::PvpGetOpponentPost()).Data->OpponentPvpRankings; }
  // The price is what the client expects to pay, and the server refuses a wrong one. The default
  // of 0 fits the free matches of a day.
  static auto Fight(int rankingId, int price = 0) { return Await(Pvp::PvpSavePvpPost({rankingId, price})); }
  int Money() { return Owned(player).User->FreeCrystal; }

  const SignUpResponse player;
};

TEST_F(PvpTest, FirstBoostDrawIsFree) {
  const auto first = Top();
  EXPECT_FALSE(first.PvpRanking) << "no ranking before the first match";
  EXPECT_TRUE(first.IsDrawBoostStill);
  EXPECT_EQ(first.UserCharacterIds.size(), 4);
  // An id other than that of the current still is refused. This happens before the money is noted,
  // and the first real draw below is still free.
  EXPECT_EQ(Await(Pvp::PvpDrawBoostStillPost({first.BoostStill->Id + 1})).ResultCode, AppResultCode::PvpExpiredBoostStill);

  const int money = Money();
  std::set<int> effects;
  for (int i = 0; i < 4; ++i) {
    const auto drawn = Await(Pvp::PvpDrawBoostStillPost({first.BoostStill->Id}));
    ASSERT_EQ(drawn.ResultCode, 0);
    effects.insert(drawn.Data->UserBoostStill->BoostStillEffectId);
    EXPECT_FALSE(Top().IsDrawBoostStill);
    // A new player owns two of the boosted stills, which add 1 % each. Only the effects on attack and HP raise the battle power.
    EXPECT_EQ(drawn.Data->TotalBattlePower > Top().UserPvp->BattlePower, drawn.Data->UserBoostStill->BoostStillEffectId <= 2);
  }
  // Four draws, the first one free: 3 * 30 = 90 crystals.
  EXPECT_EQ(Money(), money - 3 * 30);
  // The set is sorted, so its first and last elements are the smallest and largest effect drawn.
  EXPECT_GE(*effects.begin(), 1);
  EXPECT_LE(*effects.rbegin(), 4);
}

TEST_F(PvpTest, ImplausibleLevelsSaturate) {
  Await(Pvp::PvpDrawBoostStillPost({Top().BoostStill->Id}));
  const int power = Top().UserPvp->BattlePower;
  // Written directly into the server's records, as no request could do it. If the power overflowed
  // and wrapped round to a small or negative number, the comparison below would fail.
  for (auto& one : server->Players()[0].Holdings->UserCharacters) one.Level = INT_MAX;
  EXPECT_GT(Top().UserPvp->BattlePower, power);
  EXPECT_EQ(Fight(Opponents()[0].Id).ResultCode, 0);
}

TEST_F(PvpTest, CountsAndPaysAMatchOnce) {
  const auto opponents = Opponents();
  ASSERT_EQ(opponents.size(), 5);
  const int id = opponents[0].Id, exp = Owned(player).User->Exp;

  // The reply to the first match gets lost, so the client doesn't learn the result and asks again
  // with the same id. The second call must return the match already played: one play, one payment,
  // one history entry.
  Switch("lost_replies/1");
  Fight(id);
  const auto match = Fight(id);  // retry
  ASSERT_EQ(match.ResultCode, 0);
  const auto now = Top();
  EXPECT_EQ(now.UserPvp->PlayCount, 1);
  EXPECT_EQ(now.UserPvp->FreePlayCount, 1);
  EXPECT_EQ(now.UserPvp->TotalPvpPoint, match.Data->IsPlayerWin ? 60 : 20);
  EXPECT_EQ(Owned(player).User->Exp, exp + (match.Data->IsPlayerWin ? 40 : 15));
  EXPECT_EQ(Await(Pvp::PvpGetPvpMatchHistoryPost()).Data->PvpMatchHistories.size(), 1);

  // Five matches a day are free, five more have the prices of the table, then the limit is reached.
  const auto any = [&] { return Opponents()[0].Id; };
  // Starts at 1 because the match above was the first of the five free ones.
  for (int i = 1; i < 5; ++i) EXPECT_EQ(Fight(any()).ResultCode, 0);
  const int money = Money();
  // The sixth match isn't free any more. The refusal must not count as a play, so the count stays
  // at 5.
  EXPECT_EQ(Fight(any(), 0).ResultCode, AppResultCode::InvalidPrice);
  EXPECT_EQ(Top().UserPvp->PlayCount, 5);
  for (int price : {30, 30, 50, 50, 100}) EXPECT_EQ(Fight(any(), price).ResultCode, 0);
  const auto missions = Await(Mission::MissionGetUserMissionListsPost()).Data->UserMissionLists;
  EXPECT_EQ(std::ranges::find(missions, 410, &UserMissionList::MissionListId)->Count, 10) << "all ten matches count";
  // 30 + 30 + 50 + 50 + 100 = 260; the free matches and the refused one cost nothing.
  EXPECT_EQ(Money(), money - 260);
  EXPECT_EQ(Fight(any(), 100).ResultCode, AppResultCode::PvpMaxPlayCount);
  Switch("clock/86400");
  EXPECT_EQ(Top().UserPvp->PlayCount, 0);
}

TEST_F(PvpTest, WinnerTakesTheHigherRank) {
  Switch("give/3/602/4");
  for (int tries = 0; tries < 40; ++tries) {
    // The matches in this loop are free ones, so a new day has to begin after at most five: four
    // tries on the first day, then five on each later one.
    if (tries % 5 == 4) Switch("clock/86400");
    const auto opponents = Opponents();
    // Has to be read before the match, which changes it. It is null for a player without a
    // ranking, who then counts as holding place 201.
    const auto own = Top().PvpRanking;
    // The smallest rank number is the best place. A win against this opponent therefore has to
    // move the player up.
    const PvpRanking above = *std::ranges::min_element(opponents, {}, &PvpRanking::Rank);
    const auto match = Fight(above.Id);
    ASSERT_EQ(match.ResultCode, 0);
    const auto history = Await(Pvp::PvpGetPvpMatchHistoryPost()).Data->PvpMatchHistories;
    if (!match.Data->IsPlayerWin) {
      EXPECT_FALSE(history.back().IsChangeRank);
      continue;
    }
    EXPECT_EQ(match.Data->PvpRanking->Rank, above.Rank);
    EXPECT_EQ(history.back().AttackerRank, above.Rank);
    EXPECT_EQ(history.back().DefenderRank, own ? own->Rank : 201) << "the two have swapped places";
    EXPECT_EQ(Fight(above.Id).ResultCode, AppResultCode::PvpOpponentUpdated) << "refused, since the opponent has moved";
    // After the swap, the entry at the won place belongs to the player.
    EXPECT_EQ(Fight(match.Data->PvpRanking->Id).ResultCode, AppResultCode::PvpMatchTargetMyself);

    const auto ranking = *Await(Pvp::PvpGetPvpRankingPost()).Data;
    EXPECT_EQ(ranking.TopPvpRankings.size(), 100);
    EXPECT_EQ(ranking.UserPvpRanking->Rank, above.Rank);
    const auto profile = Await(Pvp::PvpGetPvpNpcProfilePost({above.Id}));
    ASSERT_EQ(profile.ResultCode, 0) << "the profile is found by the old ranking id";
    EXPECT_EQ(profile.Data->PvpNpcProfile->Nickname, above.Nickname);
    // One win is enough. The failure below is reached only if all forty matches were lost.
    return;
  }
  FAIL() << "lost forty matches in a row";
}

TEST_F(PvpTest, NpcOpponentsHaveFurnishedRooms) {
  // Reads the master data from the build directory, relative to the working directory, so the
  // content must have been built before this test runs.
  const Orsik::MasterDataManager::ThreadTables tables(MasterData::UnpackArchive(
      Orsik::DecryptFile(Engine::ReadFile("build/content/server/master_data"), Engine::ReadFile("build/content/server/master_data.key"))));
  std::set<std::string> rooms;
  // Goes on until three different room layouts have been seen, for at most 60 matches. Each group
  // of five falls on a new day and takes the five places of the opponent list in turn.
  for (int i = 0; i < 60 && rooms.size() < 3; ++i) {
    if (i % 5 == 0) Switch("clock/86400");
    const auto match = Fight(Opponents()[i % 5].Id);
    ASSERT_EQ(match.ResultCode, 0);
    const Orsik::MasterDataManager::ThreadTables::Reading reading(tables);
    Velnor::Vuvo2::VuvoHousing room(1, "", match.Data->OpponentUserVuvo->Extension);
    for (auto& setting : match.Data->OpponentUserInteriorSettings) {
      const auto unit = Velnor::Vuvo2::CreateInteriorUnit(setting);
      // Checked before the unit is placed, against the units already in the room; afterwards it
      // would be in its own way. Exterior units are exempt from the check.
      EXPECT_TRUE(IsExterior(unit.ArrangementCategory()) || room.CanPlace(unit)) << setting.InteriorId << " at " << setting.Position;
      room.Place(unit);
    }
    EXPECT_FALSE(room.ThemePrefabName.empty());
    rooms.insert(match.Data->OpponentUserVuvoLayouts[0].Name);
  }
  EXPECT_EQ(rooms.size(), 3);
}

TEST_F(PvpTest, PlayersMeetEachOther) {
  Fight(Opponents()[0].Id);
  // The ranking id is noted while the first player is logged in. The second player then attacks
  // exactly this entry, without relying on the opponent list.
  const int place = Top().PvpRanking->Id;
  const auto other = SignUp("ミナト");
  Enter(other);
  const auto match = Fight(place);
  ASSERT_EQ(match.ResultCode, 0);
  EXPECT_EQ(match.Data->OpponentPvpBattleObject->UserId, player.User->UserId);
  EXPECT_FALSE(match.Data->OpponentUserVuvoLayouts.empty());
  Enter(player);
  const auto matches = Await(Pvp::PvpGetPvpMatchHistoryPost()).Data->PvpMatchHistories;
  // The player's own attack from the start, and the match in which the other player was the
  // attacker.
  ASSERT_EQ(matches.size(), 2);
  EXPECT_EQ(matches.back().AttackerNickname, "ミナト");
  EXPECT_EQ(matches.back().WinUserId, match.Data->IsPlayerWin ? other.User->UserId : player.User->UserId);
}

TEST_F(PvpTest, GrantsOneRewardEachDay) {
  EXPECT_EQ(Await(Pvp::PvpReceivePvpRewardPost()).ResultCode, AppResultCode::NotReceivePvpReward);
  Fight(Opponents()[0].Id);
  EXPECT_FALSE(Top().IsReceivePvpReward);
  // 3 * 86400 seconds. The days missed in between don't add further rewards.
  Switch("clock/259200");  // three days later there is only one reward
  const auto top = Top();
  EXPECT_TRUE(top.IsReceivePvpReward);
  const auto rewards = Await(Pvp::PvpReceivePvpRewardPost());
  ASSERT_EQ(rewards.ResultCode, 0);
  EXPECT_EQ(rewards.Data->RewardItems.size(), 2) << "one reward for the rank, one for the position";
  EXPECT_EQ(Await(Pvp::PvpReceivePvpRewardPost()).ResultCode, AppResultCode::NotReceivePvpReward);

  // The reward arrives as presents, so the points are credited only when these are received. The
  // last check compares with the status read before the reward was claimed.
  std::vector<int64_t> ids;
  const auto presents = Await(Item::ItemGetDeliveryItemsPost({}));
  for (auto& present : presents.Data->UserDeliveryItems) ids.push_back(present.Id);
  ASSERT_EQ(Await(Item::ItemReceiveDeliveryItemsPost({ids})).ResultCode, 0);
  EXPECT_EQ(Top().UserPvp->PvpPoint, top.UserPvp->PvpPoint + 150);
}

}  // namespace
