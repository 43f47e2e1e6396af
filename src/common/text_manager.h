#pragma once
#include "engine/base/format.h"
#include "engine/base/math.h"

// All texts that the player sees, by key. Downloaded texts override those that ship with the game.
namespace Velnor::TextManager {

void LoadLocal();
void LoadRemote();

std::string GetString(std::string_view key);  // "KeyNotFound[key]" if it is missing
std::string GetColorText(Engine::Color color, std::string_view text);
std::string GetColorString(Engine::Color color, std::string_view key);

template <class... Arguments>
std::string Format(std::string_view formatKey, const Arguments&... arguments) {
  return Engine::Format(GetString(formatKey), arguments...);
}

}  // namespace Velnor::TextManager

namespace Velnor {
inline std::string Text(std::string_view key) { return TextManager::GetString(key); }
}  // namespace Velnor
