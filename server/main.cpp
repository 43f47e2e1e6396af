#include <fcntl.h>
#include <httplib.h>
#include <malloc.h>
#include <sys/file.h>

#include <iostream>

#include "engine/base/files.h"
#include "engine/base/settings.h"
#include "engine/scene/template.h"
#include "game_server.h"

// Allows only one server per data folder, since two would overwrite each other's players. A second server prints the port of the first,
// so that both windows of the game use that one, waits until it ends, and returns its port to take over. Returns 0 if there is no other.
static int AwaitTurn(const std::filesystem::path& data, const std::filesystem::path& port) {
  create_directories(data);
  const int folder = open(data.c_str(), O_RDONLY | O_CLOEXEC);
  if (folder < 0) throw std::runtime_error("The folder " + data.string() + " can't be opened.");
  while (flock(folder, LOCK_EX | LOCK_NB)) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    if (!exists(port)) continue;  // the first server is still starting, or ends before it has a port
    const int taken = std::stoi(Engine::ReadFile(port));
    std::cout << taken << std::endl;
    flock(folder, LOCK_EX);
    return taken;
  }
  remove(port);
  return 0;
}

// game_server [--data DIR] [--content DIR] [--port PORT]: prints its port and serves local clients until the process is ended.
int main(int count, char** arguments) try {
  mallopt(M_ARENA_MAX, 2);  // otherwise each thread keeps the memory of its largest response
  std::map<std::string, std::string> options{{"--data", "data/server"}, {"--content", "build/content"}, {"--port", "0"}};
  for (int i = 1; i + 1 < count; i += 2) options[arguments[i]] = arguments[i + 1];
  Engine::Settings::Load("settings.local");
  const std::filesystem::path data = options["--data"], portFile = data / "port";
  const int taken = AwaitTurn(data, portFile);
  Engine::contentFolder = options["--content"];
  GameServer game(data, Engine::contentFolder);

  httplib::Server server;
  const auto handle = [&](const httplib::Request& asked, httplib::Response& answer) {
    if (asked.path.starts_with("/control/") && !asked.has_header("X-APPS-CONTROL")) {  // web pages can't send this header
      answer.status = 403;
      return;
    }
    Engine::HttpRequest request{
        .method = asked.method, .url = "http://" + asked.get_header_value("Host") + asked.target, .body = asked.body};
    for (const char* name : {"X-APPS-SESSIONID", "X-APPS-REQUESTHASH"}) request.headers[name] = asked.get_header_value(name);
    const Engine::HttpReply reply = game.Handle(request);
    if (reply.status) {
      answer.status = reply.status;
      const auto type = reply.headers.find("content-type");
      answer.set_content(reply.body, type == reply.headers.end() ? "text/plain" : type->second.c_str());
    } else {  // simulates a lost response: closes the connection before the first byte
      answer.set_content_provider(1, "text/plain", [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
    }
  };
  server.Get(".*", handle);
  server.Post(".*", handle);
  server.set_payload_max_length(2 << 20);
  server.set_tcp_nodelay(true);  // otherwise the second request on a connection waits 40 ms
  server.new_task_queue = [] { return new httplib::ThreadPool(64); };  // one for each connection; a client keeps up to 8

  const int wanted = taken ? taken : std::stoi(options["--port"]);
  const int port = !wanted ? server.bind_to_any_port("127.0.0.1") : server.bind_to_port("127.0.0.1", wanted) ? wanted : -1;
  if (port < 0) throw std::runtime_error("The port is taken.");
  Engine::WriteFile(portFile, std::to_string(port));
  if (!taken) std::cout << port << std::endl;
  server.listen_after_bind();
} catch (const std::exception& failure) {
  std::cerr << failure.what() << '\n';
  return 1;
}
