#pragma once
#include <filesystem>
#include <limits>
#include <map>
#include <optional>
#include <string>

// Files for testing downloads: three images as assets, a cue sheet of music as media.
class TestDownloads {
 public:
  explicit TestDownloads(const std::filesystem::path& content);
  // Returns a file or a catalog of the set, by its path below /files/; an empty string simulates a lost connection. Null for other
  // files, and while the set isn't offered.
  std::optional<std::string> Find(const std::string& name);

  bool isOffered = false;
  int filesLeft = std::numeric_limits<int>::max();  // downloads until the simulated connection loss

 private:
  std::map<std::string, std::filesystem::path> files;
};
