#pragma once

namespace Engine {

// Returns true for kana, kanji, full-width forms and the symbols used with them: all have the same width, and no spaces between words.
bool IsJapanese(char32_t character);

// Returns true if a line may end between these two characters.
bool MayBreak(char32_t before, char32_t after);

}  // namespace Engine
