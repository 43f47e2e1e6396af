/*
 * Tests the server's general behavior through the client's API: sessions and logins, malformed
 * input, saving and restoring players, retries, rollback, and the failures that can be switched
 * on. The usual path is OpenSession, sign-up, a new session, login, and then calls for the player.
 * Restart stands for a server that is stopped and started again on the same data folder, so what
 * is found afterwards was read from files. Several tests call TakeEvents first to drop older log
 * entries, and then search what their own requests have logged.
 */
#include "server/game_server_test.h"

#include "app/local_server.h"
#include "common/constants/reasons.h"
#include "common/constants/tutorial.h"
#include "framework/files/crypto_file.h"
#include "masterdata/archive.h"
#include "framework/network/signing.h"
#include "masterdata/tables/characters.h"
#include "net/endpoints/pvp.h"
#include "net/endpoints/quest.h"
#include "net/endpoints/shop.h"
#include "net/result_codes.h"

namespace {

TEST_F(GameServerTest, LeadsFromAnEmptyDeviceToTheHomeScreen) {
  // The second pass runs on the same data folder, so it signs up another player beside the first
  // one.
  for (const bool isEncrypted : {true, false}) {
    Api::Profile().RequestEncryption = isEncrypted;
    const auto info = Await(App::AppGetServerInfoPost({.PlatformId = 2, .Version = "1.0"}));
    ASSERT_EQ(info.ResultCode, 0);
    EXPECT_EQ(info.Data->Hostname, Api::Profile().BaseUri);
    EXPECT_EQ(Get(info.Data->AssetBundleHostname + "/Media/MediaAsset.csv"), "FullName,Size,Tag\n");

    const auto file = Engine::dataFolder / "master";
    // The archive is encrypted, and its key comes with the server info, so that call has to
    // precede this one.
    Await(App::AppGetMasterDataPost(file));
    EXPECT_TRUE(MasterData::UnpackArchive(Orsik::DecryptFile(Engine::ReadFile(file), info.Data->MasterCryptoKey))
                    .contains("characters"));

    OpenSession();
    const auto made = Await(Account::AccountSignUpPost({.Nickname = "ルカ", .PlatformId = 2}));
    ASSERT_EQ(made.ResultCode, 0);
    // Sign-up and login use separate sessions, as if the game had been started again in between.
    OpenSession();
    const LoginRequest login{.Uuid = made.Data->Uuid, .UserId = made.Data->User->UserId, .PlatformId = 2};
    const auto player = Await(Account::AccountLoginPost(login));
    ASSERT_EQ(player.ResultCode, 0);
    EXPECT_EQ(player.Data->User->Nickname, "ルカ");
    EXPECT_EQ(player.Data->User->TutorialState, Const::AppConst::TutorialState::Running);
    ASSERT_FALSE(player.Data->UserDecks.empty());
    EXPECT_EQ(player.Data->UserDecks[0].UserCharacterId1, player.Data->UserCharacters[0].Id);
    // Items need distinct ids, since later requests name an item by this id and not by its kind.
    EXPECT_NE(player.Data->UserItems[0].Id, player.Data->UserItems[1].Id);
    EXPECT_TRUE(Await(Vuvo::VuvoGetUserAgitsPost()).Data->UserVuvo);
    EXPECT_FALSE(Await(Server::Shop::ShopGetProductsPost()).Data->Products.IsNull());
    for (const auto [step, state] : {std::pair(131, 1), {160, 1}, {170, 2}})  // skipping the battle leaves the first deck to be edited
      EXPECT_EQ(Await(Tutorial::TutorialSaveTutorialPost({.TutorialId = step})).Data->User->TutorialState, state) << step;
    EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, 0);
    EXPECT_EQ(Await(Home::HomeGetLoginBonusPost()).Data->User->LoginDays, 1);
    EXPECT_EQ(Await(Home::HomeGetLoginBonusPost()).ResultCode, AppResultCode::LoginBonusAlreadyReceived);

    Restart();  // players are kept, sessions aren't
    EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::SessionError);
    OpenSession();
    EXPECT_EQ(Await(Account::AccountLoginPost(login)).Data->User->LoginDays, 1);
  }
}

