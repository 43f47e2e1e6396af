#pragma once
#include <string>
#include <string_view>

// A few texts by key that this device remembers. Whoever changes one saves when it is to last.
namespace Engine::Preferences {

bool Has(std::string_view key);
std::string Get(std::string_view key);  // empty when there is none
void Set(std::string_view key, std::string value);
void Delete(std::string_view key);
void Save();

}  // namespace Engine::Preferences
