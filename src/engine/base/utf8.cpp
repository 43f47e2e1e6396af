/*
 * Converts between UTF-8 and code points. ReadCharacter() does all the decoding, and
 * ToCharacters() repeats it until the text ends, which works because each call advances by at
 * least one byte.
 */
#include "engine/base/utf8.h"

#include <bit>
#include <cstdint>

namespace Engine {

// `place` must be less than the size of the text. On an error it stays just behind the first byte,
// so decoding resumes with the very next one.
char32_t ReadCharacter(std::string_view text, size_t& place) {
  const uint8_t first = text[place++];
  if (first < 0x80) return first;
  // The leading one bits give the length: 0xE2 is 11100010, so 3 bytes. A stray continuation byte
  // gives 1 and is rejected.
  const int length = std::countl_one(first);
  if (length < 2 || length > 4 || place + length - 1 > text.size()) return U'\uFFFD';
  char32_t character = first & (0x7F >> length);
  for (int i = 0; i < length - 1; ++i) {
    const uint8_t next = text[place + i];
    if (next >> 6 != 0b10) return U'\uFFFD';
    character = character << 6 | (next & 0x3F);
  }
  static constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};  // overlong encodings are invalid
  // Shifted by 11, the surrogates 0xD800 to 0xDFFF all give 0x1B.
  if (character < smallest[length] || character > 0x10FFFF || character >> 11 == 0x1B) return U'\uFFFD';
  place += length - 1;
  return character;
}

std::u32string ToCharacters(std::string_view text) {
  std::u32string characters;
  for (size_t place = 0; place < text.size();) characters += ReadCharacter(text, place);
  return characters;
}

std::string ToUtf8(std::u32string_view characters) {
  std::string text;
  for (const char32_t character : characters) {
    if (character < 0x80) {
      text += static_cast<char>(character);
      continue;
    }
    const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The cast keeps the low byte, here the length marker with the top bits. U+20AC has `more` =
    // 2: 0xE0 | 0x2 is 0xE2, and 0x82 and 0xAC follow.
    text += static_cast<char>(0xFF00 >> (more + 1) | character >> (6 * more));
    for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (character >> (6 * i) & 0x3F));
  }
  return text;
}

}  // namespace Engine
