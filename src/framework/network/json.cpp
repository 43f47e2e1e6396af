/*
 * Reads and writes JSON directly from and to the members of records, without a tree in between.
 * WireMembers holds a table per record type with the key, offset and functions of each member;
 * ReadMembers() and WriteMembers() walk through it, and the functions in it call back into the
 * reader or writer. The reader moves `at` towards `end`, and its methods consume what they accept
 * or throw through Fail(). The writer appends to one growing buffer, in which `written` marks the
 * end.
 */
#include "framework/network/json.h"

#include <algorithm>
#include <charconv>
#include <cstring>

namespace Orsik::Network {

using Engine::DateTime;
using Engine::DateTimeKind;
using Engine::TimeSpan;

// Describes the value that begins with this character, without quoting it.
static std::string KindOf(char first) {
  switch (first) {
    case 0: return "the end";
    case '"': return "a text";
    case '{': return "an object";
    case '[': return "a list";
    case 't': case 'f': return "a truth value";
    case 'n': return "null";
    case ',': case ':': case ']': case '}': return std::string("'") + first + "'";
  }
  return first == '-' || (first >= '0' && first <= '9') ? "a number" : "an unknown character";
}

// Doesn't return, so callers go on without checking. The message gives the kind and position of
// the input, not its content.
void JsonReader::Fail(const std::string& expected) {
  throw JsonParseError("expected " + expected + ", found " + KindOf(Peek()) + " at byte " + std::to_string(at - start));
}

char JsonReader::Peek() {
  while (at < end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t')) ++at;
  // A zero byte in the input also gives 0, which is why Take() and ReadEnd() compare `at` with
  // `end` as well.
  return at < end ? *at : 0;
}
bool JsonReader::Take(char token) {
  if (Peek() != token || at == end) return false;
  ++at;
  return true;
}
bool JsonReader::TakeWord(std::string_view word) {
  Peek();
  // Compares just the beginning: of "nullx" it takes "null", and the x makes the next step fail.
  if (!std::string_view(at, end).starts_with(word)) return false;
  at += word.size();
  return true;
}
bool JsonReader::TakeNull() { return TakeWord("null"); }
void JsonReader::Open(char bracket) {
  if (!Take(bracket)) Fail(KindOf(bracket));
}
bool JsonReader::Next(char closing, bool& isFirst) {
  if (Take(closing)) return false;
  // For "[1,2]" the first call takes no comma, the second takes one, and the third ends the loop
  // at the bracket. After a trailing comma it returns true, and reading the next element then
  // fails at the bracket.
  if (!std::exchange(isFirst, false) && !Take(',')) Fail("',' or " + KindOf(closing));
  return true;
}
void JsonReader::ReadEnd() {
  if (Peek() || at < end) Fail("the end");
}

template <class Int>
void JsonReader::ReadInt(Int& value) {
  // Skips blanks, which from_chars() doesn't accept.
  Peek();
  const auto [next, error] = std::from_chars(at, end, value);
  if (error == std::errc::result_out_of_range) Fail("a number of at most " + std::to_string(8 * sizeof value) + " bits");
  if (error != std::errc()) Fail("a whole number");
  // Stops at the first character that isn't part of a whole number. Of "12.5" it takes 12, and the
  // point is refused by whatever reads next.
  at = next;
}
void JsonReader::Read(int32_t& value) { ReadInt(value); }
void JsonReader::Read(int64_t& value) { ReadInt(value); }
void JsonReader::Read(bool& value) {
  value = TakeWord("true");
  if (!value && !TakeWord("false")) Fail("a truth value");
}
void JsonReader::Read(String& value) {
  // Null and "" stay distinct, and Write() keeps them so.
  if (TakeNull()) value = {};
  else value = std::string(ReadText());
}

static void AppendUtf8(std::string& text, uint32_t code) {
  if (code < 0x80) return text.push_back(static_cast<char>(code));
  const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  // The lead byte has more + 1 high bits set, then the top bits of the code. 0x20AC has more = 2:
  // 0xE0 | 2 gives 0xE2, and the loop appends 0x82 and 0xAC.
  text += static_cast<char>((0xFF00 >> (more + 1) & 0xFF) | code >> 6 * more);
  for (int rest = more; rest--;) text += static_cast<char>(0x80 | (code >> 6 * rest & 0x3F));
}

// The result points into the input or, if the text has escapes, into `decoded`, which the next
// such text overwrites. Callers must copy it or finish with it before they read on.
std::string_view JsonReader::ReadText() {
  const auto readHex = [&] {
    uint32_t code = 0;
    if (end - at < 4 || std::from_chars(at, at + 4, code, 16).ptr != at + 4) Fail("four hexadecimal digits");
    at += 4;
    return code;
  };
  if (!Take('"')) Fail("a text");
  const char* from = at;
  while (at < end && *at != '"' && *at != '\\') ++at;
  if (at < end && *at == '"') return {from, at++};  // no escapes to decode

  decoded.assign(from, at);
  while (at < end && *at != '"') {
    if (*at != '\\') {
      decoded += *at++;
      continue;
    }
    // Two parallel tables: the n at index 5 stands for the line feed at index 5.
    static constexpr std::string_view escapes = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    const auto escape = ++at < end ? escapes.find(*at) : escapes.npos;
    if (escape != escapes.npos) {
      decoded += meanings[escape];
      ++at;
    } else if (Take('u')) {
      uint32_t code = readHex();
      // Characters above 0xFFFF come as two escapes. D83D and DE00 give 0x10000 + (0x3D << 10) +
      // 0x200 = 0x1F600.
      if (code >= 0xD800 && code < 0xDC00 && std::string_view(at, end).starts_with("\\u")) {
        // Position of the second escape. If that is no low surrogate, reading resumes here, so it
        // is decoded as a character of its own.
        const char* const next = at;
        at += 2;
        const uint32_t low = readHex();
        if (low >= 0xDC00 && low < 0xE000) code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
        else at = next;
      }
      AppendUtf8(decoded, code >= 0xD800 && code < 0xE000 ? 0xFFFD : code);  // unpaired surrogate
    } else {
      Fail("an escape");
    }
  }
  if (at == end) Fail("a closing quotation mark");
  ++at;
  return decoded;
}

std::string_view JsonReader::ReadKey() {
  // Unlike ReadText(), leaves escapes undecoded, so the view always points into the input and
  // survives later reads.
  if (!Take('"')) Fail("a key");
  const char* const from = at;
  while (at < end && *at != '"') at += *at == '\\' ? 2 : 1;
  if (at >= end) {
    // The step of 2 over an escape may have passed the end, and Fail() needs a valid position.
    at = end;
    Fail("a closing quotation mark");
  }
  const std::string_view key(from, at++);
  if (!Take(':')) Fail("':'");
  return key;
}

// Iterative, so that deeply nested input can't overflow the stack.
void JsonReader::SkipValue() {
  // For {"a":[1]} it grows to "}]" and shrinks to nothing, which ends the loop. A value without
  // brackets ends it after one round.
  std::string open;  // closing brackets that are still missing
  do {
    const char first = Peek();
    if (!open.empty() && first == open.back()) {
      open.pop_back();
      ++at;
    } else if (!open.empty() && (first == ',' || first == ':')) {
      ++at;
    } else if (first == '{' || first == '[') {
      open += first == '{' ? '}' : ']';
      ++at;
    } else if (first == '"') {
      // The text is dropped, but reading it finds its true end, past any escaped quotes.
      ReadText();
    } else if (first == '-' || (first >= '0' && first <= '9')) {
      while (at < end && std::strchr("+-.0123456789Ee", *at) && *at) ++at;
    } else if (!TakeWord("true") && !TakeWord("false") && !TakeNull()) {
      Fail("a value");
    }
  } while (!open.empty());
}

void JsonReader::ReadMembers(void* record, const WireMembers& wire) {
  const auto& members = wire.all;
  Open('{');
  std::size_t expected = 0;  // index of the next member, if the sender uses the same order
  for (bool isFirst = true; Next('}', isFirst);) {
    Peek();
    const WireMembers::Member* member = expected < members.size() ? &members[expected] : nullptr;
    // Keys are stored as ,"name": so that dropping the comma gives the compact form in the input.
    // One comparison then covers quotes, name and colon. Other spacing or another order falls
    // through to the search.
    if (member && std::string_view(at, end).starts_with(std::string_view(member->key).substr(1))) {
      at += member->key.size() - 1;
    } else {
      const std::string_view key = ReadKey();
      // Strips two characters at each end: ,"id": has 6, and the 2 from index 2 are the name.
      const auto fits = [&](const WireMembers::Member& one) { return std::string_view(one.key).substr(2, one.key.size() - 4) == key; };
      const auto found = std::ranges::find_if(members, fits);
      if (found == members.end()) {
        // Keys without a member are passed over, so a sender may add some. Members without a key
        // keep their value, and of duplicate keys the last one counts.
        SkipValue();
        continue;
      }
      member = &*found;
    }
    // After a gap the guess continues behind the member found: if B is missing from A, B, C, the
    // search finds C and the next guess is the member after it.
    expected = member - members.data() + 1;
    member->read(*this, static_cast<char*>(record) + member->offset);
  }
}

// Accepts "2024-03-01T09:05:07.5+09:00" and its shorter forms, down to the year.
void JsonReader::Read(DateTime& value) {
  if (Peek() != '"') Fail("a date");
  const std::string_view text = ReadText();
  // WithoutQuote() cuts the text at " value:", so both must agree on this wording.
  const auto refuse = [&] { throw Engine::FormatError("invalid datetime format. value:" + std::string(text)); };
  const auto number = [&](std::size_t from, std::size_t length) {
    int result = 0;
    for (std::size_t i = from; i < from + length; ++i) {
      if (i >= text.size() || text[i] < '0' || text[i] > '9') refuse();
      result = 10 * result + (text[i] - '0');
    }
    return result;
  };
  const std::size_t size = text.size();
  if (size != 4 && size != 7 && size != 10 && size < 19) refuse();
  static constexpr std::string_view form = "0000-00-00T00:00:00";
  for (std::size_t i = 0; i < std::min(size, form.size()); ++i) {
    // Checks the separators; the digits are checked by number().
    if (form[i] != '0' && form[i] != text[i]) refuse();
  }
  const int year = number(0, 4), month = size >= 7 ? number(5, 2) : 1, day = size >= 10 ? number(8, 2) : 1;
  if (size < 19) {
    value = DateTime(year, month, day);
    return;
  }
  int64_t ticks = DateTime(year, month, day, number(11, 2), number(14, 2), number(17, 2)).ticks;
  std::size_t place = 19;
  if (place < size && text[place] == '.') {
    // Each digit counts a tenth of the one before: ".25" adds 2 tenths and 5 hundredths of
    // perSecond. Once `unit` has reached 0, further digits are passed over without effect.
    for (int64_t unit = TimeSpan::perSecond / 10; ++place < size && text[place] >= '0' && text[place] <= '9'; unit /= 10) {
      ticks += unit * (text[place] - '0');
    }
  }
  const char zone = place < size ? text[place] : 0;
  if (zone == '+' || zone == '-') {
    if (size < place + 6) refuse();
    const int64_t offset = number(place + 1, 2) * TimeSpan::perHour + number(place + 4, 2) * TimeSpan::perMinute;
    // Subtracting the offset gives UTC: 09:05 with +09:00 is 00:05. The result is then converted
    // to local time, whatever offset was sent.
    value = DateTime(ticks - (zone == '+' ? offset : -offset), DateTimeKind::Utc).ToLocalTime();
  } else {
    value = DateTime(ticks, zone == 'Z' ? DateTimeKind::Utc : DateTimeKind::Unspecified);
  }
}

std::string WithoutQuote(const std::exception& failure) {
  const std::string text = failure.what();
  // Without that marker find() returns npos, and the whole text is kept.
  return text.substr(0, text.find(" value:"));
}

// Returns room for `length` bytes at the end. The caller fills it and advances `written` itself.
// The pointer is valid until the next call, which may move the buffer.
char* JsonWriter::Reserve(std::size_t length) {
  if (size - written < length) {
    // Doubling keeps the number of moves low for long output; an empty buffer asked for 20 bytes
    // gets 276.
    size = 2 * size + length + 256;
    char* const grown = static_cast<char*>(std::realloc(buffer.get(), size));
    // After a failed realloc() the old block still exists and stays owned by `buffer`.
    if (!grown) throw std::bad_alloc();
    (void)buffer.release();
    // realloc() has already disposed of the old block, so it had to be released first, or this
    // would free it a second time.
    buffer.reset(grown);
  }
  return buffer.get() + written;
}
void JsonWriter::Put(std::string_view part) {
  std::memcpy(Reserve(part.size()), part.data(), part.size());
  written += part.size();
}

void JsonWriter::Write(int64_t value) {
  // The longest value, -9223372036854775808, has exactly 20 characters, so to_chars() can't run
  // out of room.
  char* const digits = Reserve(20);
  written += std::to_chars(digits, digits + 20, value).ptr - digits;
}

void JsonWriter::Write(const String& value) {
  if (value.IsNull()) return Put("null");
  Put("\"");
  const char* const end = value.data() + value.size();
  for (const char* from = value.data();;) {
    // Bytes of UTF-8 sequences are negative where char is signed; `one >= 0` keeps them from being
    // taken for control characters.
    const char* const special = std::find_if(from, end, [](char one) { return (one >= 0 && one < ' ') || one == '"' || one == '\\'; });
    Put({from, special});
    if (special == end) break;
    static constexpr std::string_view plain = "\"\\\b\t\n\f\r", escaped = "\"\\btnfr", digits = "0123456789abcdef";
    if (const auto known = plain.find(*special); known != plain.npos) Put({"\\", 1}), Put(escaped.substr(known, 1));
    else Put(*special < 16 ? "\\u000" : "\\u001"), Put(digits.substr(*special % 16, 1));
    from = special + 1;
  }
  Put("\"");
}

void JsonWriter::Write(const DateTime& value) {
  char form[] = "\"0000-00-00T00:00:00.0000000+00:00\"";
  const auto put = [&](int place, int length, int64_t number) {
    // Fills from the right with leading zeros: month 3 puts 3 at position 7 and 0 at position 6.
    for (; length--; number /= 10) form[place + length] = static_cast<char>('0' + number % 10);
  };
  put(1, 4, value.Year());
  put(6, 2, value.Month());
  put(9, 2, value.Day());
  put(12, 2, value.Hour());
  put(15, 2, value.Minute());
  put(18, 2, value.Second());
  const int64_t fraction = value.ticks % TimeSpan::perSecond;
  put(21, 7, fraction);
  // 20 characters reach to the seconds, 28 to the end of the fraction, which is left out if it is
  // zero.
  Put({form, fraction ? 28u : 20u});
  if (value.kind == DateTimeKind::Utc) Put("Z");
  if (value.kind == DateTimeKind::Local) {
    const int64_t offset = Engine::deviceZone.ticks;
    // For an offset of -3:30 the sign is written here, and the absolute value gives 03 and 210 %
    // 60 = 30. An unspecified kind gets no suffix, and Read() takes that as unspecified again.
    form[28] = offset < 0 ? '-' : '+';
    put(29, 2, std::abs(offset) / TimeSpan::perHour);
    put(32, 2, std::abs(offset) / TimeSpan::perMinute % 60);
    Put({form + 28, 6});
  }
  Put("\"");
}

void JsonWriter::WriteMembers(const void* record, const WireMembers& members) {
  // An index, not a pointer, because the buffer may move meanwhile. There must be at least one
  // member, whose comma makes room for the bracket.
  const std::size_t start = written;
  for (const auto& member : members.all) {
    Put(member.key);
    member.write(*this, static_cast<const char*>(record) + member.offset);
  }
  buffer.get()[start] = '{';  // replaces the first comma
  Put("}");
}

WireMembers::WireMembers(const void* record, std::initializer_list<WireMember> members, std::string_view names, bool areKeys) {
  for (const WireMember& one : members) {
    // Measured on one sample record, the distance holds for every object of its type.
    const std::size_t offset = static_cast<const char*>(one.place) - static_cast<const char*>(record);
    Member& member = all.emplace_back(Member{offset, one.read, one.write, {}});
    // `names` lists the members in the same order, separated by commas; the last has no comma
    // after it, hence the limit to size().
    const std::size_t comma = std::min(names.find(','), names.size());
    std::string_view name = names.substr(0, comma);
    names.remove_prefix(std::min(comma + 1, names.size()));
    name.remove_prefix(name.find_first_not_of(' '));
    member.key = ",\"";
    char before = '_';
    for (const char one : name) {  // SkillId1 becomes "skill_id_1"
      const auto isDigit = [](char any) { return any >= '0' && any <= '9'; };
      const bool isCapital = one >= 'A' && one <= 'Z';
      // A digit gets an underscore only at the start of its run, so Level10 becomes "level_10".
      // Names given as keys stay unchanged.
      if (!areKeys && before != '_' && (isCapital || (isDigit(one) && !isDigit(before)))) member.key += '_';
      member.key += static_cast<char>(!areKeys && isCapital ? one - 'A' + 'a' : one);
      before = one;
    }
    member.key += "\":";
  }
}

}  // namespace Orsik::Network
