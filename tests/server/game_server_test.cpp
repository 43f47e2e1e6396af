#include "game_server.h"

#include "await.h"
#include "common/constants.h"
#include "engine/base/settings.h"
#include "engine/core/story.h"
#include "framework/files/crypto_file.h"
#include "framework/network/signing.h"
#include "masterdata/tables/characters.h"
#include "net/endpoints/shop.h"
#include "net/result_codes.h"
#include "own_data_folder.h"

using namespace Server;
using namespace Server::Models;
using Orsik::Network::Api;

// The client's own calls, answered inside the process.
class GameServerTest : public StoryTest {
 protected:
  GameServerTest() {
    Engine::Settings::Load("settings.local");
    Api::Profile() = {.BaseUri = "http://here",
                      .HashSecret = Engine::Settings::Get("server_hash_secret"),
                      .CryptoCommonKey = Engine::Settings::Get("server_common_key")};
    Start();
    Engine::performExchange = [this](const Engine::HttpRequest& request) { return server->Handle(request); };
  }
  ~GameServerTest() override {
    Engine::performExchange = before;
    Api::SessionId = Api::TemporaryCommonKey = {};
  }

  void Start() { server = std::make_unique<GameServer>(Engine::dataFolder, "build/content"); }
  static void OpenSession() {
    Api::SessionId = Api::TemporaryCommonKey = {};
    const auto session = Await(App::AppMakeSessionPost());
    Api::SessionId = session.Data->SessionId;
    Api::TemporaryCommonKey = session.Data->TemporaryCommonKey;
  }
  static SignUpResponse SignUp(const std::string& nickname) {
    OpenSession();
    return *Await(Account::AccountSignUpPost({.Nickname = nickname, .PlatformId = 2})).Data;
  }
  static int Login(const SignUpResponse& player, int userId) {
    return Await(Account::AccountLoginPost({.Uuid = player.Uuid, .UserId = userId, .PlatformId = 2})).ResultCode;
  }
  static std::string Get(const std::string& url) { return Await(Engine::Exchange({.method = "GET", .url = url})).body; }
  static void Switch(const std::string& command) { Get("http://here/control/" + command); }

  OwnDataFolder own;
  std::unique_ptr<GameServer> server;
  const decltype(Engine::performExchange) before = Engine::performExchange;
};

TEST_F(GameServerTest, LeadsFromAnEmptyDeviceToTheHomeScreen) {
  for (const bool isEncrypted : {true, false}) {
    Api::Profile().RequestEncryption = isEncrypted;
    const auto info = Await(App::AppGetServerInfoPost({.PlatformId = 2, .Version = "1.0"}));
    ASSERT_EQ(info.ResultCode, 0);
    EXPECT_EQ(info.Data->Hostname, Api::Profile().BaseUri);
    EXPECT_EQ(Get(info.Data->AssetBundleHostname + "/Media/MediaAsset.csv"), "FullName,Size,Tag\n");

    const auto file = Engine::dataFolder / "master";
    Await(App::AppGetMasterDataPost(file));
    EXPECT_TRUE(MasterData::UnpackArchive(Orsik::DecryptFile(Engine::ReadFile(file), info.Data->MasterCryptoKey))
                    .contains("characters"));

    OpenSession();
    const auto made = Await(Account::AccountSignUpPost({.Nickname = "ルカ", .PlatformId = 2}));
    ASSERT_EQ(made.ResultCode, 0);
    OpenSession();
    const LoginRequest login{.Uuid = made.Data->Uuid, .UserId = made.Data->User->UserId, .PlatformId = 2};
    const auto player = Await(Account::AccountLoginPost(login));
    ASSERT_EQ(player.ResultCode, 0);
    EXPECT_EQ(player.Data->User->Nickname, "ルカ");
    EXPECT_EQ(player.Data->User->TutorialState, Const::AppConst::TutorialState::Running);
    ASSERT_FALSE(player.Data->UserDecks.empty());
    EXPECT_EQ(player.Data->UserDecks[0].UserCharacterId1, player.Data->UserCharacters[0].Id);
    EXPECT_NE(player.Data->UserItems[0].Id, player.Data->UserItems[1].Id);
    EXPECT_TRUE(Await(Vuvo::VuvoGetUserAgitsPost()).Data->UserVuvo);
    EXPECT_FALSE(Await(Server::Shop::ShopGetProductsPost()).Data->Products.IsNull());
    EXPECT_EQ(Await(Tutorial::TutorialSaveTutorialPost({.TutorialId = Const::MasterConst::TutorialId::SkipFromInputName}))
                  .Data->User->TutorialState,
              Const::AppConst::TutorialState::Completed);
    EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, 0);
    EXPECT_EQ(Await(Home::HomeGetLoginBonusPost()).Data->User->LoginDays, 1);
    EXPECT_EQ(Await(Home::HomeGetLoginBonusPost()).ResultCode, AppResultCode::LoginBonusAlreadyReceived);

    Start();  // players stay, sessions don't
    EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::SessionError);
    OpenSession();
    EXPECT_EQ(Await(Account::AccountLoginPost(login)).Data->User->LoginDays, 1);
  }
}