TEST_F(GameServerTest, RejectsUnknownSessionsAndInvalidPaths) {
  EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::SessionError);
  OpenSession();
  // A session alone isn't enough: until a login has succeeded, it belongs to no player.
  EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::WrongUuid);
  EXPECT_EQ(Await(Account::AccountLoginPost({.Uuid = "someone"})).ResultCode, AppResultCode::WrongUuid);
  EXPECT_EQ(Await(Account::AccountSignUpPost({.Nickname = "禁止ワード"})).ResultCode, AppResultCode::IncludeNgWord);

  const std::string key = Await(App::AppGetServerInfoPost()).Data->MasterCryptoKey;
  // Tries to leave the folder of files with plain dots, with percent-encoded dots, and from within
  // a subfolder. The status of the reply doesn't matter, as long as the key isn't in it.
  for (const std::string path : {"../master_data.key", "%2e%2e/master_data.key", "Webview/../../master_data.key"})
    EXPECT_EQ(Get("http://here/files/" + path).find(key), std::string::npos);
  // The client now signs with another secret than the server expects. The session is still known,
  // so the error comes from the signature.
  Api::Profile().HashSecret = "guessed";
  EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::InvalidRequestHash);
}

TEST_F(GameServerTest, KeepsTwoDevicesApart) {
  struct Device {
    SignUpResponse player;
    Orsik::Network::String session, key;
  } devices[] = {{SignUp("ルカ"), {}, {}}, {SignUp("ハヤト"), {}, {}}};
  for (auto& [player, session, key] : devices) {
    OpenSession();
    // User ids are given in order, so for the first device this is the id of the second player: an
    // existing account, but not one that belongs to this uuid.
    EXPECT_EQ(Login(player, player.User->UserId + 1), AppResultCode::WrongUserid);
    EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::WrongUuid) << "no access after a refused login";
    EXPECT_EQ(Login(player, player.User->UserId), 0);
    // The client has a single current session in static fields, so both values are saved here to
    // switch between the devices below.
    session = Api::SessionId;
    key = Api::TemporaryCommonKey;
  }
  for (auto& [player, session, key] : devices) {
    Api::SessionId = session;
    Api::TemporaryCommonKey = key;
    // Each session has to lead to its own player, although the other device has logged in since or
    // made the last call.
    EXPECT_EQ(Await(Home::HomeGetLoginBonusPost()).Data->User->Nickname, player.User->Nickname);
  }
}

TEST_F(GameServerTest, SurvivesMalformedRequests) {
  OpenSession();
  const auto send = [](const std::string& body) {
    const std::string path = "/account/sign_up", id = Api::SessionId;
    // The signature is correct, so the body gets past that check and reaches the JSON parser.
    const std::string signature = Orsik::Network::Sign(path, body, id, Api::Profile().HashSecret);
    const auto reply = Await(Engine::Exchange({.method = "POST",
                                               .url = "http://here" + path,
                                               .headers = {{"X-APPS-SESSIONID", id}, {"X-APPS-REQUESTHASH", signature}},
                                               .body = body}));
    return Orsik::Network::FromJson<Orsik::Network::ResponseFormat>(reply.body)->ResultCode;
  };
  TakeEvents();
  // The bodies are empty, null, cut off, nested two million levels deep, nested half a million
  // levels deep under an unknown name, and text in place of an object. Deep nesting would exhaust
  // the stack of a parser that recurses without a limit.
  for (const std::string& body : {std::string(), std::string("null"), std::string(R"({"nickname":"secret)"), std::string(2 << 20, '['),
                                  std::string(R"({"new":)") + std::string(1 << 19, '['), std::string(R"({"crypt":"secret"})")})
    EXPECT_EQ(send(body), AppResultCode::InvalidJson) << body.substr(0, 20);
  // The log must not quote request bodies, since they can contain passwords.
  EXPECT_EQ(TakeEvents().find("secret"), std::string::npos);

}

