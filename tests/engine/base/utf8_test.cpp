#include "engine/base/utf8.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Utf8, ReadsAndWritesCharactersOfEveryLength) {
  const std::string text = "a\u00E9\u3042\U0001F600";
  EXPECT_EQ(ToCharacters(text), U"a\u00E9\u3042\U0001F600");
  EXPECT_EQ(ToUtf8(ToCharacters(text)), text);
}

TEST(Utf8, ReplacesEachInvalidByte) {
  const struct { std::string_view text; std::u32string expected; } cases[] = {
      {"\x80z", U"\uFFFDz"},                      // continuation byte without a lead byte
      {"\xE3\x81", U"\uFFFD\uFFFD"},              // truncated sequence
      {"\xE3z", U"\uFFFDz"},                      // lead byte without a continuation
      {"\xC0\xAF", U"\uFFFD\uFFFD"},              // overlong encoding
      {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},    // UTF-16 surrogate
      {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},  // above U+10FFFF
      {"\xFF", U"\uFFFD"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(ToCharacters(text), expected);
}
