/*
 * Runs an HTTP server inside the test process and sends requests to it with Exchange, which
 * reports a result as status, headers, body and an error text. The fixture binds a free local
 * port, serves it on a second thread and puts the address in `base`. The tests then drive the main
 * loop, through Await, RunFrame or Scenes::End, until the replies are there.
 */
#include "engine/net/http.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

#include "await.h"
#include "engine/scene/scenes.h"

using namespace Engine;

class HttpTest : public testing::Test {
 protected:
  HttpTest() {
    server.Post("/echo", [](const httplib::Request& request, httplib::Response& reply) {
      reply.set_header("X-Method", request.method + " " + request.get_header_value("X-Sent"));
      reply.set_content(request.body, "text/plain");
    });
    server.Get("/moved", [](const httplib::Request&, httplib::Response& reply) { reply.set_redirect("/echo"); });
    server.Get("/slow", [](const httplib::Request&, httplib::Response&) { std::this_thread::sleep_for(std::chrono::seconds(1)); });
    server.Get("/endless", [](const httplib::Request&, httplib::Response& reply) {
      // The provider sends one byte about every 10 ms and passes on the result of write(), so the
      // reply goes on until a write fails.
      reply.set_chunked_content_provider("text/plain", [](std::size_t, httplib::DataSink& sink) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return sink.write(".", 1);
      });
    });
    server.Get("/cut", [](const httplib::Request&, httplib::Response& reply) {
      // The reply announces 100 bytes but breaks off after 4, so the client sees the connection
      // close too early.
      reply.set_content_provider(100, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
        sink.write("half", 4);
        return false;
      });
    });
    server.set_keep_alive_max_count(1);
    base = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
    loop = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();  // stop() has no effect before that
  }
  // stop() makes listen_after_bind() return; without it, join() would wait forever.
  ~HttpTest() override {
    server.stop();
    loop.join();
  }

  httplib::Server server;
  std::string base;
  std::thread loop;
};

TEST_F(HttpTest, SendsAndReceives) {
  // The length is given because the text starts with a zero byte, at which a C string would end.
  const std::string bytes("\0\xff\r\n", 4);
  const HttpReply reply = Await(Exchange({.method = "POST", .url = base + "/echo", .headers = {{"X-Sent", "a"}}, .body = bytes}));
  EXPECT_EQ(reply.status, 200);
  EXPECT_EQ(reply.body, bytes);
  EXPECT_EQ(reply.headers.at("x-method"), "POST a");
  EXPECT_EQ(reply.error, "");
}

TEST_F(HttpTest, ReturnsAnErrorForEveryFailure) {
  const struct { std::string url; int status; const char* error; } cases[] = {
      {base + "/none", 404, "status 404"},
      {base + "/moved", 302, ""},
      {base + "/slow", 0, "timed out"},
      {base + "/cut", 0, "transfer closed"},
      {"http://127.0.0.1:1/", 0, "connect"},
      {"http://example.com/", 0, "Unencrypted requests"},
      {"file:///etc/passwd", 0, "Unencrypted requests"},
      {"no address", 0, "no address"},
  };
  for (auto& [url, status, error] : cases) {
    const HttpReply reply = Await(Exchange({.method = "GET", .url = url, .timeout = 0.3f}));
    EXPECT_EQ(reply.status, status) << url;
    // An empty expected error is found in any text, so the next check is needed to show that the
    // redirect gave no error.
    EXPECT_NE(reply.error.find(error), std::string::npos) << url << ": " << reply.error;
    EXPECT_EQ(reply.error.empty(), !*error) << reply.error;
  }
}

TEST_F(HttpTest, DownloadsDoNotDelayCalls) {
  std::vector<Task<HttpReply>> downloads;
  for (int i = 0; i < 20; ++i) downloads.push_back(Exchange({.method = "GET", .url = base + "/endless", .timeout = 0}));
  auto call = Exchange({.method = "POST", .url = base + "/echo", .body = "here"});
  while (call.IsRunning()) RunFrame(0.01f);
  EXPECT_EQ(Await(std::move(call)).body, "here");
}

TEST_F(HttpTest, PendingRequestsDoNotDelayTheExit) {
  // Static, so that the lambda can use it without a capture. The lambda object is gone while its
  // coroutine still waits, and captures would be gone with it; the request is a parameter, which
  // the coroutine keeps.
  static HttpReply reply;
  [](HttpRequest request) -> Task<> {
    reply = co_await Exchange(std::move(request));
  }({.method = "GET", .url = base + "/endless"}).Forget();
  Scenes::End();
  EXPECT_NE(reply.error.find("abort"), std::string::npos) << reply.error;
}
