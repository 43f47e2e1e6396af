#pragma once
#include <string>
#include <string_view>

// Game parameters from the master table, by key: Constants::GetInt("BATTLE_MIN_DAMAGE"). Throws if the key is missing.
namespace Velnor::Constants {

const std::string& GetString(std::string_view key);
int GetInt(std::string_view key);
float GetFloat(std::string_view key);

}  // namespace Velnor::Constants
