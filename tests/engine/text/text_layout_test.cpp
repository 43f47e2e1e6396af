/*
 * Checks how marked-up text becomes characters with styles, and how these are laid out in a box.
 * ReadMarkup() is tested alone, while TextLayout is built from a text and a style, placed in a
 * rectangle, and then asked for glyphs, carets and links. The expected numbers follow from the
 * full-width characters, which are as wide as the font size. y points up, so later lines have
 * smaller values.
 */
#include "engine/text/text_layout.h"

#include <gmock/gmock.h>

#include "engine/base/utf8.h"

using namespace Engine;
using testing::ElementsAreArray;

static TextStyle Plain(float size) {
  TextStyle style;
  style.fontSize = size;
  return style;
}

static std::string PlainText(const MarkedText& text) {
  std::u32string characters;
  for (auto& character : text.characters) characters += character.code;
  // ReadMarkup() adds one character after the text, which isn't part of what is shown.
  characters.pop_back();
  return ToUtf8(characters);
}

// Finds the lines from outside: wherever the caret's y differs from that of the character before,
// a new line begins. A line break belongs to the line it ends but is left out of the result, so an
// empty line appears as "".
static std::vector<std::string> LinesOf(const std::string& text, float width) {
  TextLayout layout(text, Plain(10));
  layout.Place({0, 0, width, 0});
  const std::u32string characters = ToCharacters(PlainText(ReadMarkup(text, {})));
  std::vector<std::string> lines(1);
  for (int i = 0; i < layout.Length(); ++i) {
    if (i > 0 && layout.Caret(i).y != layout.Caret(i - 1).y) lines.emplace_back();
    if (characters[i] != '\n') lines.back() += ToUtf8({&characters[i], 1});
  }
  return lines;
}

// Characters are 10 wide, Latin ones about half of that.
TEST(TextLayout, BreaksLines) {
  // At width 40, four characters fit. In the second case the fifth is a comma, which may not begin
  // a line, so the character before it moves down too. In the last case the reading takes no room
  // of its own: the word's 20 and the following 10 fill the 30 exactly.
  const struct { std::string text; float width; std::vector<std::string> lines; } cases[] = {
      {"雨上がりの夜", 40, {"雨上がり", "の夜"}},
      {"雨上がり、夜", 40, {"雨上が", "り、夜"}},
      {"待った！？うん", 40, {"待っ", "た！？う", "ん"}},
      {"彼の「来た」", 30, {"彼の", "「来", "た」"}},
      {"英字と数字だけで、あと三文字です。", 110, {"英字と数字だけで、", "あと三文字です。"}},  // breaks at the end of a clause
      {"雨、上がりの夜です", 60, {"雨、上がりの", "夜です"}},                                // unless the line would be too short
      {"雨の、上がりの夜", 70, {"雨の、", "上がりの夜"}},                                    // a short line, to avoid a single leftover character
      {"最後にダメージを与える", 100, {"最後にダメージを", "与える"}},  // breaks between phrases
      {"大きな夜のダメージを与える", 70, {"大きな夜のダ", "メージを与える"}},  // unless that needs an additional line
      {"カード", 20, {"カー", "ド"}},
      {"あれ……夜", 30, {"あ", "れ……", "夜"}},
      {"HP100を回復", 45, {"HP100を", "回復"}},
      {"残りHP1,250", 50, {"残り", "HP1,250"}},
      {"neon street", 45, {"neon ", "street"}},
      {"夜　　　　夜", 20, {"夜　　　　", "夜"}},  // trailing spaces may exceed the width
      {"ああああ", 5, {"あ", "あ", "あ", "あ"}},   // narrower than a character
      {"雨\n\n夜<br>光", 100, {"雨", "", "夜", "光"}},
      {"この<space=0em>漢字<space=-7em><voffset=1em><size=50%>かんじ</size></voffset><space=1em>は", 30, {"この", "漢字かんじは"}},
  };
  for (auto& [text, width, lines] : cases) EXPECT_THAT(LinesOf(text, width), ElementsAreArray(lines)) << text;

  // A word without any place to break is split wherever the width is used up. The 0.01 allows for
  // rounding.
  for (auto& line : LinesOf("supercalifragilistic", 30)) EXPECT_LE(TextLayout(line, Plain(10)).Measure().x, 30.01f);
}

