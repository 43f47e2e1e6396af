/*
 * Parses JSON text into a struct and writes it back, so that most checks compare text with text.
 * The expected output is the text of an unset struct with one fragment replaced, which means that
 * a case names only the field it is about and still proves that the other fields keep their
 * defaults. Invalid input is checked by the exact message and byte position, and dates that can't
 * be read by the exception types of the engine.
 */
#include "framework/network/json.h"

#include <gtest/gtest.h>

using namespace Orsik::Network;
using Engine::DateTime;
using Engine::DateTimeKind;

namespace {

struct Inner {
  int32_t CategoryId{};
  WIRE(CategoryId)
};
struct Sample {
  int32_t Id{};
  int64_t SkillId1{};
  bool IsRule{};
  String Name;
  DateTime StartAt;
  std::optional<int32_t> WinRate;
  std::optional<DateTime> LoginAt;
  Record<Inner> Inside;
  List<Inner> Rows;
  List<int64_t> Ids;
  List<List<Inner>> Drops;
  // The order of this list is the order of the keys in the texts below. Each key is derived from
  // the field's name, so SkillId1 must become skill_id_1.
  WIRE(Id, SkillId1, IsRule, Name, StartAt, WinRate, LoginAt, Inside, Rows, Ids, Drops)
};

// The text of a Sample that got no values. Names, records and lists are null here, which is not
// the same as empty: full has "ids":[] and must keep it.
const std::string unset =
    R"({"id":0,"skill_id_1":0,"is_rule":false,"name":null,"start_at":"0001-01-01T00:00:00","win_rate":null,"login_at":null,)"
    R"("inside":null,"rows":null,"ids":null,"drops":null})";
// 9007199254740993 is 2^53 + 1, which a double can't represent, so the round trip fails if whole
// numbers pass through floating point. The null inside drops must stay an element of the outer
// list.
const std::string full =
    R"({"id":-5,"skill_id_1":9007199254740993,"is_rule":true,"name":"夜\t\"\\/","start_at":"2024-03-01T09:05:07Z",)"
    R"("win_rate":3,"login_at":"2024-03-01T09:05:07.5000000+09:00","inside":{"category_id":1},)"
    R"("rows":[{"category_id":2},{"category_id":3}],"ids":[],"drops":[[{"category_id":4}],null]})";

std::string Again(std::string_view text) { return ToJson(FromJson<Sample>(text)); }
// Replaces the first occurrence only. The part has to occur in the text, otherwise find returns
// npos and replace throws std::out_of_range. An empty part is found at 0, so two empty strings
// leave the text as it is.
std::string ReplaceAll(std::string text, const std::string& part, const std::string& by) {
  return text.replace(text.find(part), part.size(), by);
}

}  // namespace

TEST(Json, KeepsAllValuesInARoundTrip) {
  for (const auto& text : {unset, full, std::string("null")}) EXPECT_EQ(Again(text), text);
}

TEST(Json, ReadsUnusualButValidInput) {
  // Each input must give the unset text with before replaced by after. A null row is dropped from
  // its list, half of a surrogate pair becomes U+FFFD, and a date may end after its year, month or
  // day. Of eight decimals the last is cut off, not rounded. An offset is converted: 00:05:07 at
  // -01:30 is 01:35:07 UTC, which is written as 10:35:07+09:00.
  const struct { const char *text, *before, *after; } cases[] = {
      {"{}", "", ""},
      {" { \"id\" :\t7 ,\r\n\"name\":null } ", R"("id":0)", R"("id":7)"},
      {R"({"name":null,"id":7})", R"("id":0)", R"("id":7)"},
      {R"({"id":1,"id":7})", R"("id":0)", R"("id":7)"},                                  // duplicate keys: the last one wins
      {R"({"new":{"a":[1,{"b":"]}"}],"c":null},"id":7})", R"("id":0)", R"("id":7)"},     // unknown keys are skipped with their values
      {R"({"ID":1,"i\u0064":1,"a\"b":1,"id":7})", R"("id":0)", R"("id":7)"},             // keys are compared byte by byte
      {R"({"ids":[1],"ids":[2,3]})", R"("ids":null)", R"("ids":[2,3])"},
      {R"({"rows":[null,{"category_id":2}]})", R"("rows":null)", R"("rows":[{"category_id":2}])"},
      {R"({"name":"\u3042\ud83d\ude00\ud83d\/\b"})", R"("name":null)", "\"name\":\"あ😀\uFFFD/\\b\""},
      {"{\"name\":\"\x01\v\"}", R"("name":null)", R"("name":"\u0001\u000b")"},
      {R"({"start_at":"2024"})", "0001-01-01T", "2024-01-01T"},
      {R"({"start_at":"2024-03"})", "0001-01-01T", "2024-03-01T"},
      {R"({"start_at":"2024-03-01"})", "0001-01-01T", "2024-03-01T"},
      {R"({"start_at":"2024-03-01T09:05:07.12345678Z"})", "0001-01-01T00:00:00", "2024-03-01T09:05:07.1234567Z"},
      {R"({"start_at":"2024-03-01T00:05:07-01:30"})", "0001-01-01T00:00:00", "2024-03-01T10:35:07+09:00"},
      {R"({"start_at":"2024-03-01T00:05:07 or so"})", "0001-01-01T00:00:00", "2024-03-01T00:05:07"},
  };
  for (auto& [text, before, after] : cases) EXPECT_EQ(Again(text), ReplaceAll(unset, before, after)) << text;
}

