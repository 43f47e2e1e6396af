#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Text as its characters. Bytes that are no UTF-8 become U+FFFD, one for each.
std::u32string ToCharacters(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

// Reads the character at `place` and moves on to the next.
char32_t ReadCharacter(std::string_view text, size_t& place);

}  // namespace Engine
