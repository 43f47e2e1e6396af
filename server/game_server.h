#pragma once
#include <functional>
#include <list>
#include <mutex>

#include "engine/base/files.h"
#include "engine/net/http.h"
#include "masterdata/thread_tables.h"
#include "player.h"
#include "response_fuzzer.h"
#include "test_downloads.h"

// Local game server, for playing and testing without the real one. All players are saved in one file; sessions end with the process.
class GameServer {
 public:
  // `data`: folder for the players' file; `content`: output folder of the content build.
  GameServer(const std::filesystem::path& data, const std::filesystem::path& content);
  // Handles one request. Thread-safe.
  Engine::HttpReply Handle(const Engine::HttpRequest& request);

  // Registers the handler of an endpoint, see handlers.h.
  template <class Request, class Response>
  void On(const Server::Endpoint<Request, Response>& endpoint, auto answer);
  Orsik::Network::List<Player>& Players() { return state.Players; }
  Orsik::Network::List<int32_t>& PvpLadder() { return state.PvpLadder; }  // from first to last place, see pvp.cpp
  // ReadLive reads content/live/NAME.json, content that only the server has. ReadFile reads a file that clients can download.
  template <class R>
  R ReadLive(const std::string& name) const { return *Orsik::Network::FromJson<R>(Engine::ReadFile(live / (name + ".json"))); }
  std::string ReadFile(const std::string& name) const { return Engine::ReadFile(Engine::Below(files, name)); }

 private:
  struct Session {
    std::string id, key;
    std::string uuid{};  // of the player; empty before the login
  };
  // Response to a request that has changed something, kept for the case that the client doesn't receive it and sends the request again.
  struct Answered {
    int32_t Player{};  // index in State::Players
    Orsik::Network::String Signature;  // of the request
    Orsik::Network::String Reply;      // body of the response; empty once newer ones have replaced it
    WIRE(Player, Signature, Reply)
  };
  struct KeptAnswers {
    Orsik::Network::List<GameServer::Answered> Answered;
    WIRE(Answered)
  };
  struct State {
    Orsik::Network::List<Player> Players;
    Orsik::Network::List<int32_t> PvpLadder{};
    KeptAnswers Kept{};  // saved in the same file, but ignored when Save() looks for changes
    WIRE(Players, PvpLadder)
  };
  struct Handler {
    bool isOfPlayer;  // needs a login
    // Returns the response's record as JSON. `before`: copy of the player from before the request. Both players are null without a login.
    std::function<std::string(std::string_view json, Player* player, Player* before)> make;
  };

  void RegisterAccountHandlers();
  void Read();
  void Save(const std::string& signature = "", const std::string& reply = "");  // keeps the reply for a retry if there is a signature
  void FindSession(const std::string& path, const Engine::HttpRequest& request);
  Engine::HttpReply Call(const std::string& path, const Engine::HttpRequest& request);
  std::string Make(const std::string& path, const std::string& json, State& before);
  Engine::HttpReply Control(const std::string& command);

  const std::filesystem::path saved, files, live;
  const std::string archive, archiveKey;  // the encrypted master data that clients download
  const Orsik::MasterDataManager::ThreadTables tables;
  std::map<std::string, Handler> handlers;  // by path

  std::mutex lock;
  State state;
  std::string savedText;  // the saved JSON without `Kept`
  std::list<Session> sessions;  // most recently used first
  Session* session = nullptr;   // of the current request; null for a client's first ones
  std::string address;          // of this server, as the current request names it
  TestDownloads testDownloads;  // offered after /control/download; fails after /control/cut_download/FILES
  std::optional<ResponseFuzzer> responseFuzzer;  // null until /control/fuzz or /control/fuzz/SEED
  int lastCaller = -1;         // index of the player who sent the last request; /control/ commands change this player; -1: none yet

  // Faults for tests. /control/NAME or /control/NAME/VALUE switches one on, /control/reset switches all off. Values:
  //   down, lost_replies   number of affected requests; default: all
  //   fail_with            result code with which the next request fails
  //   fail_after           number of requests that are handled normally before `fail_with` takes effect
  std::map<std::string, int> faults{{"maintenance", 0}, {"update", 0}, {"banned", 0}, {"down", 0}, {"lost_replies", 0}, {"fail_with", 0},
                                    {"fail_after", 0}};
};
