/*
 * Plays the transfer of an account to a new device on the title screen, with a game server that
 * runs inside the test. SignUpElsewhere creates the player and the code through the network
 * functions, then the tests type code and password into the dialog and check the stored local
 * account. Requests don't leave the process, since performExchange hands them to the server
 * object. The last test checks the input rules without a screen.
 */
#include "startup/data_inherit.h"

#include "await.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "core/game_test.h"
#include "datastore/local_user_data_store.h"
#include "datastore/user_data_store.h"
#include "framework/files/save_utility.h"
#include "framework/network/api.h"
#include "game_server.h"
#include "startup/device_id.h"

using Network::Api;

// Title screen of a new device; the server has a player from another device.
class DataInherit : public GameTest {
 protected:
  DataInherit() {
    Write("scenes/Title", ReadFile("content/scenes/Title.layout"));
    Api::Profile() = {.BaseUri = "http://here",
                      .HashSecret = Settings::Get("server_hash_secret"),
                      .CryptoCommonKey = Settings::Get("server_common_key"),
                      .RequestEncryption = false};
    performExchange = [this](const HttpRequest& request) { return server.Handle(request); };
  }
  // The replaced function refers to this object's server, so it must not outlive it. The session
  // is static and would otherwise carry over into the next test.
  ~DataInherit() override {
    performExchange = exchangeBefore;
    Api::SessionId = Api::TemporaryCommonKey = {};
  }

  // Creates a player on another device, and returns the code that moves the account.
  std::string SignUpElsewhere(const std::string& password) {
    // The order matters: the session id is needed for the later requests, and the login uses the
    // ids that signing up returned.
    Api::SessionId = Await(Server::App::AppMakeSessionPost()).Data->SessionId;
    player = *Await(Server::Account::AccountSignUpPost({.Nickname = "ハヤト"})).Data;
    Await(Server::Account::AccountLoginPost({.Uuid = player.Uuid, .UserId = player.User->UserId}));
    const auto code = Await(Server::Inherit::InheritGetInheritCodePost({.BrimwoldUuid = "elsewhere", .BrimwoldPassword = password}));
    return code.Data->BrimwoldInheritCode;
  }
  static Ref<Object> Find(const std::string& name) { return Scenes::Find("Title")->Find(name); }
  static void Click(const std::string& name) {
    Tap(*Find(name));
    // Gives the dialogs and replies time to finish before the next step looks at the screen.
    Play(1.5f);
  }
  static void Enter(const std::string& inheritCode, const std::string& password) {
    Find("first")->GetInChildren<TextField>()->SetText(inheritCode);
    Find("second")->GetInChildren<TextField>()->SetText(password);
    Click("decision");
  }

  GameServer server{dataFolder / "server", "build/content"};
  Server::Models::SignUpResponse player;
  // Taken before the constructor body installs the test's function.
  const decltype(performExchange) exchangeBefore = performExchange;
};

TEST_F(DataInherit, MovesTheAccountFromTheOldDevice) {
  const std::string code = SignUpElsewhere("secret99");
  Scenes::LoadOnly("Title");
  Play(8);
  const std::string device = Brimwold::Owner::GetGuid();
  Click("dataInherit");
  // A reference, so that the checks below see what the transfer stores later.
  const auto& user = Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData;
  Enter(code, "secret98");
  EXPECT_FALSE(*user) << "no account after a wrong password";
  // Closes the error message, so that the input is available for a second try.
  Click("neutral");
  std::string typed = code;
  // The code must be accepted in upper case as well.
  std::ranges::transform(typed, typed.begin(), [](unsigned char c) { return std::toupper(c); });
  Enter(typed, "secret99");
  ASSERT_TRUE(*user);
  EXPECT_EQ((*user)->PublicUserId, player.User->PublicUserId);
  EXPECT_EQ(Find("id")->Get<Label>()->text, "ID " + std::string(player.User->PublicUserId));
  EXPECT_NE((*user)->UUID, player.Uuid) << "the old device's id is replaced";
  // The device gets a new id too, so neither device's former id remains in use here.
  EXPECT_NE(Brimwold::Owner::GetGuid(), device);
  EXPECT_FALSE(Model::dataManager->FindDataStore<Model::UserDataStore>());
}

TEST_F(DataInherit, AsksForDiskSpaceUntilTheAccountIsSaved) {
  const std::string code = SignUpElsewhere("secret99");
  Scenes::LoadOnly("Title");
  Play(8);
  Click("dataInherit");
  const auto file = Orsik::SaveUtility::GetEncryptSavePath(StorageKey::LocalUserDataKey);
  // A folder now has the name with "~" that saving needs for its file.
  std::filesystem::create_directories(file.string() + "~");  // makes writing fail, as on a full disk
  Enter(code, "secret99");
  const auto& user = Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData;
  // The first round retries while saving still fails and must leave no account, which the second
  // round checks at its start. That round then makes room, and its retry succeeds.
  for (const bool hasRoom : {false, true}) {
    EXPECT_FALSE(*user);
    if (hasRoom) std::filesystem::remove(file.string() + "~");
    Click("positive");
  }
  ASSERT_TRUE(*user);
  EXPECT_EQ((*user)->PublicUserId, player.User->PublicUserId);
}

TEST(DataInheritUtility, ReportsInvalidInput) {
  // The order of the rules shows in inputs that break several: "a b" is also too short, but its
  // space is reported. Lengths from 6 to 12 are valid, so 5 and 13 characters fail. A wide space
  // counts as whitespace among other blanks, but as a forbidden character after "secret".
  const std::pair<const char*, const char*> passwords[] = {
      {"", "IS_EMPTY"}, {"   ", "CONTAINS_WHITESPACE"}, {"a b", "CONTAINS_WHITESPACE"}, {"\t\u3000\n", "CONTAINS_WHITESPACE"},
      {"abc12", "TOO_SHORT"}, {"abcdef1234567", "TOO_LONG"}, {"secr\u00e9t", "CONTAINS_CANT_USED_CHARACTER"},
      {"secret\u3000", "CONTAINS_CANT_USED_CHARACTER"}};
  for (auto& [password, fault] : passwords)
    EXPECT_EQ(DataInheritUtility::ValidatePassword(password), Text("LOCAL_DATA_INHERIT_PASSWORD_" + std::string(fault)));
  for (const char* password : {"abc123", "ABCdef123456"}) EXPECT_EQ(DataInheritUtility::ValidatePassword(password), "");

  EXPECT_EQ(DataInheritUtility::ValidateInheritCode(""), Text("LOCAL_DATA_INHERIT_CODE_IS_EMPTY"));
  EXPECT_EQ(DataInheritUtility::ValidateInheritCode(" "), Text("LOCAL_DATA_INHERIT_CODE_HAS_SPACE"));
  // One character is enough here; whether the code exists is left to the server.
  EXPECT_EQ(DataInheritUtility::ValidateInheritCode("a"), "");
}
