/*
 * Turns numbers, dates and time spans into text according to format strings. FormatAll() cuts out
 * the placeholders, and the public ToText() picks the overload for the type held by the argument.
 * Except for plain, D and X output, numbers become a Decimal, a string of digits that is rounded
 * and then laid out as Places demands. Dates and time spans go through ShowPattern(), which asks a
 * callback for the value of each run of letters. Malformed formats end in Refuse(), which throws.
 */
#include "engine/base/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <vector>

#include "engine/base/error.h"

namespace Engine {
namespace {

[[noreturn]] void Refuse(std::string_view form) { throw FormatError("The format \"" + std::string(form) + "\" doesn't fit."); }

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

// The whole text must be a number from 0 to 99. Empty text is refused too, so "{}" is an error.
int ParseCount(std::string_view text, std::string_view form) {
  int count = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
  if (error != std::errc() || end != text.data() + text.size() || count < 0 || count > 99) Refuse(form);
  return count;
}

// Decimal digits of a number. The first `whole` of them are the integer part.
struct Decimal {
  bool negative = false;
  std::string digits;
  // Can be negative or exceed the number of digits: 0.05 has the digits "500..." and whole = -1.
  // At() supplies the zeros on both sides.
  int whole = 0;

  explicit Decimal(int64_t number) : negative(number < 0), digits(std::to_string(number)) {
    // Cutting the sign off the text instead of negating the number also works for the smallest
    // int64_t, which has no positive counterpart.
    if (negative) digits.erase(0, 1);
    whole = static_cast<int>(digits.size());
  }

  // Keeps only the digits that are significant for the type, so that Round() sees 0.15 as an exact half.
  Decimal(double number, int precision) : negative(number < 0) {
    char text[40]{};  // zero-terminated for atoi()
    // One digit before the point and precision - 1 behind it: 1234.5 with precision 7 gives
    // "1.234500e+03", thus the digits "1234500" and whole = 4.
    auto end = std::to_chars(text, text + sizeof text, std::abs(number), std::chars_format::scientific, precision - 1).ptr;
    char* exponent = std::find(text, end, 'e') + 1;
    digits.assign(1, text[0]).append(text + 2, exponent - 1);
    whole = std::atoi(exponent) + 1;
  }

  // Rounds half away from zero on the digits themselves. 9.96 to one decimal keeps "99" and sees a
  // 6, so both nines turn to 0, a 1 is put in front and `whole` grows to 2: 10.0. If `kept` is
  // negative, the number is too small to round up and no digits remain, which counts as zero.
  void Round(int decimals) {
    const int kept = whole + decimals;
    if (kept >= static_cast<int>(digits.size())) return;
    const bool up = kept >= 0 && digits[kept] >= '5';
    digits.resize(std::max(kept, 0));
    if (up) {
      int at = kept;
      while (at > 0 && digits[at - 1] == '9') digits[--at] = '0';
      if (at > 0) {
        ++digits[at - 1];
      } else {
        digits.insert(0, 1, '1');
        ++whole;
      }
    }
    // Keeps -0.4 from being shown as "-0".
    if (IsZero()) negative = false;
  }

  bool IsZero() const { return digits.find_first_not_of('0') == std::string::npos; }
  char At(int place) const { return place >= 0 && place < static_cast<int>(digits.size()) ? digits[place] : '0'; }
};

// Number of digits to show.
struct Places {
  int whole = 1;                      // minimum before the decimal point
  int decimals = 0, maxDecimals = 0;  // minimum and maximum after it
  bool grouped = false;               // with thousands separators
};

// Formats a number that is already rounded, without its sign.
std::string ShowDigits(const Decimal& number, const Places& places) {
  int first = 0;
  while (first < number.whole && number.At(first) == '0') ++first;
  // Becomes negative if zeros must be padded: 7 with three places has whole = 1, so `first` is -2
  // and At() yields "007". With no minimum, a zero integer part shows no digit at all.
  first = std::min(first, number.whole - places.whole);
  std::string text;
  for (int place = first; place < number.whole; ++place) {
    text += number.At(place);
    if (int left = number.whole - place - 1; places.grouped && left > 0 && left % 3 == 0) text += ',';
  }
  int decimals = places.maxDecimals;
  while (decimals > places.decimals && number.At(number.whole + decimals - 1) == '0') --decimals;
  if (decimals > 0) text += '.';
  for (int place = 0; place < decimals; ++place) text += number.At(number.whole + place);
  return text;
}

// Reads one literal of a pattern: 'quoted' text, an \escaped or a plain character.
std::string_view TakeLiteral(std::string_view form, size_t& at) {
  const char c = form[at];
  if (c == '\'' || c == '"') {
    const size_t start = at + 1, end = form.find(c, start);
    if (end == std::string_view::npos) Refuse(form);
    at = end + 1;
    return form.substr(start, end - start);
  }
  // Steps over the backslash, so that the next character is taken as it is. A backslash at the
  // very end has nothing to escape.
  if (c == '\\' && ++at == form.size()) Refuse(form);
  return form.substr(at++, 1);
}

// One section of a number pattern, e.g. "+0.0%" in "+0.0%;-0.0%;none": literal text around the digits.
struct Section {
  std::string before, after;
  Places places{.whole = 0};
  bool hasPlace = false;  // false: a literal text without digits
  bool percent = false;   // shows the number multiplied by 100

