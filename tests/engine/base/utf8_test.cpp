#include "engine/base/utf8.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Utf8, ReadsEveryLengthAndWritesItAgain) {
  const std::string text = "a\u00E9\u3042\U0001F600";
  EXPECT_EQ(ToCharacters(text), U"a\u00E9\u3042\U0001F600");
  EXPECT_EQ(ToUtf8(ToCharacters(text)), text);
}

TEST(Utf8, ReplacesEachByteThatIsNoText) {
  const struct { std::string_view text; std::u32string expected; } cases[] = {
      {"\x80z", U"\uFFFDz"},                      // continues nothing
      {"\xE3\x81", U"\uFFFD\uFFFD"},              // cut off
      {"\xE3z", U"\uFFFDz"},                      // goes on as something else
      {"\xC0\xAF", U"\uFFFD\uFFFD"},              // longer than needed
      {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},    // half a pair of another encoding
      {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},  // beyond the last character
      {"\xFF", U"\uFFFD"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(ToCharacters(text), expected);
}
