#pragma once
#include <filesystem>
#include <limits>
#include <map>
#include <optional>
#include <string>

// A small set to try downloads with: three pictures among the assets, a sheet of music among the media.
class TrialSet {
 public:
  explicit TrialSet(const std::filesystem::path& content);
  // A list or a file of the set, by its name below the server's files; none for any other file. Empty: the connection is gone.
  std::optional<std::string> Answer(const std::string& name);

  bool isOffered = false;
  int filesLeft = std::numeric_limits<int>::max();  // so many come before the connection is gone

 private:
  std::map<std::string, std::filesystem::path> files;
};