TEST(Json, RejectsInvalidInput) {
  // Positions count bytes from 0 and point to the start of what was found: in {"id":"5"} the value
  // starts at 6. A whole number ends before a point or an exponent, so 1.5 fails at byte 7, where
  // a comma or brace should follow. 2147483648 is one more than an int32_t can hold.
  const struct { const char *text, *message; } cases[] = {
      {"", "expected an object, found the end at byte 0"},
      {"[]", "expected an object, found a list at byte 0"},
      {R"({"id":"5"})", "expected a whole number, found a text at byte 6"},
      {R"({"id":null})", "expected a whole number, found null at byte 6"},
      {R"({"id":+1})", "expected a whole number, found an unknown character at byte 6"},
      {R"({"id":-})", "expected a whole number, found a number at byte 6"},
      {R"({"id":1.5})", "expected ',' or '}', found an unknown character at byte 7"},
      {R"({"id":1e3})", "expected ',' or '}', found an unknown character at byte 7"},
      {R"({"id":2147483648})", "expected a number of at most 32 bits, found a number at byte 6"},
      {R"({"is_rule":1})", "expected a truth value, found a number at byte 11"},
      {R"({"name":5})", "expected a text, found a number at byte 8"},
      {R"({"name":"secret)", "expected a closing quotation mark, found the end at byte 15"},
      {R"({"name":"\x"})", "expected an escape, found an unknown character at byte 10"},
      {R"({"start_at":null})", "expected a date, found null at byte 12"},
      {R"({"id":1,})", "expected a key, found '}' at byte 8"},
      {R"({"id":1 "name":null})", "expected ',' or '}', found a text at byte 8"},
      {R"({"ids":[1,]})", "expected a whole number, found ']' at byte 10"},
      {R"({"new":[1})", "expected a value, found '}' at byte 9"},
      {R"({"new":hello})", "expected a value, found an unknown character at byte 7"},
      {R"({"id":1)", "expected ',' or '}', found the end at byte 7"},
      {"{} {}", "expected the end, found an object at byte 3"},
  };
  for (auto& [text, message] : cases) {
    try {
      FromJson<Sample>(text);
      // Reached only if the parser accepted the text. An exception of another type isn't caught
      // here and fails the whole test.
      ADD_FAILURE() << text;
    } catch (const JsonParseError& failure) {
      EXPECT_STREQ(failure.what(), message);
    }
  }
  // These are valid JSON texts, so the failure comes from reading the date, and its message quotes
  // the value instead of a byte position.
  for (const std::string date : {"2024-03-01 03", "2024-03-01 03:04:05", "2024/03/01", "2024-03-01T03:04:05+9", "", "99999"}) {
    try {
      FromJson<Sample>(R"({"start_at":")" + date + "\"}");
      ADD_FAILURE() << date;
    } catch (const Engine::FormatError& failure) {
      EXPECT_EQ(failure.what(), "invalid datetime format. value:" + date);
    }
  }
  // This date has the right format, but 2023 is no leap year, so it fails with a different
  // exception than a malformed one.
  EXPECT_THROW(FromJson<Sample>(R"({"start_at":"2023-02-29"})"), Engine::OutOfRange);
}
