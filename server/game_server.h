#pragma once
#include <functional>
#include <list>
#include <mutex>

#include "engine/base/files.h"
#include "engine/net/http.h"
#include "masterdata/own_tables.h"
#include "player.h"
#include "stranger.h"
#include "trial_set.h"

// The game's server on this machine, so that the client runs and can be tested without the real one. It keeps its players in
// one file. Sessions end with it.
class GameServer {
 public:
  // `content` is the content builder's folder.
  GameServer(const std::filesystem::path& data, const std::filesystem::path& content);
  // The whole server. Requests may come from any thread.
  Engine::HttpReply Handle(const Engine::HttpRequest& request);

  // One file for each area of the game says with this what is answered there, see answers.h.
  template <class Request, class Response>
  void On(const Server::Endpoint<Request, Response>& endpoint, auto answer);
  Orsik::Network::List<Player>& Players() { return state.Players; }
  Orsik::Network::List<int32_t>& PvpLadder() { return state.PvpLadder; }  // who stands where in the duels, see pvp.cpp
  // The server's own content below content/live/, in the records that travel; and what anybody can fetch.
  template <class R>
  R ReadLive(const std::string& name) const { return *Orsik::Network::FromJson<R>(Engine::ReadFile(live / (name + ".json"))); }
  std::string ReadFile(const std::string& name) const { return Engine::ReadFile(Engine::Below(files, name)); }

 private:
  struct Session {
    std::string id, key;
    std::string uuid{};  // whose it is, after the login
  };
  // What a call was answered that has changed something. Should the answer get lost, the same message comes again.
  struct Answered {
    int32_t Player{};  // the place of whom it was about
    Orsik::Network::String Signature, Reply;  // both as they travelled
    WIRE(Player, Signature, Reply)
  };
  struct KeptAnswers {
    Orsik::Network::List<GameServer::Answered> Answered;
    WIRE(Answered)
  };
  struct State {
    Orsik::Network::List<Player> Players;
    Orsik::Network::List<int32_t> PvpLadder{};
    KeptAnswers Kept{};  // in the same file, but no part of what a call can change
    WIRE(Players, PvpLadder)
  };
  struct Answer {
    bool isOfPlayer;
    std::function<std::string(std::string_view json, Player* player, Player* before)> make;  // the reply's record
  };

  void AnswerAccounts();
  void Read();
  void Save(const std::string& signature = "", const std::string& reply = "");  // those of a message that may come again
  void FindSession(const std::string& path, const Engine::HttpRequest& request);
  Engine::HttpReply Call(const std::string& path, const Engine::HttpRequest& request);
  std::string Make(const std::string& path, const std::string& json, State& before);
  Engine::HttpReply Control(const std::string& command);

  const std::filesystem::path saved, files, live;
  const std::string archive, archiveKey;  // the tables, as the client gets them
  const Orsik::MasterDataManager::OwnTables tables;
  std::map<std::string, Answer> answers;  // by path

  std::mutex lock;
  State state;
  std::string savedText;  // of the file, without the kept answers
  std::list<Session> sessions;  // whoever called last stands first
  Session* session = nullptr;  // of the call that is being answered; none for the first ones
  std::string address;         // under which the caller knows this server
  TrialSet trialSet;           // offered by /control/download, and cut off by /control/cut/FILES
  std::optional<Stranger> stranger;  // switched on by /control/strange, or /control/strange/SEED
  int lastCaller = -1;         // the place of the player whom the last call was about

  // What a test can switch on with /control/NAME until /control/up, or for a number of calls: /control/down/3. After `refuse` stands
  // the code with which the next call is refused, after `spare` how many are answered before that.
  std::map<std::string, int> faults{{"maintenance", 0}, {"update", 0}, {"banned", 0}, {"down", 0}, {"lost_replies", 0}, {"refuse", 0},
                                    {"spare", 0}};
};