TEST(Markup, RemovesTagsAndKeepsText) {
  // Only complete, known tags with valid values disappear. Others stay as text, so the player sees
  // what was written. A closing </b> without its opening tag vanishes as well, and tags may close
  // in another order than they were opened.
  const struct { const char *text, *shown; } cases[] = {
      {"<b>太</b>字", "太字"},
      {"<color=#F00><size=20>a</color></size>b", "ab"},
      {"a<br>b<space=-2em>c", "a\nbc"},
      {"<link=\"https://example.com/?a=b\">c</link>", "c"},
      {"</b>a", "a"},
      {"<<b>>", "<>"},
      {"1 < 2 > 0", "1 < 2 > 0"},
      {"<i>a</i>", "<i>a</i>"},
      {"<color=red", "<color=red"},
      {"<color=nothing>a", "<color=nothing>a"},
      {"<color=#12345>a", "<color=#12345>a"},
      {"<size=0><size=-4><size=9e9><size=nan><size=4cm><size>", "<size=0><size=-4><size=9e9><size=nan><size=4cm><size>"},
      {"</br></b=1></>", "</br></b=1></>"},
      {"<", "<"},
  };
  for (auto& [text, shown] : cases) EXPECT_EQ(PlainText(ReadMarkup(text, {})), shown);
  EXPECT_EQ(PlainText(ReadMarkup("<b>a", {}, false)), "<b>a");
}

TEST(Markup, StylesTheTextBetweenTags) {
  // Colours and sizes are nested separately: </size> leaves the colour alone, and </color> returns
  // to the colour before it, or to none at "c". 50% of 20 is 10.
  const MarkedText text = ReadMarkup("<color=#F00>a<size=50%>b</color>c<color=#00FF0080>d<color=blue>e</color>f</size>g", {20});
  const Color red{1, 0, 0}, blue{0, 0, 1}, halfGreen{0, 1, 0, 128 / 255.0f};
  const struct { float size; std::optional<Color> color; } expected[] = {
      {20, red}, {10, red}, {10, {}}, {10, halfGreen}, {10, blue}, {10, halfGreen}, {20, halfGreen}};
  for (int i = 0; i < 7; ++i) {
    const CharacterStyle& style = text.styles[text.characters[i].style];
    EXPECT_EQ(style.size, expected[i].size) << i;
    EXPECT_EQ(style.color, expected[i].color) << i;
  }
}

// Ruby text in messages: a negative space moves back over the word, then its reading follows above it, at half size.
// 1em is a quarter of a character here.
TEST(TextLayout, CentersReadingsOverTheirWords) {
  const struct { int word, reading; const char* text; } cases[] = {
      {2, 3, "<space=0em>漢字<space=-7em><voffset=1em><size=50%><mspace=4em>かんじ</size></voffset></mspace><space=1em>。"},
      {1, 3, "<space=1em>東<space=-5em><voffset=1em><size=50%><mspace=4em>ひがし</size></voffset></mspace><space=0em>。"},
  };
  for (auto& [word, reading, text] : cases) {
    TextLayout layout(text, Plain(40));
    layout.Place({0, 0, 500, 100});
    const float first = layout.Caret(0).x, small = layout.Caret(word).x, after = layout.Caret(word + reading).x;
    // Both sides are the centre: of the word, with 20 as half a character, and of the reading,
    // with 10. For the first text, 0 + 40 = 10 + 30; for the second, whose reading is wider than
    // its word, 10 + 20 = 0 + 30.
    EXPECT_FLOAT_EQ(first + word * 20, small + reading * 10);
    EXPECT_FLOAT_EQ(after, 40.0f * word + (word == 1 ? 20 : 0));  // the text continues after the wider of the two
    EXPECT_GT(layout.Glyphs()[word].position.y, layout.Glyphs()[0].position.y + 30);
  }
}

