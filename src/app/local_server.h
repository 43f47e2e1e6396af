#pragma once
#include <filesystem>
#include <string>

// The game server that runs beside the client on the same machine. It ends with the program.
class LocalServer {
 public:
  // Starts it, unless the address of one that runs already is given.
  LocalServer(std::string address, const std::filesystem::path& data);

  const std::string& Address() const { return address; }
  void Revive();  // starts it anew when it has ended, at the same address
  // Faults add up until "up": down, maintenance, update, banned, lost_replies/COUNT, refuse/CODE (spare/COUNT calls are answered before).
  // What stays: strange, or strange/SEED, after which it answers as another server would; clock/SECONDS, which it goes on by, dice/SEED,
  // and for whoever called last stamina/COUNT, exp/COUNT, master/QUEST, give/ID/COUNT or give/CATEGORY/ID/COUNT, and grow, which takes
  // him to the end of everything.
  void Control(const std::string& command);

 private:
  int Start(int port);  // 0: any free one

  const std::filesystem::path data;
  std::string address;
  int port = 0;
  pid_t process = 0;  // none: it isn't ours
};
