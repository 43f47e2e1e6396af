#pragma once
#include <functional>
#include <mutex>

#include "engine/net/http.h"
#include "player.h"

// The game's server on this machine, so that the client runs and can be tested without the real one. It keeps its players in
// one file. Sessions end with it.
class GameServer {
 public:
  // `content` is the content builder's folder.
  GameServer(const std::filesystem::path& data, const std::filesystem::path& content);
  // The whole server. Requests may come from any thread.
  Engine::HttpReply Handle(const Engine::HttpRequest& request);

 private:
  struct Session {
    std::string id, key;
    std::string uuid{};  // whose it is, after the login
  };
  struct State {
    Orsik::Network::List<Player> Players;
    WIRE(Players)
  };
  using Answer = std::function<std::string(std::string_view json)>;  // the reply's record

  template <class Request, class Response>
  void On(const Server::Endpoint<Request, Response>& endpoint, auto answer);
  void Check(const std::string& path, const Engine::HttpRequest& request);
  Engine::HttpReply Call(const std::string& path, const Engine::HttpRequest& request);
  Engine::HttpReply Control(const std::string& command);
  Player& Find(const std::string& uuid);
  Player& Current() { return Find(session->uuid); }  // whoever is logged in to the session

  const std::filesystem::path saved, files;
  const Master master;
  std::map<std::string, Answer> answers;  // by path

  std::mutex lock;
  State state;
  std::map<std::string, Session> sessions;
  Session* session = nullptr;  // of the call that is being answered; none for the first ones
  std::string address;         // under which the caller knows this server

  // What a test can switch on with /control/NAME, until /control/up. The last two can be given a number of calls: /control/down/3.
  std::map<std::string, int> switches{{"maintenance", 0}, {"update", 0}, {"banned", 0}, {"down", 0}, {"lost_replies", 0}};
};