  // Stops on the ';' and leaves `at` there for ShowSections() to skip. Quoted text is consumed in
  // one piece, so a ';' inside it doesn't end the section. Only the first run of places counts; a
  // later 0 or # is literal text.
  Section(std::string_view form, size_t& at) {
    while (at < form.size() && form[at] != ';') {
      if (!hasPlace && (form[at] == '0' || form[at] == '#' || form[at] == '.')) {
        hasPlace = true;
        ReadPlaces(form, at);
      } else {
        // Tested before TakeLiteral() moves on, so a quoted or escaped % is shown without scaling
        // the number.
        percent |= form[at] == '%';
        (hasPlace ? after : before) += TakeLiteral(form, at);
      }
    }
  }

  // "#,##0.0#" gives whole = 1, decimals = 1, maxDecimals = 2 and grouping. Places between a 0 and
  // the decimal point are mandatory even if written as #, and so are those between the point and
  // the last 0 behind it.
  void ReadPlaces(std::string_view form, size_t& at) {
    bool behindPoint = false;
    for (; at < form.size(); ++at) {
      const char c = form[at];
      if (c == ',') {
        places.grouped = true;
      } else if (c == '.' && !behindPoint) {
        behindPoint = true;
      } else if (c != '0' && c != '#') {
        break;
      } else if (behindPoint) {
        ++places.maxDecimals;
        if (c == '0') places.decimals = places.maxDecimals;
      } else if (c == '0' || places.whole > 0) {
        ++places.whole;
      }
    }
  }

