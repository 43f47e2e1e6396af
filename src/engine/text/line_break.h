#pragma once

namespace Engine {

// Written in squares, without blanks between words: kana, kanji, full-width forms, and symbols that stand among them.
bool IsJapanese(char32_t character);

// Whether a line may end between these two.
bool MayBreak(char32_t before, char32_t after);

}  // namespace Engine
