#include "engine/base/preferences.h"

#include <map>

#include "engine/base/files.h"

namespace Engine::Preferences {
namespace {

std::map<std::string, std::string, std::less<>> values;
std::filesystem::path source;  // file that `values` were read from

std::filesystem::path File() { return dataFolder / "preferences"; }

// Reads the file again if dataFolder has changed. Format: keys and values alternate, each terminated by a zero byte.
auto& Values() {
  if (source == File()) return values;
  values.clear();
  const std::string bytes = exists(File()) ? ReadFile(File()) : "";
  for (size_t start = 0; start < bytes.size();) {
    const std::string key = bytes.c_str() + start;
    start += key.size() + 1;
    if (start >= bytes.size()) break;
    start += (values[key] = bytes.c_str() + start).size() + 1;
  }
  source = File();
  return values;
}

}  // namespace

bool Has(std::string_view key) { return Values().contains(key); }

std::string Get(std::string_view key) {
  auto found = Values().find(key);
  return found == values.end() ? "" : found->second;
}

void Set(std::string_view key, std::string value) { Values()[std::string(key)] = std::move(value); }
void Delete(std::string_view key) { Values().erase(std::string(key)); }

void Save() {
  std::string bytes;
  for (auto& [key, value] : Values()) (bytes.append(key) += '\0').append(value) += '\0';
  WriteFile(File(), bytes);
}

}  // namespace Engine::Preferences
