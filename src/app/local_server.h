#pragma once
#include <filesystem>
#include <string>

// Game server that runs as a child process, on the same machine. It ends with the program.
class LocalServer {
 public:
  // Starts the server, unless `address` is that of a running one.
  LocalServer(std::string address, const std::filesystem::path& data);

  const std::string& Address() const { return address; }
  void Revive();  // restarts it at the same address if it has ended
  // Sends a command to the server.
  // Faults, until "reset": down/COUNT and lost_replies/COUNT affect that many calls (default: all); maintenance, update, banned;
  // fail_with/CODE fails one call, after fail_after/COUNT normal ones.
  // Permanent: clock/SECONDS advances the clock, clock_at/SECONDS sets it (since 1970), seed/SEED seeds the random numbers, fuzz/SEED
  // varies the responses as another server might.
  // For the player who called last: stamina/COUNT, exp/COUNT, complete_quest/QUEST completes a quest, give/ID/COUNT or
  // give/CATEGORY/ID/COUNT, max_out maxes out everything.
  void Control(const std::string& command);

 private:
  int Start(int port);  // port 0: any free one; returns the port that the server uses

  const std::filesystem::path data;
  std::string address;
  int port = 0;
  pid_t process = 0;  // 0: the server was started by another program
};
