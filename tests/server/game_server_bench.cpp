/*
 * Measures how long one small request takes when the player's record is very large. Caller runs a
 * server on a temporary folder and sends it signed requests without the client's network layer.
 * The benchmark fills the player by direct access and control commands, logs in once, and then
 * times the same call.
 */
#include <benchmark/benchmark.h>

#include "engine/base/settings.h"
#include "framework/network/signing.h"
#include "handlers.h"
#include "net/endpoints/character.h"

using namespace Server::Models;

namespace {

// Server with one player, whose requests aren't encrypted.
class Caller {
 public:
  // The settings come first, since Call signs with a secret from them. The first call is signed
  // with an empty session, as none exists yet.
  Caller() {
    Engine::Settings::Load("settings.local");
    session = Call<MakeSessionResponse>(Server::App::AppMakeSessionPost.path, "").SessionId;
    const auto made = Call<SignUpResponse>(Server::Account::AccountSignUpPost.path, R"({"nickname":"ルカ"})");
    Login(made.Uuid, made.User->UserId);
  }
  ~Caller() { std::filesystem::remove_all(data); }

  void Login(const Orsik::Network::String& uuid, int userId) {
    Call<LoginResponse>(Server::Account::AccountLoginPost.path, Orsik::Network::ToJson(LoginRequest{.Uuid = uuid, .UserId = userId}));
  }
  template <class Reply>
  Reply Call(const std::string& path, const std::string& body) {
    const std::string signature = Orsik::Network::Sign(path, body, session, Engine::Settings::Get("server_hash_secret"));
    const auto reply = server.Handle({.method = "POST",
                                      .url = "http://here" + path,
                                      .headers = {{"X-APPS-SESSIONID", session}, {"X-APPS-REQUESTHASH", signature}},
                                      .body = body});
    return *Orsik::Network::FromJson<Reply>(reply.body);
  }

  // Has to be declared before the server, which is constructed with this path.
  const std::filesystem::path data = std::filesystem::temp_directory_path() / ("server_bench." + std::to_string(getpid()));
  GameServer server{data, "build/content"};
  std::string session;
};

// A player after three years: all that he has received and spent in this time, except for what the server deletes at a login.
void LockACharacterOfAnOldPlayer(benchmark::State& state) {
  Caller caller;
  Player& player = caller.server.Players()[0];
  const auto now = Engine::DateTime::Now();
  for (int i = 0; i < 11'000; ++i) {
    player.Send(1, 1, 1000, 1, 0);
    // Marks the present as received, so that it counts as history.
    player.Presents.back().State = 1;
  }
  for (const char* gift : {"give/3/101/500", "give/4/101/500"})
    caller.server.Handle({.method = "POST", .url = std::string("http://here/control/") + gift});
  for (int i = 0; i < 6'000; ++i) player.Spent.push_back({.ConsumedAt = now, .ReasonId = 1, .FreeCoinACount = 300});
  // Lets the server delete old records before the measurement starts.
  caller.Login(player.Uuid, player.User().UserId);
  const std::string one = std::to_string(player.Holdings->UserCharacters[0].Id);
  // The call toggles the lock, so each round changes the player and none is a repetition without
  // effect.
  for (auto _ : state)
    caller.Call<SaveLockedStateResponse>(Server::Character::CharacterSaveLockedStatePost.path, R"({"user_character_ids":[)" + one + "]}");
  state.counters["file"] = static_cast<double>(file_size(caller.data / "players.json"));
}
BENCHMARK(LockACharacterOfAnOldPlayer)->Unit(benchmark::kMillisecond);

}  // namespace
