/*
 * Renames ids by a seeded hash, so that an id gets the same treatment everywhere, and thins out
 * null members in JSON text.
 */
#include "response_fuzzer.h"

// Changes one id in 16 on average. The seed determines which ones.
void ResponseFuzzer::RenameId(int32_t& id) {
  constexpr uint32_t spread = 2'654'435'761;
  if (id && static_cast<uint32_t>(id) * spread >> 28 == seed % 16) id += 900'000'000;
}

std::string ResponseFuzzer::LeaveOut(std::string json) {
  static constexpr std::string_view null = "\":null";
  for (std::size_t at = json.size(); (at = json.rfind(null, at)) != json.npos && at > 0;) {
    const std::size_t key = json.rfind('"', at - 1);
    // Erases the preceding comma too: `{"a":1,"b":null}` may become `{"a":1}`. A first member
    // stays, and an escaped quote belongs to a string.
    if (json[at - 1] != '\\' && json[key - 1] == ',' && Turn()) json.erase(key - 1, at + null.size() - (key - 1));
    at = key;
  }
  return json;
}
