/*
 * Plays the gacha offers as the client does, against a server in the same process. The fixture
 * signs up a player, fixes the clock and logs in. The tests then add currency with Switch
 * commands, draw, and compare the reply with a fresh login through Owned. Draw charges and grants
 * at once, while a result of Redraw is just pending until Keep grants it. FinishTutorial has to
 * come before a Festival draw, which is refused until then.
 */
#include "server/game_server_test.h"

#include "common/constants.h"
#include "framework/files/crypto_file.h"
#include "gacha/gacha_rates.h"
#include "masterdata/archive.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "net/endpoints/shop.h"

namespace {

using namespace Server::Gacha;

// These are the ids to draw from, not those of the gachas that hold them: FirstTen is 401, but its
// gacha is listed with the id 4.
enum { FirstDraw = 101, DailyPaid = 201, Festival = 202, DailyFree = 301, FirstTen = 401, Ticket = 501 };  // ids of the offers

class GachaTest : public GameServerTest {
 protected:
  // The sign-up still runs on the real clock, the login on the fixed one. 03:00 UTC is noon at
  // UTC+9, so 43200 seconds later a new day begins there.
  GachaTest() : player(SignUp("ルカ")) {
    Engine::utcClock = [] { return Engine::DateTime(2026, 4, 6, 3, 0, 0); };
    Enter(player);
  }
  ~GachaTest() override { Engine::utcClock = clock; }
  static void FinishTutorial() {
    // The replies are ignored on purpose. After a kept first draw the tutorial is already at 160,
    // so step 130 is refused as out of sequence, and 170 still completes it.
    for (int step : {130, 150, 160, 170}) Await(Tutorial::TutorialSaveTutorialPost({.TutorialId = step}));
  }
  static auto Draw(int detail, int times) { return Await(GachaPlayGachaPost({detail, times})); }
  static auto Redraw(int detail, int times) { return Await(GachaPlayRedrawGachaPost({detail, times})); }
  static auto Keep(int detail) { return Await(GachaCommitGachaPost({detail})); }

