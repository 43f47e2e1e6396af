#include <httplib.h>

#include <iostream>

#include "engine/base/settings.h"
#include "game_server.h"

// game_server --data DIR --content DIR [--port PORT]: prints its port and serves this machine until it is ended.
int main(int count, char** arguments) try {
  std::map<std::string, std::string> options{{"--data", "data/server"}, {"--content", "build/content"}, {"--port", "0"}};
  for (int i = 1; i + 1 < count; i += 2) options[arguments[i]] = arguments[i + 1];
  Engine::Settings::Load("settings.local");
  GameServer game(options["--data"], options["--content"]);

  httplib::Server server;
  const auto handle = [&](const httplib::Request& asked, httplib::Response& answer) {
    Engine::HttpRequest request{
        .method = asked.method, .url = "http://" + asked.get_header_value("Host") + asked.target, .body = asked.body};
    for (const char* name : {"X-APPS-SESSIONID", "X-APPS-REQUESTHASH"}) request.headers[name] = asked.get_header_value(name);
    const Engine::HttpReply reply = game.Handle(request);
    if (reply.status) {
      answer.status = reply.status;
      const auto type = reply.headers.find("content-type");
      answer.set_content(reply.body, type == reply.headers.end() ? "text/plain" : type->second.c_str());
    } else {  // breaks off before the first byte
      answer.set_content_provider(1, "text/plain", [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
    }
  };
  server.Get(".*", handle);
  server.Post(".*", handle);
  server.set_payload_max_length(2 << 20);
  server.new_task_queue = [] { return new httplib::ThreadPool(64); };  // every device keeps up to 8 connections, each with a thread

  const int wanted = std::stoi(options["--port"]);
  const int port = !wanted ? server.bind_to_any_port("127.0.0.1") : server.bind_to_port("127.0.0.1", wanted) ? wanted : -1;
  if (port < 0) throw std::runtime_error("The port is taken.");
  std::cout << port << std::endl;
  server.listen_after_bind();
} catch (const std::exception& failure) {
  std::cerr << failure.what() << '\n';
  return 1;
}
