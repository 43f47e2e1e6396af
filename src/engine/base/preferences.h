#pragma once
#include <string>
#include <string_view>

// Key-value store for a few strings, one per device. Changes are kept in memory until Save() writes them to disk.
namespace Engine::Preferences {

bool Has(std::string_view key);
std::string Get(std::string_view key);  // empty if the key is missing
void Set(std::string_view key, std::string value);
void Delete(std::string_view key);
void Save();

}  // namespace Engine::Preferences