TEST_F(GameServerTest, RefusesWhomItDoesNotKnow) {
  EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::SessionError);
  OpenSession();
  EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::WrongUuid);
  EXPECT_EQ(Await(Account::AccountLoginPost({.Uuid = "someone"})).ResultCode, AppResultCode::WrongUuid);
  EXPECT_EQ(Await(Account::AccountSignUpPost({.Nickname = "禁止ワード"})).ResultCode, AppResultCode::IncludeNgWord);

  const std::string key = Await(App::AppGetServerInfoPost()).Data->MasterCryptoKey;
  for (const std::string path : {"../master_data.key", "%2e%2e/master_data.key", "Web/../../master_data.key"})
    EXPECT_EQ(Get("http://here/files/" + path).find(key), std::string::npos);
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
    EXPECT_EQ(Login(player, player.User->UserId + 1), AppResultCode::WrongUserid);
    EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).ResultCode, AppResultCode::WrongUuid) << "a refused login opens nothing";
    EXPECT_EQ(Login(player, player.User->UserId), 0);
    session = Api::SessionId;
    key = Api::TemporaryCommonKey;
  }
  for (auto& [player, session, key] : devices) {
    Api::SessionId = session;
    Api::TemporaryCommonKey = key;
    EXPECT_EQ(Await(Home::HomeGetLoginBonusPost()).Data->User->Nickname, player.User->Nickname);
  }
}

TEST_F(GameServerTest, LivesThroughGarbage) {
  OpenSession();
  const auto send = [](const std::string& body) {
    const std::string path = "/account/sign_up", id = Api::SessionId;
    const std::string signature = Orsik::Network::Sign(path, body, id, Api::Profile().HashSecret);
    const auto reply = Await(Engine::Exchange({.method = "POST",
                                               .url = "http://here" + path,
                                               .headers = {{"X-APPS-SESSIONID", id}, {"X-APPS-REQUESTHASH", signature}},
                                               .body = body}));
    return Orsik::Network::FromJson<Orsik::Network::ResponseFormat>(reply.body)->ResultCode;
  };
  Told();
  for (const std::string& body : {std::string(), std::string("null"), std::string(R"({"nickname":"secret)"), std::string(2 << 20, '['),
                                  std::string(R"({"new":)") + std::string(1 << 19, '['), std::string(R"({"crypt":"secret"})")})
    EXPECT_EQ(send(body), AppResultCode::InvalidJson) << body.substr(0, 20);
  EXPECT_EQ(Told().find("secret"), std::string::npos);

  const auto saved = Engine::dataFolder / "players.json";
  Engine::WriteFile(saved, R"({"players":[{"uuid":"secret)");
  Start();
  EXPECT_EQ(Told().find("secret"), std::string::npos);
  EXPECT_EQ(SignUp("ルカ").User->UserId, 1);
  EXPECT_TRUE(std::filesystem::exists(saved.string() + ".damaged"));
}

TEST_F(GameServerTest, PlaysTheFailuresThatATestSwitchesOn) {
  const auto ask = [] { return Await(App::AppGetServerInfoPost()); };
  Switch("maintenance");
  EXPECT_EQ(ask().ResultCode, AppResultCode::MaintenanceAll);
  Switch("up");
  Switch("update");
  EXPECT_EQ(ask().Data->ForcedUpdate, 1);
  Switch("down/1");
  EXPECT_EQ(ask().Error->ResponseCode, 503);
  Switch("lost_replies/1");
  EXPECT_EQ(ask().Error->ResponseCode, 0);
  EXPECT_EQ(ask().ResultCode, 0);
}
