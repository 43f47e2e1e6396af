#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Convert between UTF-8 and code points. Each invalid byte becomes U+FFFD.
std::u32string ToCharacters(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

// Decodes the character at byte offset `place`, and advances `place` to the next one.
char32_t ReadCharacter(std::string_view text, size_t& place);

}  // namespace Engine
