/*
 * Runs the game server as a child process and sends it commands over HTTP. The constructor lets
 * the server pick a port, which the child prints to a pipe, and builds the address from it.
 * Revive() reuses that port, so the address stays valid.
 */
#include "app/local_server.h"

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <memory>

#include "engine/base/error.h"
#include "engine/net/http.h"
#include "engine/scene/template.h"

LocalServer::LocalServer(std::string running, const std::filesystem::path& data) : data(data), address(std::move(running)) {
  if (!address.empty()) return;
  std::filesystem::create_directories(data);
  port = Start(0);
  address = "http://127.0.0.1:" + std::to_string(port);
}

int LocalServer::Start(int wantedPort) {
  int ends[2];
  if (pipe(ends)) throw Engine::ContentError("can't create a pipe to the game server");
  const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game_server";
  const pid_t parent = getpid();
  const std::string portText = std::to_string(wantedPort);
  process = fork();
  if (process == 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);  // ends the server with the game
    if (getppid() != parent) _exit(0);  // the game ended before prctl()
    // The server's standard output becomes the pipe, where the parent waits for the port number.
    dup2(ends[1], STDOUT_FILENO);
    close(ends[0]);
    close(ends[1]);
    execl(program.c_str(), program.c_str(), "--data", data.c_str(), "--content", Engine::contentFolder.c_str(), "--port", portText.c_str(),
          nullptr);
    // Reached only if execl() fails. The pipe then closes without a number, and the parent throws.
    _exit(127);
  }
  // The parent has to close its own copy of the writing end, or reading would never reach the end
  // of the pipe if the child dies without printing a port.
  close(ends[1]);
  const std::unique_ptr<FILE, int (*)(FILE*)> output(fdopen(ends[0], "r"), std::fclose);
  int usedPort = 0;
  if (std::fscanf(output.get(), "%d", &usedPort) == 1) return usedPort;
  process = 0;  // so that Revive() doesn't try again
  throw Engine::ContentError("the game server did not start");
}

void LocalServer::Revive() {
  // With WNOHANG, waitpid() returns 0 while the server runs and its process id once it has ended,
  // which also removes the zombie.
  if (process && waitpid(process, nullptr, WNOHANG) == process) Engine::LogExceptions([this] { Start(port); });
}

void LocalServer::Control(const std::string& command) {
  const auto reply =
      Engine::performExchange({.method = "POST", .url = address + "/control/" + command, .headers = {{"X-APPS-CONTROL", "1"}}});
  if (!reply.error.empty()) throw Engine::ContentError("the command \"" + command + "\" to the game server failed: " + reply.error);
}
