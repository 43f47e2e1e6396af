/*
 * Checks how gallery bonuses count, when they can be received, and that the boxes for the number
 * of bonuses open once. Shown asks the server for the current counts, which brings them up to
 * date, so tests change the stored player directly and then call Shown to see the effect.
 */
#include "server/game_server_test.h"

#include "common/constants/gallery.h"
#include "net/endpoints/still.h"

namespace {

using namespace Server::Gallery;
using State = Server::Const::AppConst::UserGalleryBonusState;

class GalleryTest : public GameServerTest {
 protected:
  GalleryTest() : player(SignUp("ルカ")) { Enter(player); }

  static std::string Shown(int id) {  // "COUNT STATE" of a bonus
    const auto galleries = Await(GalleryGetUserGalleriesPost());
    for (auto& one : galleries.Data->UserGalleryBonuses)
      if (one.GalleryBonusId == id) return std::to_string(one.Count) + " " + std::to_string(one.State);
    return "none";
  }
  static auto Receive(int64_t id) { return Await(GalleryReceiveGalleryBonusPost({id})); }
  static auto Open(int box) { return Await(GalleryReceiveGalleryCountBonusPost({box})); }
  // Bypasses the API. The reference belongs to the current server and is invalid after Restart.
  Player& StoredPlayer() { return server->Players()[0]; }

  const SignUpResponse player;
};

TEST_F(GalleryTest, CountsEachBonusUpToItsTargetBeforeTheNextStarts) {
  // The player starts with four characters, but the target is 3. State 1 means that the bonus can
  // be received, 0 that it is still counting, and 2 that it was received.
  EXPECT_EQ(Shown(101), "3 1") << "the count stops at the target";
  EXPECT_EQ(Shown(102), "none") << "starts when the first bonus is received";
  EXPECT_EQ(Receive(102).ResultCode, AppResultCode::UserGalleryBonusNotFound);
  EXPECT_EQ(Receive(201).ResultCode, AppResultCode::UserGalleryBonusNotCleared);
  EXPECT_EQ(Receive(101).Data->UserGalleryBonus->State, State::Received);
  EXPECT_EQ(Receive(101).ResultCode, AppResultCode::UserGalleryBonusNotCleared) << "only once";
  EXPECT_EQ(Shown(102), "4 0");

  // One character meets the conditions of three bonuses at once.
  auto& one = StoredPlayer().Holdings->UserCharacters[0];
  one.Rank = 3;
  one.LimitBreak = 1;
  one.Rarity = 4;
  EXPECT_EQ(Shown(201), "1 1");
  EXPECT_EQ(Shown(301), "1 1");
  EXPECT_EQ(Shown(401), "1 1");
  one.Rank = 0;
  EXPECT_EQ(Shown(201), "1 1") << "the count never falls";
  Restart();
  Enter(player);
  EXPECT_EQ(Shown(101), "3 2");
}

TEST_F(GalleryTest, OpensEachBoxOnceAndOnlyWhenEarned) {
  const int crystals = Owned(player).User->FreeCrystal;
  EXPECT_EQ(Open(102).ResultCode, AppResultCode::UserGalleryBonusNotCleared);
  EXPECT_EQ(Open(9).ResultCode, AppResultCode::UserGalleryBonusNotFound);
  const auto box = Open(101);
  ASSERT_EQ(box.ResultCode, 0);
  EXPECT_EQ(box.Data->User->FreeCrystal, crystals + 30);
  EXPECT_EQ(Open(101).ResultCode, AppResultCode::UserGalleryCountBonusAlreadyProcessed);
  EXPECT_EQ(Owned(player).User->FreeCrystal, crystals + 30);

  // Rewards other than currency go to the present box, since the response has no field for them.
  while (StoredPlayer().CharacterGallery.size() < 12) StoredPlayer().CharacterGallery.push_back({});
  const int presents = StoredPlayer().CountPresents();
  EXPECT_EQ(Open(103).Data->BonusItems[0].ItemCount, 1);
  EXPECT_EQ(StoredPlayer().CountPresents(), presents + 1);
}

}  // namespace