TEST_F(GameServerTest, RestoresPlayersFromADamagedFile) {
  const auto saved = Engine::dataFolder / "players.json";
  const auto player = SignUp("ルカ");
  Enter(player);
  Await(Home::HomeGetLoginBonusPost());
  // The text ends within a string, as after an interrupted write.
  Engine::WriteFile(saved, R"({"players":[{"uuid":"secret)");
  TakeEvents();
  Restart();
  EXPECT_EQ(TakeEvents().find("secret"), std::string::npos);
  // The unreadable file is kept under another name, so that the player's data isn't lost when the
  // server saves again.
  EXPECT_TRUE(std::filesystem::exists(saved.string() + ".damaged"));
  EXPECT_EQ(Owned(player).User->LoginDays, 0) << "restored from the backup, without the last call";

  // Save file from before housing existed.
  Await(Home::HomeGetLoginBonusPost());
  const std::string text = Engine::ReadFile(saved);
  const auto house = text.find(R"("house":)"), end = text.find(R"("last_id":)");
  // The cut below takes out everything from the house up to the last id, so it relies on this
  // order of the fields in the file.
  ASSERT_LT(house, end);
  Engine::WriteFile(saved, text.substr(0, house) + text.substr(end));
  Restart();
  EXPECT_EQ(Enter(player), 0);
  // A player without a saved house gets a new one at level 1.
  EXPECT_EQ(Await(Vuvo::VuvoGetUserAgitsPost()).Data->UserVuvo->Level, 1);
}

// Rows are removed from the master tables, and come back later.
TEST_F(GameServerTest, KeepsRecordsWhoseMasterRowsAreMissing) {
  const auto saved = Engine::dataFolder / "players.json";
  const auto player = SignUp("ルカ");
  Enter(player);
  const auto owned = Owned(player);
  const auto& first = owned.UserCharacters[0];
  const auto missions = Await(Mission::MissionGetUserMissionListsPost()).Data->UserMissionLists;
  // Instead of editing the tables, the test changes ids in the save file to one that no table has,
  // which looks the same to the server. The parts after the id, such as the rarity, make sure that
  // the right kind of record is found. Just the first match in the file is replaced.
  const std::pair<std::string, std::string> names[] = {
      {"\"mission_list_id\":" + std::to_string(missions[0].MissionListId) + ",", "\"mission_list_id\":987654321,"},
      {"\"character_id\":" + std::to_string(first.CharacterId) + ",\"rarity\"", "\"character_id\":987654321,\"rarity\""},
      {"\"quest_episode_id\":1101,", "\"quest_episode_id\":987654321,"},
      {"\"interior_id\":1101,\"layout_number\":1,", "\"interior_id\":987654321,\"layout_number\":1,"}};
  const auto rename = [&](bool isBack) {
    std::string text = Engine::ReadFile(saved);
    for (auto [from, to] : names) {
      // The loop copies the pair, so the swap leaves names as it was.
      if (isBack) swap(from, to);
      const auto at = text.find(from);
      // Also checks the way back: the server must have written the unknown ids unchanged when it
      // saved, or they wouldn't be found.
      ASSERT_NE(at, text.npos) << from;
      text.replace(at, from.size(), to);
    }
    Engine::WriteFile(saved, text);
    Restart();
  };
  rename(false);
  const auto left = Owned(player);
  ASSERT_EQ(left.UserCharacters.size(), owned.UserCharacters.size() - 1);
  // The deck refers to the character that is left out, so its place is shown as empty.
  EXPECT_EQ(left.UserDecks[0].UserCharacterId1, 0);
  EXPECT_EQ(Await(Mission::MissionGetUserMissionListsPost()).Data->UserMissionLists.size(), missions.size());
  EXPECT_EQ(Await(Vuvo::VuvoGetUserAgitsPost()).ResultCode, 0);
  // The records were hidden from the client but stayed in the file, so they return together with
  // their rows.
  rename(true);
  EXPECT_EQ(Owned(player).UserCharacters.size(), owned.UserCharacters.size());
}