  bool IsEmpty() const { return !hasPlace && before.empty(); }
  Decimal Round(Decimal number) const {
    // Moves the decimal point instead of multiplying, which adds no binary error: 0.125 has whole
    // = 0, then 2, and reads as 12.5.
    if (percent) number.whole += 2;
    number.Round(places.maxDecimals);
    return number;
  }
  std::string Show(const Decimal& number) const { return before + (hasPlace ? ShowDigits(number, places) : "") + after; }
};

// The sections are for positive, negative and zero numbers. Without a negative section, or with an
// empty one as in "0;;none", negative numbers use the first section with a "-" in front. A
// negative section has to write its own sign.
std::string ShowSections(const Decimal& number, std::string_view form) {
  std::vector<Section> sections;
  for (size_t at = 0; sections.empty() || at < form.size(); ++at) sections.emplace_back(form, at);
  const Section& zero = sections.size() > 2 ? sections[2] : sections[0];
  const bool hasNegativeSection = number.negative && sections.size() > 1 && !sections[1].IsEmpty();

  const Section& section = number.IsZero() ? zero : sections[hasNegativeSection];
  const Decimal rounded = section.Round(number);
  // A number can become zero only by rounding: -0.04 with "+0.0;-0.0;none" shows "none".
  if (rounded.IsZero()) return zero.Show(rounded);
  return (rounded.negative && !hasNegativeSection ? "-" : "") + section.Show(rounded);
}

std::string ShowNumber(Decimal number, std::string_view form) {
  // Clearing this bit turns a lowercase letter into uppercase, so "n0" works like "N0".
  const char kind = form[0] & ~0x20;
  // A letter alone or followed by a digit is a specifier; anything else is a pattern.
  if (IsLetter(form[0]) && (form.size() == 1 || IsDigit(form[1]))) {
    if (kind != 'N' && kind != 'F') Refuse(form);
    const int decimals = form.size() > 1 ? ParseCount(form.substr(1), form) : 2;
    number.Round(decimals);
    return (number.negative ? "-" : "") + ShowDigits(number, {1, decimals, decimals, kind == 'N'});
  }
  return ShowSections(number, form);
}

std::string ToText(int64_t number, std::string_view form) {
  if (form.empty()) return std::to_string(number);
  const char kind = form[0] & ~0x20;
  if (kind != 'D' && kind != 'X') return ShowNumber(Decimal(number), form);

  char text[24];
  auto end = kind == 'D' ? std::to_chars(text, text + sizeof text, number).ptr
                         : std::to_chars(text, text + sizeof text, static_cast<uint64_t>(number), 16).ptr;
  // Leaves out the minus sign, so that padding goes between it and the digits: -7 with "D3" gives
  // "-007". Hexadecimal shows the 64-bit two's complement and has no sign.
  std::string digits(text + (number < 0 && kind == 'D'), end);
  if (form[0] == 'X') std::ranges::transform(digits, digits.begin(), [](char c) { return IsLetter(c) ? c & ~0x20 : c; });
  const size_t length = form.size() > 1 ? ParseCount(form.substr(1), form) : 0;
  if (digits.size() < length) digits.insert(0, length - digits.size(), '0');
  return (number < 0 && kind == 'D' ? "-" : "") + digits;
}

std::string ToText(double number, int precision, std::string_view form) {
  // These come first because Decimal expects digits and an exponent.
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number < 0 ? "-∞" : "∞";
  if (!form.empty()) return ShowNumber(Decimal(number, precision), form);
  char text[40];
  // Replaces negative zero, which would print as "-0".
  auto end = std::to_chars(text, text + sizeof text, number == 0 ? 0 : number, std::chars_format::general, precision).ptr;
  return {text, end};
}

// Formats a date or time pattern. Runs of one letter are replaced by part(letter, length), everything else is literal.
template <class Part>
std::string ShowPattern(std::string_view form, Part part) {
  std::string text;
  for (size_t i = 0; i < form.size();) {
    const char c = form[i];
    if (IsLetter(c)) {
      const size_t end = std::min(form.find_first_not_of(c, i), form.size());
      const int length = static_cast<int>(end - i);
      const int value = part(c, length);
      // A negative part means that the callback doesn't know this letter or length.
      if (value < 0) Refuse(form);
      // The length of the run is the minimum number of digits: 7 hours give "07" for "HH" and "7"
      // for "H", but 12 gives "12" for both.
      text += ToText(int64_t{value}, "D" + std::to_string(length));
      i = end;
    } else {
      text += TakeLiteral(form, i);
    }
  }
  return text;
}

// Minutes, seconds and fractions, which date-times and time spans share; -1 for any other letter.
int TimePart(TimeSpan time, char letter, int length) {
  if (letter == 'm' && length <= 2) return time.Minutes();
  if (letter == 's' && length <= 2) return time.Seconds();
  if (letter == 'f' && length <= 7) {
    auto fraction = time.ticks % TimeSpan::perSecond;
    // A second has seven decimal digits of ticks. "fff" drops four of them, so 1234567 ticks give
    // 123, truncated and not rounded.
    for (int i = length; i < 7; ++i) fraction /= 10;
    return static_cast<int>(fraction);
  }
  return -1;
}

std::string ToText(DateTime time, std::string_view form) {
  return ShowPattern(form.empty() ? "yyyy/MM/dd HH:mm:ss" : form, [&](char letter, int length) {
    if (letter == 'y' && length == 4) return time.Year();
    if (letter == 'y' && length == 2) return time.Year() % 100;
    if (letter == 'M' && length <= 2) return time.Month();
    if (letter == 'd' && length <= 2) return time.Day();
    if (letter == 'H' && length <= 2) return time.Hour();
    return TimePart(time.TimeOfDay(), letter, length);
  });
}

std::string ToText(TimeSpan span, std::string_view form) {
  if (form.empty()) form = span.Days() != 0 ? "d.hh:mm:ss" : "hh:mm:ss";
  // ShowPattern() takes a negative part for an unknown letter, so the pattern gets the magnitude
  // and shows no sign.
  if (span.ticks < 0) span = -span;
  return ShowPattern(form, [&](char letter, int length) {
    if (letter == 'd') return span.Days();
    if (letter == 'h' && length <= 2) return span.Hours();
    return TimePart(span, letter, length);
  });
}

}  // namespace

std::string ToText(const FormatArgument& argument, std::string_view form) {
  struct {
    std::string_view form;
    std::string operator()(int64_t number) { return ToText(number, form); }
    // Seven significant digits hide the error of widening to double: 0.1f still shows as 0.1.
    // Doubles get 15.
    std::string operator()(float number) { return ToText(number, 7, form); }
    std::string operator()(double number) { return ToText(number, 15, form); }
    std::string operator()(std::string_view text) { return std::string(text); }
    std::string operator()(DateTime time) { return ToText(time, form); }
    std::string operator()(TimeSpan span) { return ToText(span, form); }
  } show{form};
  return std::visit(show, argument.value);
}

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to) {
  // Continues behind the inserted text, so a replacement that contains `from` isn't replaced
  // again. `from` must not be empty, since an empty string is found at every position.
  for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
  return text;
}

std::string FormatAll(std::string_view format, std::span<const FormatArgument> arguments) {
  std::string text;
  for (size_t i = 0; i < format.size(); ++i) {
    const char c = format[i];
    if (c != '{' && c != '}') {
      text += c;
    } else if (i + 1 < format.size() && format[i + 1] == c) {
      text += c;
      ++i;
    } else {
      const size_t end = format.find('}', i);
      // A single closing brace is refused; literal ones must be doubled.
      if (c == '}' || end == std::string_view::npos) Refuse(format);
      const auto placeholder = format.substr(i + 1, end - i - 1);
      // "{1:N0}" gives index 1 and the form "N0". Without a colon both bounds fall on the end, and
      // the empty form selects the default format.
      const size_t colon = std::min(placeholder.find(':'), placeholder.size());
      const size_t index = ParseCount(placeholder.substr(0, colon), format);
      if (index >= arguments.size()) Refuse(format);
      text += ToText(arguments[index], placeholder.substr(std::min(colon + 1, placeholder.size())));
      i = end;
    }
  }
  return text;
}

}  // namespace Engine
