/*
 * Checks how values are put into text through placeholders such as {0:N0}. The part after the
 * colon selects a standard form or a custom pattern for a number, date or time span. Tables list
 * the expected text, and malformed patterns must throw a FormatError.
 */
#include "engine/base/format.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"

using namespace Engine;

NAMED_ENUM(Season, Spring = 1, Summer)

TEST(Format, FillsPlaceholders) {
  const std::string name = "ルカ";
  // Doubled braces stand for one literal brace, so "{{{0}}}" is a placeholder between two of them.
  EXPECT_EQ(Format("{1}の{0}は{{{0}}}", 12, name), "ルカの12は{12}");
  EXPECT_EQ(Format("", 1), "");
  // A number form has no effect on text, and an enum member shows its name.
  EXPECT_EQ(Format("{0:N0} {1}", "text", Season::Summer), "text Summer");
  // An index without an argument, unmatched braces, a malformed index, an unknown form, too many
  // decimals and an open quotation mark.
  for (auto wrong : {"{1}", "{0", "0}", "{}", "{-1}", "{a}", "{0 }", "{0:Q1}", "{0:N100}", "{0:'a}"})
    EXPECT_THROW(Format(wrong, 1), FormatError) << wrong;
}

TEST(Format, ShowsNumbers) {
  // Halves round away from zero: 0.5 becomes 1 and -2.25 becomes -2.3. Sections split by ";" serve
  // positive, negative and zero values, and zero is decided after rounding, so 0.04 with one
  // decimal takes the third. An empty negative section falls back to the first with a minus sign.
  const struct {
    std::string_view form;
    FormatArgument number;
    std::string_view expected;
  } cases[] = {
      {"", INT64_MIN, "-9223372036854775808"},
      {"", 0.1f, "0.1"},
      {"", 0.1 + 0.2, "0.3"},
      {"", -0.0, "0"},
      {"", 1234567.0f, "1234567"},
      {"N0", 1234567, "1,234,567"},
      {"N0", -999, "-999"},
      {"N", 999.995, "1,000.00"},
      {"F0", 0.5, "1"},
      {"F0", 0.49, "0"},
      {"F0", -0.4, "0"},
      {"F1", 0.15f, "0.2"},
      {"F1", -2.25, "-2.3"},
      {"f2", 0.004, "0.00"},
      {"f2", 0.0999, "0.10"},
      {"F3", 1e-9, "0.000"},
      {"F1", 1e20, "100000000000000000000.0"},
      {"D3", -7, "-007"},
      {"X2", 10, "0A"},
      {"x", 255, "ff"},
      {"000", 7, "007"},
      {"000", 12345, "12345"},
      {"0.00", 0.5, "0.50"},
      {"0.0#", 1.25, "1.25"},
      {"0.##", 3.0f, "3"},
      {"#.#", 0.25, ".3"},
      {"#,0", 0, "0"},
      {"#,0", 1234567, "1,234,567"},
      {"#,##0.0", -1234.56, "-1,234.6"},
      {"0,000", 7, "0,007"},
      {"+#;-#;#", 15, "+15"},
      {"+#;-#;#", -15, "-15"},
      {"+#;-#;#", 0, ""},
      {"+#,0;-#,0;±0", 0.3, "±0"},
      {"0;なし", -3, "なし"},
      {"0.0;;なし", 0.04, "なし"},
      {"0.0;;なし", -3, "-3.0"},
      {"0%", 0.125, "13%"},
      {"'残り;'0\\;", 4, "残り;4;"},
      {"第0回", 3, "第3回"},
  };
  for (auto& [form, number, expected] : cases) EXPECT_EQ(ToText(number, form), expected) << form;
}

TEST(Format, ShowsTimes) {
  const DateTime time{2024, 3, 5, 7, 8, 9, 45};
  EXPECT_EQ(Format("{0:yyyy/MM/dd HH:mm}～{0:M月d日 H時}", time), "2024/03/05 07:08～3月5日 7時");
  // Quoted or escaped letters are copied: 'mm' and \m give "mmm", and only then follow the
  // seconds.
  EXPECT_EQ(ToText(time, "yyMMdd'mm'\\mss.fff"), "240305mmm09.045");
  EXPECT_EQ(ToText(time), "2024/03/05 07:08:09");

  const auto span = TimeSpan::FromDays(1) + TimeSpan::FromSeconds(2 * 3600 + 3 * 60 + 4);
  EXPECT_EQ(Format("あと{0:d}日{0:h}時間 {0:mm\\:ss}", span), "あと1日2時間 03:04");
  EXPECT_EQ(ToText(span), "1.02:03:04");
  // A custom pattern shows a span without its sign.
  EXPECT_EQ(ToText(TimeSpan::FromMinutes(-90), "h:mm"), "1:30");

  for (auto wrong : {"yyy", "hh", "'a", "q", "\\"}) EXPECT_THROW(ToText(time, wrong), FormatError) << wrong;
  EXPECT_THROW(ToText(span, "yyyy"), FormatError);
}
