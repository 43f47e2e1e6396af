/*
 * Lets the client call local servers that answer with nothing, with garbage or with half a
 * response, and checks that each call ends with an error of the right type. Every server has its
 * own thread and serves one connection. All servers and calls are set up before the first call is
 * awaited, and the servers outlive the calls because their destructors wait for the threads.
 */
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "await.h"
#include "engine/core/event_log_test.h"
#include "framework/network/api.h"

using namespace Orsik::Network;

namespace {

struct Value32 {
  int32_t Value{};
  WIRE(Value)
};

// Sends these bytes to one client, then closes the connection or waits until the client does.
class RudeServer {
 public:
  RudeServer(std::string bytes, bool hangsUp) {
    // Port 0 lets the system pick a free port. getsockname then writes the chosen one into
    // address, from which the url is built.
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    const auto place = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener, place, size) || listen(listener, 1) || getsockname(listener, place, &size)) throw std::runtime_error("no port");
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/call";
    // The socket already listens, so a client can connect before this thread reaches accept. The
    // bytes are copied because the parameter is gone once the constructor returns.
    thread = std::thread([this, bytes, hangsUp] {
      const int client = accept(listener, nullptr, nullptr);
      char request[4096];
      // Takes in the request before answering, since closing a socket with unread input can reset
      // the connection and lose the answer.
      recv(client, request, sizeof request, 0);
      // Without MSG_NOSIGNAL, a client that has already hung up would end the test process with
      // SIGPIPE.
      send(client, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      while (!hangsUp && recv(client, request, sizeof request, 0) > 0) {}
      close(client);
    });
  }
  ~RudeServer() {
    // Returns only after a client has connected and, unless the server hangs up itself, has closed
    // its side. The listener is closed afterwards because the thread uses it.
    thread.join();
    close(listener);
  }
  std::string url;

 private:
  const int listener = socket(AF_INET, SOCK_STREAM, 0);
  std::thread thread;
};

}  // namespace

class RudeServerTest : public EventLogTest {};

TEST_F(RudeServerTest, NeverHangsTheClient) {
  Api::Profile() = {.HashSecret = "secret", .RequestEncryption = false, .TimeoutSeconds = 1};
  const std::string ok = "HTTP/1.1 200 OK\r\n";
  // A body shorter than its Content-Length is a network error, whether the server hangs up or goes
  // silent. Without that header the end of the connection ends the body, so the cut text reaches
  // the parser. The text null can be parsed but holds no response, hence ClientError.
  const struct { std::string bytes; bool hangsUp; ApiErrorType type; } cases[] = {
      {"", true, ApiErrorType::NetworkError},
      {"", false, ApiErrorType::NetworkError},
      {"\x16\x03\x01 no HTTP", true, ApiErrorType::NetworkError},
      {"HTTP/1.1 200 OK\r\nContent-Le", false, ApiErrorType::NetworkError},
      {ok + "Content-Length: 99\r\n\r\n{\"result_code\":0}", true, ApiErrorType::NetworkError},
      {ok + "Content-Length: 99\r\n\r\n{\"result_code\":0}", false, ApiErrorType::NetworkError},
      {ok + "\r\n{\"result_code\":0,", true, ApiErrorType::JsonParseError},
      {"HTTP/1.1 302 Found\r\nLocation: /call\r\nContent-Length: 0\r\n\r\n", true, ApiErrorType::JsonParseError},
      {ok + "Content-Length: 4\r\n\r\nnull", true, ApiErrorType::ClientError},
  };
  // The threads keep a pointer to their server, so the servers must not move when the vector
  // grows.
  std::vector<std::unique_ptr<RudeServer>> servers;
  std::vector<Engine::Task<ApiResponse<Value32>>> calls;
  for (auto& [bytes, hangsUp, type] : cases) {
    servers.push_back(std::make_unique<RudeServer>(bytes, hangsUp));
    calls.push_back(Api::Post<Value32>(servers.back()->url));
  }
  for (std::size_t i = 0; i < calls.size(); ++i) {
    const auto response = Await(std::move(calls[i]));
    EXPECT_EQ(response.ResultCode, -1) << cases[i].bytes;
    EXPECT_EQ(response.Error->ErrorType, cases[i].type) << cases[i].bytes << ": " << response.Error->Message;
    EXPECT_EQ(response.Error->ResponseCode, 0) << cases[i].bytes;
  }
}
