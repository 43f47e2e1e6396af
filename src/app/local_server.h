#pragma once
#include <filesystem>
#include <string>

// The game server that runs beside the client on the same machine. It ends with the program.
class LocalServer {
 public:
  // Starts it, unless the address of one that runs already is given.
  LocalServer(std::string address, const std::filesystem::path& data);

  const std::string& Address() const { return address; }
  void Control(const std::string& state);  // up, down, maintenance, update or banned

 private:
  std::string address;
};
