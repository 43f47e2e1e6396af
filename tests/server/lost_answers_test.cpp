/*
 * Checks that a request whose response was lost can be sent again without being carried out twice.
 * The fixture sets up the player first and then directs the client to FaultyProxy, which passes
 * requests to the server on its own thread and damages the responses as the test demands. Lose
 * sends one request three times, with two failures before the real response. The crystals spent on
 * a draw, 3000 for each, show how often the server has executed it.
 */
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "net/endpoints/character.h"
#include "net/endpoints/shop.h"
#include "server/game_server_test.h"

namespace {

// Proxy in front of the server, for one request at a time. It can close the connection in the middle of a response, or hold the response
// until the client times out.
class FaultyProxy {
 public:
  enum Fault { None, BreaksOff, Holds };

  explicit FaultyProxy(std::function<Engine::HttpReply(const Engine::HttpRequest&)> handle) : handle(std::move(handle)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    const auto place = reinterpret_cast<sockaddr*>(&address);
    // Port 0 lets the system choose a free one; getsockname then writes the chosen port into
    // address.
    if (bind(listener, place, size) || listen(listener, 8) || getsockname(listener, place, &size)) throw std::runtime_error("no port");
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    thread = std::thread([this] {
      for (int client; (client = accept(listener, nullptr, nullptr)) >= 0; close(client)) Answer(client);
    });
  }
  ~FaultyProxy() {
    // shutdown ends the blocking accept, which ends the loop of the thread. The socket is closed
    // only after the join, so the thread never uses a descriptor that may already belong to
    // something else.
    shutdown(listener, SHUT_RDWR);
    thread.join();
    close(listener);
  }

  std::string url;
  std::atomic<Fault> fault = None;
  std::atomic<int> answered = 0;  // requests that the server has handled, even if the response was lost

 private:
  void Answer(int client) {
    std::string text;
    char bytes[4096];
    std::size_t end = 0, length = 0;
    // A request can arrive in several parts. end stays 0 until the blank line is found and is then
    // the start of the body; after that the loop waits for the announced length.
    while (!end || text.size() < end + length) {
      const auto count = recv(client, bytes, sizeof bytes, 0);
      if (count <= 0) return;
      text.append(bytes, count);
      if (const auto blank = text.find("\r\n\r\n"); !end && blank != text.npos) {
        end = blank + 4;
        // The leading zero turns a missing header into 0 and does not change a number: "0123" is
        // 123.
        length = std::stoul("0" + Header(text, "Content-Length"));
      }
    }
    // The path starts after the five characters of "POST " and ends at the next space.
    Engine::HttpRequest request{.method = "POST", .url = url + text.substr(5, text.find(' ', 5) - 5), .body = text.substr(end)};
    for (const char* name : {"X-APPS-SESSIONID", "X-APPS-REQUESTHASH"}) request.headers[name] = Header(text, name);
    const auto reply = handle(request);
    // Counted before anything is sent, so lost responses are included.
    ++answered;
    const std::string head = "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n\r\n";
    const std::string whole = head + reply.body;
    // The header announces the full length, so the client notices that half is missing.
    // MSG_NOSIGNAL keeps a client that has already gone from ending the process with SIGPIPE.
    if (fault != Holds) send(client, whole.data(), fault == BreaksOff ? whole.size() / 2 : whole.size(), MSG_NOSIGNAL);
    // Waits until the client closes the connection after its timeout.
    while (fault == Holds && recv(client, bytes, sizeof bytes, 0) > 0) {}
  }
  static std::string Header(const std::string& text, const std::string& name) {
    const auto at = text.find("\r\n" + name + ": ");
    if (at == text.npos) return "";
    // Four characters more than the name: the line break before it, the colon and the space.
    const auto from = at + name.size() + 4;
    return text.substr(from, text.find("\r\n", from) - from);
  }

  const std::function<Engine::HttpReply(const Engine::HttpRequest&)> handle;
  const int listener = socket(AF_INET, SOCK_STREAM, 0);
  std::thread thread;
};

}  // namespace

class LostAnswersTest : public GameServerTest {
 protected:
  LostAnswersTest() : player(SignUp("ルカ")) {
    Engine::utcClock = [] { return Engine::DateTime(2026, 4, 6, 3, 0, 0); };
    Enter(player);
    for (const int step : {130, 160, 170}) Await(Tutorial::TutorialSaveTutorialPost({.TutorialId = step}));
    Switch("give/1/2/9000");
    // The setup above does not go through the proxy. From here on requests use real connections,
    // and the timeout of one second keeps Holds short.
    Engine::performExchange = before;
    Api::Profile().BaseUri = proxy.url;
    Api::Profile().TimeoutSeconds = 1;
  }
  ~LostAnswersTest() override { Engine::utcClock = clock; }

