/*
 * Looks up constants of the master data by key. The numeric getters parse the text that
 * GetString() finds; a missing key or a malformed number throws.
 */
#include "common/game_constants.h"

#include <charconv>
#include <unordered_map>

#include "engine/base/error.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/game_constants.h"

namespace Velnor::Constants {
namespace {

template <class Number>
Number Parse(std::string_view key) {
  const std::string& text = GetString(key);
  Number value{};
  const char* end = text.data() + text.size();
  // The whole text must be consumed, so "12a", an empty text or a leading space fails, as does a
  // number out of range.
  if (std::from_chars(text.data(), end, value) != std::from_chars_result{end, std::errc()})
    throw Engine::FormatError(std::string(key) + " isn't a valid number: " + text);
  return value;
}

}  // namespace

const std::string& GetString(std::string_view key) {
  // Each thread has its own index, so lookups in it need no lock.
  thread_local std::unordered_map<std::string_view, const std::string*> values;
  thread_local const void* indexed = nullptr;
  const auto& constants = Orsik::MasterDataManager::Get<MasterData::GameConstants>();
  // Builds the index on first use and again when the table is at another address, because its keys
  // and values point into the rows.
  if (std::exchange(indexed, &constants) != &constants) {
    values.clear();
    for (auto& row : constants) values.emplace(row.TextKey, &row.Value);  // the first of duplicate keys counts
  }
  const auto found = values.find(key);
  if (found == values.end()) throw Engine::InvalidOperation("keyが見つかりませんでした。 key = " + std::string(key));
  return *found->second;
}

int GetInt(std::string_view key) { return Parse<int>(key); }
float GetFloat(std::string_view key) { return Parse<float>(key); }

}  // namespace Velnor::Constants