  // Initialized before the constructor's body replaces the clock, so this is the original, which
  // the destructor puts back for later tests.
  const std::function<Engine::DateTime()> clock = Engine::utcClock;
  const SignUpResponse player;
};

// After a lost response, the retry neither draws nor charges again.
TEST_F(GachaTest, ChargesThePriceAndGrantsTheItems) {
  EXPECT_EQ(Draw(Festival, 1).ResultCode, AppResultCode::GachaNotOpen) << "closed during the tutorial";
  FinishTutorial();
  Switch("give/1/4/5000");  // rubies aren't accepted here
  EXPECT_EQ(Draw(Festival, 10).ResultCode, AppResultCode::UserShortenParameter);
  // With the 300 free crystals of a new player this makes 3000, the price of ten draws. Free
  // crystals are spent first, so the 100 paid ones are left over.
  Switch("give/1/2/2700");
  Switch("give/1/3/100");
  const auto before = Owned(player);
  // The server handles the next request but its reply is dropped. If the retry were charged again,
  // it would fail, since 100 crystals can't pay for ten more.
  Switch("lost_replies/1");
  EXPECT_NE(Draw(Festival, 10).ResultCode, 0);
  const auto drawn = Draw(Festival, 10);
  ASSERT_EQ(drawn.Data->GachaItems.size(), 10);
  EXPECT_GE(drawn.Data->GachaItems.back().Rarity, 4) << "the last item has the guaranteed rarity";
  EXPECT_EQ(drawn.Data->User->FreeCrystal, 0);
  EXPECT_EQ(drawn.Data->User->Crystal, 100);
  EXPECT_EQ(drawn.Data->User->Ruby, before.User->Ruby);
  const auto after = Owned(player);
  ASSERT_EQ(after.UserCharacters.size(), before.UserCharacters.size() + 10);
  // New characters are appended in the order of the draw, so item i is found i places after the
  // old ones.
  for (int i = 0; i < 10; ++i) {
    const auto& own = after.UserCharacters[before.UserCharacters.size() + i];
    EXPECT_EQ(own.CharacterId, drawn.Data->GachaItems[i].ReferenceId);
    EXPECT_EQ(own.Rarity, drawn.Data->GachaItems[i].Rarity);
  }
  EXPECT_EQ(Await(PurchaseHistory::PurchaseHistoryGetPurchaseHistoriesPost()).Data->UserGachaHistories.size(), 10);
  for (auto [detail, times] : {std::pair(Festival, 3), {Festival, 0}, {DailyPaid, 10}, {Ticket, 10}})
    EXPECT_EQ(Draw(detail, times).ResultCode, AppResultCode::GachaInvalidPlayCount);
  // One is a valid count here, so the request gets as far as the payment, and the player has no
  // ticket.
  EXPECT_EQ(Draw(Ticket, 1).ResultCode, AppResultCode::UserItemCountShorten);
  EXPECT_EQ(Draw(9999, 1).ResultCode, AppResultCode::GachaNotOpen);
  EXPECT_EQ(Draw(FirstTen, 10).ResultCode, AppResultCode::InvalidGachaType) << "a redraw gacha has its own call";
}

TEST_F(GachaTest, SellsOnceADay) {
  FinishTutorial();
  Switch("give/1/3/60");
  // The second paid draw reports the limit although 10 crystals couldn't pay for it either, so the
  // limit is checked before the price.
  for (int detail : {DailyPaid, DailyFree}) {
    EXPECT_EQ(Draw(detail, 1).ResultCode, 0);
    EXPECT_EQ(Draw(detail, 1).ResultCode, AppResultCode::NotPlayPurchaseLimit);
  }
  EXPECT_EQ(Owned(player).User->Crystal, 10);
  EXPECT_EQ(Owned(player).User->FreeCrystal, 300) << "only paid crystals are accepted";
  Switch("clock/43200");  // from noon to midnight
  // The limit has ended with the day, and now the price is the obstacle: 60 - 50 leaves 10 paid
  // crystals.
  EXPECT_EQ(Draw(DailyPaid, 1).ResultCode, AppResultCode::UserShortenParameter);
  EXPECT_EQ(Draw(DailyFree, 1).ResultCode, 0);
}

// The player can draw again without a limit. Only the result that he keeps is granted.
TEST_F(GachaTest, GrantsOnlyTheKeptRedraw) {
  Await(Tutorial::TutorialSaveTutorialPost({.TutorialId = 130}));
  const auto before = Owned(player);
  EXPECT_EQ(Keep(FirstDraw).ResultCode, AppResultCode::UserGachaDrawItemNotFound);
  // These five results are discarded, and the sixth is the one to keep.
  for (int i = 0; i < 5; ++i) Redraw(FirstDraw, 1);
  const int chosen = Redraw(FirstDraw, 1).Data->GachaItems[0].ReferenceId;
  EXPECT_EQ(Owned(player).UserCharacters.size(), before.UserCharacters.size());
  // The pending result is stored with the player and outlasts the server, but the session doesn't,
  // hence the new login.
  Restart();
  Enter(player);
  Switch("lost_replies/1");
  Keep(FirstDraw);
  EXPECT_EQ(Keep(FirstDraw).Data->GachaItems[0].ReferenceId, chosen);
  const auto after = Owned(player);
  // Keeping the first draw moves the tutorial on from 130 by itself.
  EXPECT_EQ(after.User->TutorialId, 160);
  ASSERT_EQ(after.UserCharacters.size(), before.UserCharacters.size() + 1);
  EXPECT_EQ(after.UserCharacters.back().CharacterId, chosen);
  EXPECT_EQ(Redraw(FirstDraw, 1).ResultCode, AppResultCode::GachaNotOpen);

  FinishTutorial();
  const auto draw = [] {
    std::vector<int> ids;
    const auto drawn = Redraw(FirstTen, 10);
    for (auto& item : drawn.Data->GachaItems) ids.push_back(item.ReferenceId);
    return ids;
  };
  const auto seen = draw();
  Enter(player);
  EXPECT_EQ(draw(), seen) << "offered again after the next login";
  EXPECT_NE(draw(), seen);
  EXPECT_EQ(Keep(FirstTen).Data->UserCharacters.size(), 10);
  EXPECT_EQ(Redraw(FirstTen, 10).ResultCode, AppResultCode::NotPlayPurchaseLimit);
  const auto offers = Await(GachaGetGachasPost());
  for (auto& gacha : offers.Data->Gachas) EXPECT_NE(gacha.Id, 4) << "not listed after the only draw";
}

// Checks the rate of each single character.
TEST_F(GachaTest, DrawsAtTheRatesThatItShows) {
  const std::string archive = Engine::ReadFile("build/content/server/master_data"),
                    key = Engine::ReadFile("build/content/server/master_data.key");
  for (auto& [name, bytes] : MasterData::UnpackArchive(Orsik::DecryptFile(archive, key))) Orsik::MasterDataManager::Store(name, bytes);
  FinishTutorial();
  // A fixed seed makes the draws repeatable, so the check of the rates can't fail at random.
  Switch("seed/11");
  constexpr int draws = 300;
  std::map<std::string, int> counts;
  for (int i = 0; i < draws; ++i) {
    const auto drawn = Redraw(FirstTen, 10);
    for (auto& item : drawn.Data->GachaItems) {
      const auto row = Orsik::MasterDataManager::Get<MasterData::Characters>().ListByKey(item.ReferenceId);
      ++counts[row->Title + " " + row->Name];
    }
  }
  const auto shown = Velnor::CreateProvisionRateParameters({.Gacha = {.Category = AppConst::Category::Character}},
                                                           *Await(GachaGetGachaRatesPost({4})).Data);
  float sum = 0;
  for (auto& one : shown.Normal.IndividualRates) {
    // If the suffix is missing, find returns npos, and substr keeps the whole name.
    const std::string name = one.Name.substr(0, one.Name.find(" (SP)"));
    // Allows four standard deviations for 3000 items. A rate of 0.01 may be off by 4 * sqrt(0.01 *
    // 0.99 / 3000), about 0.0073, so 9 to 51 hits pass where 30 are expected.
    EXPECT_NEAR(counts[name] / (10.0 * draws), one.Rate, 4 * std::sqrt(one.Rate * (1 - one.Rate) / (10 * draws))) << name;
    sum += one.Rate;
  }
  EXPECT_NEAR(sum, 1, 1e-5);
  // The lookups above have added a zero for each shown name that wasn't drawn, so a difference
  // here means that a character was drawn which the rates don't show.
  EXPECT_EQ(counts.size(), shown.Normal.IndividualRates.size());
  Orsik::MasterDataManager::Release();
}

}  // namespace