  static ApiResponse<PlayGachaResponse> Draw() {
    constexpr int festival = 202;
    return Await(Server::Gacha::GachaPlayGachaPost({festival, 10}));
  }

  // Loses the response twice, first by a closed connection, then by a timeout. Returns the third.
  auto Lose(auto call) {
    for (const auto fault : {FaultyProxy::BreaksOff, FaultyProxy::Holds}) {
      proxy.fault = fault;
      EXPECT_EQ(call().Error->ErrorType, Orsik::Network::ApiErrorType::NetworkError);
    }
    proxy.fault = FaultyProxy::None;
    return call();
  }

  // Reads server anew for each request, so it also works after Restart. As a member of the derived
  // class, the proxy is destroyed, and its thread joined, before the members of the base class go.
  FaultyProxy proxy{[this](const auto& request) { return server->Handle(request); }};
  const std::function<Engine::DateTime()> clock = Engine::utcClock;
  const SignUpResponse player;
};

TEST_F(LostAnswersTest, RetryIsNotExecutedAgain) {
  const auto owned = Owned(player);
  const auto drawn = Lose(Draw);
  // Two of the five are the requests of Owned above.
  EXPECT_EQ(proxy.answered, 5) << "the server has received all three attempts";
  ASSERT_EQ(drawn.Data->GachaItems.size(), 10);
  EXPECT_EQ(drawn.Data->User->FreeCrystal, owned.User->FreeCrystal - 3000);
  EXPECT_EQ(drawn.Data->UserCharacters.size(), 10);
  EXPECT_EQ(Draw().Data->User->FreeCrystal, owned.User->FreeCrystal - 6000) << "a new request is a new draw";

  // A toggle: the same request locks and unlocks.
  const int64_t id = owned.UserCharacters[0].Id;
  const auto lock = [&] { return Await(Server::Character::CharacterSaveLockedStatePost({.UserCharacterIds = std::vector{id}})); };
  EXPECT_EQ(Lose(lock).ResultCode, 0);
  EXPECT_TRUE(Owned(player).UserCharacters[0].IsLocked);
}

TEST_F(LostAnswersTest, LostResponseIsAvailableAfterAServerRestart) {
  proxy.fault = FaultyProxy::BreaksOff;
  Draw();
  proxy.fault = FaultyProxy::None;
  Restart();
  const auto drawn = Draw();
  ASSERT_EQ(drawn.ResultCode, 0);
  // The session did not survive the restart: only the repeated draw is answered, from the stored
  // response, while a new one is refused.
  EXPECT_EQ(Draw().ResultCode, AppResultCode::SessionError);
  const auto after = Owned(player);
  EXPECT_EQ(after.User->FreeCrystal, drawn.Data->User->FreeCrystal);
  EXPECT_EQ(after.UserCharacters.back().Id, drawn.Data->UserCharacters.back().Id);
}

// A request arrives a second time, long after the client has given up on it.
TEST_F(LostAnswersTest, DelayedDuplicateIsNotExecuted) {
  Engine::HttpRequest stuck;
  Engine::performExchange = [&](const auto& request) { return server->Handle(stuck = request); };
  const auto drawn = Draw();
  // Copied because each later request overwrites stuck.
  const Engine::HttpRequest draw = stuck;
  const int paid = drawn.Data->User->FreeCrystal;
  for (int i = 0; i < 5; ++i) Await(::Server::User::UserSaveProfileTextPost({.ProfileText = std::to_string(i)}));
  server->Handle(draw);
  EXPECT_EQ(Owned(player).User->FreeCrystal, paid);
}

// Once another request has succeeded, the client knows the result of the lost one, so the same request counts as a new one.
TEST_F(LostAnswersTest, SameRequestAfterAnotherCallIsExecutedAgain) {
  const int before = Owned(player).User->FreeCrystal;
  proxy.fault = FaultyProxy::BreaksOff;
  Draw();
  proxy.fault = FaultyProxy::None;
  Await(Home::HomeGetHomeInfoPost());
  // The lost draw and the new one are both paid: 2 × 3000.
  EXPECT_EQ(Draw().Data->User->FreeCrystal, before - 6000);
}