TEST_F(GameServerTest, RetryAfterALostResponseIsExecutedOnce) {
  OpenSession();
  const auto twice = [](auto&& call) {
    Switch("lost_replies/1");
    // A response code of 0 means that no HTTP reply arrived. The server has executed the call
    // nevertheless.
    EXPECT_EQ(call().Error->ResponseCode, 0);
    return call();
  };
  const auto player = *twice([] { return Await(Account::AccountSignUpPost({.Nickname = "ルカ"})); }).Data;
  EXPECT_EQ(player.User->UserId, 1);
  EXPECT_EQ(SignUp("ハヤト").User->UserId, 2) << "the retry created no second account";
  Enter(player);
  EXPECT_EQ(twice([] { return Await(Home::HomeGetLoginBonusPost()); }).Data->User->LoginDays, 1);
  EXPECT_EQ(Await(Home::HomeGetLoginBonusPost()).ResultCode, AppResultCode::LoginBonusAlreadyReceived) << "a new request, not a retry";

  // The same device can repeat a transfer whose response was lost. Afterwards the code is used up.
  const auto code = Await(Inherit::InheritGetInheritCodePost({.BrimwoldUuid = "old", .BrimwoldPassword = "secret99"}));
  // Opens a new session for each attempt, so a repeated transfer can't be recognized by its
  // session, but has to be by the device.
  const auto inherit = [&](const char* device, bool isLost = false) {
    OpenSession();
    if (isLost) Switch("lost_replies/1");
    return Await(Inherit::InheritInheritPost(
        {.BrimwoldUuid = device, .BrimwoldInheritCode = code.Data->BrimwoldInheritCode, .BrimwoldPassword = "secret99"}));
  };
  inherit("new", true);
  const auto moved = inherit("new");
  ASSERT_EQ(moved.ResultCode, 0);
  EXPECT_EQ(inherit("another").ResultCode, 11004);
  // The transfer ends the access with the old uuid. The reply holds the one that works from now
  // on.
  EXPECT_EQ(Enter(player), AppResultCode::WrongUuid);
  EXPECT_EQ(Enter(*moved.Data), 0);
  EXPECT_EQ(inherit("new").ResultCode, 11004) << "the code is used up";
}

TEST_F(GameServerTest, ReturnsChangesAndRollsBackFailedCalls) {
  const auto player = SignUp("ルカ");
  // Replaces the handler with one that changes the player in three steps before its last check. A
  // failure at any point has to undo the steps before it.
  server->On(Quest::QuestSaveScenarioQuestPost, [](Player& player, const SaveScenarioQuestRequest& request) {
    player.Grant(AppConst::Category::Character, 102, 1);
    player.Pay(AppConst::Category::Item, 101001, 10);
    player.PayCrystals(310, AppConst::HardCurrencyConsumedReasonIds::Shop);
    Require(request.QuestEpisodeId == 1, AppResultCode::QuestLockedEpisode);
    return SaveScenarioQuestResponse();
  });
  const auto call = [](int episode) { return Await(Quest::QuestSaveScenarioQuestPost({.QuestEpisodeId = episode})); };
  const auto before = Owned(player);
  // The character and the items have already been processed when the payment of 310 crystals
  // fails.
  EXPECT_EQ(call(1).ResultCode, AppResultCode::UserShortenParameter) << "the player has only 300 crystals";
  Switch("give/4/5");
  Switch("give/3/10");
  // The payment succeeds now, so this call fails at the last check, after all three changes.
  EXPECT_EQ(call(2).ResultCode, AppResultCode::QuestLockedEpisode);
  // A directory with this name gets in the way when the server saves its players.
  std::filesystem::create_directory(Engine::dataFolder / "players.json~");
  EXPECT_NE(call(1).ResultCode, 0) << "fails if the players can't be saved";
  std::filesystem::remove(Engine::dataFolder / "players.json~");
  // None of the three failed calls has left a character behind.
  EXPECT_EQ(Owned(player).UserCharacters.size(), before.UserCharacters.size());

  const auto reply = call(1);
  ASSERT_EQ(reply.ResultCode, 0);
  // The reply lists just the records that the call has changed, not all that the player owns.
  ASSERT_EQ(reply.Data->UserCharacters.size(), 1);
  EXPECT_EQ(reply.Data->UserCharacters[0].CharacterId, 102);
  ASSERT_EQ(reply.Data->UserItems.size(), 1);
  EXPECT_EQ(reply.Data->UserItems[0].ItemCount, 0);
  const auto& user = *reply.Data->User;
  // The 310 are made up of 5 rubies, 300 free crystals and 5 of the 10 paid ones, in this order of
  // preference, so 5 paid crystals remain.
  EXPECT_EQ(std::tuple(user.Ruby, user.FreeCrystal, user.Crystal), std::tuple(0, 0, 5));
}