TEST(TextLayout, ShrinksOrTruncatesToFitItsBox) {
  // 18 characters of 30 are 540 wide on one line. Wrapped, they need six lines of 45, which is 270
  // high, so the box of 100 by 80 is too small either way.
  const std::string text = "説明が長すぎて、箱に収まらないときは";
  for (const bool wraps : {false, true}) {
    for (const Overflow overflow : {Overflow::Shrink, Overflow::Ellipsis}) {
      TextStyle style = Plain(30);
      style.wraps = wraps;
      style.overflow = overflow;
      TextLayout layout(text, style);
      layout.Place({-50, -40, 100, 80});
      ASSERT_FALSE(layout.Glyphs().empty());
      for (auto& glyph : layout.Glyphs()) {
        EXPECT_GE(glyph.position.x, -50.1f);
        EXPECT_LE(glyph.position.x + glyph.size, 50.1f);
        // A glyph reaches from 0.12 of its size below its position to 0.88 above it.
        EXPECT_GE(glyph.position.y - 0.12f * glyph.size, -40.1f);
        EXPECT_LE(glyph.position.y + 0.88f * glyph.size, 40.1f);
      }
      // Shrinking keeps every character; an ellipsis replaces some of them.
      EXPECT_EQ(layout.Glyphs().size() == ToCharacters(text).size(), overflow == Overflow::Shrink);
    }
  }

  TextLayout layout(text, Plain(30));  // the measured width is sufficient
  layout.Place({0, 0, layout.Measure().x, 0});
  EXPECT_EQ(layout.LineCount(), 1);

  TextStyle spread = Plain(30);
  spread.letterSpacing = 10;
  // The spacing is also added after the last character: 3 * (30 + 10) = 120.
  EXPECT_FLOAT_EQ(TextLayout("雨の街", spread).Measure().x, 3 * 40);
}

static bool AreNear(const Rect& a, const Rect& b) {
  return Vec2{a.x - b.x, a.y - b.y}.Length() + Vec2{a.width - b.width, a.height - b.height}.Length() < 0.001f;
}

TEST(TextLayout, AlignsLinesInTheirBox) {
  TextStyle style = Plain(20);
  style.align = Align::Right;
  style.verticalAlign = VerticalAlign::Bottom;
  TextLayout layout("夜の\n雨", style);
  layout.Place({10, 10, 100, 100});
  // The right side is at 110, so two characters of 20 begin at 70. The lower line stands on the
  // bottom at 10, and this one 30 above it.
  EXPECT_TRUE(AreNear(layout.Caret(0), {70, 40, 0, 20}));  // the line height is 1.5 times the font size
  EXPECT_TRUE(AreNear(layout.Caret(3), {90, 10, 0, 20}));

  style.align = Align::Center;
  style.verticalAlign = VerticalAlign::Middle;
  TextLayout point("夜の", style);
  point.Place({5, 5, 0, 0});
  // A box without a size acts as a point: the text of 40 by 20 is centred on 5,5.
  EXPECT_TRUE(AreNear(point.Caret(0), {-15, -5, 0, 20}));
}

TEST(TextLayout, FindsCaretsAndLinks) {
  TextLayout layout("路地<link=a>の奥</link>で\n<link=b>Wait</link>", Plain(20));
  layout.Place({0, 0, 300, 100});
  for (int i = 0; i <= layout.Length(); ++i) {
    const Rect caret = layout.Caret(i);
    EXPECT_EQ(layout.CaretNear(caret.Center()), i);
  }
  // Far to the right of the first line, the caret goes before its line break, which is character
  // 5, and not to the start of the next line.
  EXPECT_EQ(layout.CaretNear({999, layout.Caret(0).y + 5}), 5);
  EXPECT_EQ(layout.CaretNear({999, -999}), layout.Length());

  const auto linkAfter = [&](int character) {
    // A point 3 to the right of a caret lies within the character that follows it.
    const std::string* link = layout.LinkAt(layout.Caret(character).Center() + Vec2{3, 0});
    return link ? *link : "none";
  };
  EXPECT_EQ(linkAfter(1), "none");
  EXPECT_EQ(linkAfter(2), "a");
  EXPECT_EQ(linkAfter(3), "a");
  EXPECT_EQ(linkAfter(4), "none");
  EXPECT_EQ(linkAfter(6), "b");
  EXPECT_EQ(linkAfter(10), "none");
  EXPECT_EQ(layout.LinkAt({45, 300}), nullptr);
}

// Combining marks, ligatures, and characters that no font has.
TEST(TextLayout, HasACaretForEveryCharacter) {
  TextLayout layout("か\u3099――\U0001F600fi\xFF\u200B", Plain(20));
  layout.Place({0, 0, 500, 50});
  // The combining mark, the invalid byte and the zero-width space count as one character each, and
  // so do "f" and "i" even if a font joins them.
  ASSERT_EQ(layout.Length(), 9);
  for (int i = 0; i < layout.Length(); ++i) EXPECT_LE(layout.Caret(i).x, layout.Caret(i + 1).x) << i;
  // The mark adds no width: 20 for the first character with its mark, and 40 for the two dashes.
  EXPECT_FLOAT_EQ(layout.Caret(4).x, 60);
}
