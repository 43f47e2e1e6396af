#pragma once
#include <string>
#include <string_view>

// The game's tunables, by their key in the master table: Constants::GetInt("BATTLE_MIN_DAMAGE"). A missing one is an error.
namespace Velnor::Constants {

const std::string& GetString(std::string_view key);
int GetInt(std::string_view key);
float GetFloat(std::string_view key);

}  // namespace Velnor::Constants
