/*
 * Base for tests that use the client's API calls without a network. The constructor sets the
 * client's profile, starts a GameServer on a data folder of its own, and redirects each HTTP
 * exchange to its Handle method. The helpers build on each other: SignUp, Enter and Owned open a
 * new session first, so the session of the last call is the current one.
 */
#pragma once
#include "await.h"
#include "engine/base/settings.h"
#include "engine/core/event_log_test.h"
#include "handlers.h"
#include "own_data_folder.h"

using namespace Server;
using namespace Server::Const;
using namespace Server::Models;
using Orsik::Network::Api;

// The client's API calls, handled by a server in the same process.
class GameServerTest : public EventLogTest {
 protected:
  GameServerTest() {
    Engine::Settings::Load("settings.local");
    Api::Profile() = {.BaseUri = "http://here",
                      .HashSecret = Engine::Settings::Get("server_hash_secret"),
                      .CryptoCommonKey = Engine::Settings::Get("server_common_key")};
    Restart();
    Engine::performExchange = [this](const Engine::HttpRequest& request) { return server->Handle(request); };
  }
  ~GameServerTest() override {
    // The installed function refers to this object, so it has to be replaced before the object is
    // gone.
    Engine::performExchange = before;
    Api::SessionId = Api::TemporaryCommonKey = {};
  }

  // The new server is constructed before the old one is destroyed, so it knows just what had been
  // saved by then.
  void Restart() { server = std::make_unique<GameServer>(Engine::dataFolder, "build/content"); }
  static void OpenSession() {
    // Clears the old values first, so that the request for a session isn't sent with a previous
    // one.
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
  static int Enter(const SignUpResponse& player) {
    OpenSession();
    return Login(player, player.User->UserId);
  }
  // Logs the player in, and returns all that the player owns.
  static LoginResponse Owned(const SignUpResponse& player) {
    OpenSession();
    return *Await(Account::AccountLoginPost({.Uuid = player.Uuid, .UserId = player.User->UserId})).Data;
  }
  static std::string Get(const std::string& url) { return Await(Engine::Exchange({.method = "GET", .url = url})).body; }
  // Sends a test command to the server, such as "give/ITEM/COUNT", or "clock/SECONDS" to let time pass.
  static void Switch(const std::string& command) { Get("http://here/control/" + command); }

  // Declared ahead of the server, so the folder exists before the server starts and outlives it.
  OwnDataFolder own;
  std::unique_ptr<GameServer> server;
  const decltype(Engine::performExchange) before = Engine::performExchange;
};
