/*
 * Keeps the `name=value` lines of one file in a map that both forms of Get() search, and sets
 * deviceZone from it. Load() has to come first: until then the map is empty, so Get() throws or
 * returns the fallback.
 */
#include "engine/base/settings.h"

#include <charconv>
#include <fstream>
#include <map>

#include "engine/base/date_time.h"
#include "engine/base/error.h"

namespace Engine::Settings {
namespace {

std::map<std::string, std::string, std::less<>> values;

// Parses an offset from UTC such as "+09:00".
TimeSpan ParseZone(const std::string& text) {
  int hours = 0, minutes = 0;
  const char* end = text.data() + text.size();
  // The length is tested first, so the indexes after it exist. Each number must end exactly at the
  // colon or at the end of the text, which rejects "+0x:00".
  if (text.size() != 6 || (text[0] != '+' && text[0] != '-') || text[3] != ':' ||
      std::from_chars(text.data() + 1, end, hours).ptr != text.data() + 3 ||
      std::from_chars(text.data() + 4, end, minutes).ptr != end || hours > 14 || minutes > 59)
    throw ContentError("The setting time_zone needs the form +09:00.");
  TimeSpan offset{hours * TimeSpan::perHour + minutes * TimeSpan::perMinute};
  // The sign covers the minutes too: "-03:30" is three and a half hours behind UTC.
  return text[0] == '-' ? -offset : offset;
}

}  // namespace

void Load(const std::filesystem::path& file) {
  std::ifstream lines(file);
  if (!lines) throw ContentError("The settings file " + file.string() + " can't be read.");
  // Cleared only once the file is open, so a failed open keeps the old values.
  values.clear();
  // The first `=` splits a line, so a value may contain more of them. Lines without one are
  // skipped, and the last of several equal names wins.
  for (std::string line; std::getline(lines, line);)
    if (size_t end = line.find('='); end != std::string::npos) values[line.substr(0, end)] = line.substr(end + 1);
  deviceZone = ParseZone(Get("time_zone", "+09:00"));
}

const std::string& Get(std::string_view name) {
  auto found = values.find(name);
  if (found == values.end()) throw KeyNotFound("The setting " + std::string(name) + " is missing.");
  return found->second;
}

std::string Get(std::string_view name, std::string_view otherwise) {
  auto found = values.find(name);
  return std::string(found == values.end() ? otherwise : found->second);
}

}  // namespace Engine::Settings