TEST_F(GameServerTest, RejectsInvalidPlayerInput) {
  // Refused are spaces of both widths, line breaks, invisible characters, marks that reverse the
  // direction of text, and bytes that aren't UTF-8. The length counts characters and not bytes:
  // ten katakana take 30 bytes and pass, eleven are too long.
  const std::pair<const char*, int> names[] = {{"禁止ワード", AppResultCode::IncludeNgWord}, {"", AppResultCode::InvalidNameString},
                                               {"ル カ", AppResultCode::InvalidNameString}, {"ル　カ", AppResultCode::InvalidNameString},
                                               {"ル\nカ", AppResultCode::InvalidNameString},
                                               {"\u200B\uFEFF", AppResultCode::InvalidNameString},
                                               {"カ\u202E", AppResultCode::InvalidNameString}, {"\xFFカ", AppResultCode::InvalidNameString},
                                               {"ハヤトハヤトハヤトハ", 0},
                                               {"ハヤトハヤトハヤトハヤ", AppResultCode::TooLongText}};
  OpenSession();
  for (auto& [name, code] : names) EXPECT_EQ(Await(Account::AccountSignUpPost({.Nickname = name})).ResultCode, code) << name;

  Enter(SignUp("ルカ"));
  // The order matters, as each step is judged by those before it. Going back from 122 to 121 is
  // allowed, but not from 130 to 121. The last step can be repeated, while an earlier one is
  // refused once the tutorial is complete.
  const std::pair<int, int> steps[] = {{-7, AppResultCode::UserTutorialInvalidState}, {122, 0}, {122, 0}, {121, 0}, {130, 0},
                                       {121, AppResultCode::UserTutorialInvalidSequence}, {160, 0},
                                       {130, AppResultCode::UserTutorialInvalidSequence}, {170, 0},
                                       {170, 0}, {160, AppResultCode::TutorialAlreadyCompleted}};
  for (auto [step, code] : steps)
    EXPECT_EQ(Await(Tutorial::TutorialSaveTutorialPost({.TutorialId = step})).ResultCode, code) << step;
}

TEST_F(GameServerTest, SimulatesFailuresOnCommand) {
  const auto ask = [] { return Await(App::AppGetServerInfoPost()); };
  Switch("maintenance");
  EXPECT_EQ(ask().ResultCode, AppResultCode::MaintenanceAll);
  // Maintenance lasts until the reset, unlike the commands below, which affect a single request.
  Switch("reset");
  Switch("update");
  EXPECT_EQ(ask().Data->ForcedUpdate, 1);
  Switch("down/1");
  EXPECT_EQ(ask().Error->ResponseCode, 503);
  Switch("lost_replies/1");
  EXPECT_EQ(ask().Error->ResponseCode, 0);
  EXPECT_EQ(ask().ResultCode, 0);
  Switch("fail_with/3511");
  EXPECT_EQ(ask().ResultCode, AppResultCode::PvpOpponentUpdated);
  EXPECT_EQ(ask().ResultCode, 0);
  OpenSession();
  TakeEvents();
  // The client can call this path, but the server has no handler for it. The missing path has to
  // show up in the log, not just as a 404.
  const Endpoint<ApiModel, RecoverActionPointResponse> unknown{"/moon/phase"};
  EXPECT_EQ(Await(unknown()).Error->ResponseCode, 404);
  EXPECT_NE(TakeEvents().find("no handler for /moon/phase"), std::string::npos);
}

TEST_F(GameServerTest, ActionPointsComeBackWithTheClock) {
  const auto clock = Engine::utcClock;
  const auto player = SignUp("ルカ");
  Enter(player);
  Switch("stamina/3");
  Switch("reset");
  EXPECT_EQ(Owned(player).User->ActionPoint, 3);
  // A point comes back every 180 seconds: after 179 there is none yet, and the next 2 seconds make
  // it 181.
  Switch("clock/179");
  EXPECT_EQ(Owned(player).User->ActionPoint, 3);
  Switch("clock/2");
  EXPECT_EQ(Owned(player).User->ActionPoint, 4);
  Switch("clock/-86400");
  EXPECT_EQ(Owned(player).User->ActionPoint, 4) << "no stamina is lost when the clock is set back";
  // The clock is back where it was before, but the recovery counts from the earlier time. A day
  // would give 86400 / 180 = 480 points, and the maximum limits them.
  Switch("clock/86400");
  EXPECT_EQ(Owned(player).User->ActionPoint, Owned(player).User->MaxActionPoint);
  // With full points there is no time at which the next one is due.
  EXPECT_FALSE(Owned(player).User->ActionPointRecoveredAt);
  Engine::utcClock = clock;
}

TEST_F(GameServerTest, ServesTwoWindowsOfTheGame) {
  // Both objects exist at the same time and share a folder. The equal address shows that one
  // server answers both windows, so that two don't write the same players.
  const LocalServer first("", Engine::dataFolder / "server"), second("", Engine::dataFolder / "server");
  EXPECT_EQ(first.Address(), second.Address());
}

}  // namespace
