/*
 * Turns tagged text into characters that refer to a style by index. ReadMarkup() walks through the
 * string and hands what follows a < to Reader::Read(), which looks up the name in the tag table
 * and appends the changed style to the list. Add() gives each character the newest style. A
 * refused tag leaves the style as it was, and its < is then read like any other character.
 */
#include "engine/text/markup.h"

#include <algorithm>
#include <charconv>

#include "engine/base/color.h"
#include "engine/base/utf8.h"

namespace Engine {
namespace {

struct Reader {
  MarkedText result;
  CharacterStyle style;
  float space = 0;  // sum of the <space> tags before the next character

  void Add(char32_t code) {
    // The collected space goes to this character and is reset: after <space=4><space=-6> the next
    // character gets -2, the one after it 0.
    result.characters.push_back({code, static_cast<int>(result.styles.size()) - 1, std::exchange(space, 0)});
  }
  bool Read(std::string_view tag);

  struct Open {
    std::string_view name;
    CharacterStyle before;
  };
  std::vector<Open> open;
};

// Parses "20" or "20px", "50%" of `whole`, or "2em" as a multiple of `em`.
std::optional<float> ReadLength(std::string_view text, float whole, float em) {
  const char* last = text.data() + text.size();
  float value;
  const auto [end, error] = std::from_chars(text.data(), last, value);
  // The negated comparison also refuses NaN, which from_chars can return for "nan".
  if (error != std::errc() || !(std::abs(value) < 10000)) return {};
  const std::string_view unit(end, last);
  if (unit == "%") return value / 100 * whole;
  if (unit == "em") return value * em;
  return unit.empty() || unit == "px" ? std::optional(value) : std::nullopt;
}

// For horizontal lengths, 1em is a quarter of the font size, the width of a space. So 2em is the width of a furigana character.
std::optional<float> ReadWidth(std::string_view text, const CharacterStyle& style) {
  return ReadLength(text, style.size, style.size / 4);
}

struct Tag {
  std::string_view name;
  void (*restore)(CharacterStyle& style, const CharacterStyle& before);          // null: no closing tag
  bool (*apply)(Reader& reader, CharacterStyle& style, std::string_view value);  // false: invalid value
};

// Restores a single field, so tags may overlap: in <b><color=red></b> the closing tag resets the
// weight and keeps the color.
template <auto member>
void Restore(CharacterStyle& style, const CharacterStyle& before) {
  style.*member = before.*member;
}

bool Set(auto& target, const auto& value) {
  if (value) target = *value;
  return value.has_value();
}

constexpr Tag tags[] = {
    {"b", Restore<&CharacterStyle::weight>,
     [](Reader&, auto& style, auto value) {
       style.weight = Weight::Bold;
       return value.empty();
     }},
    {"color", Restore<&CharacterStyle::color>,
     [](Reader&, auto& style, auto value) { return Set(style.color, ReadColor(value)); }},
    {"size", Restore<&CharacterStyle::size>,
     [](Reader&, auto& style, auto value) {
       // Relative sizes refer to the current style, so two nested <size=50%> turn 24 into 12 and
       // then 6.
       return Set(style.size, ReadLength(value, style.size, style.size)) && style.size > 0;
     }},
    {"voffset", Restore<&CharacterStyle::raise>,
     [](Reader&, auto& style, auto value) { return Set(style.raise, ReadLength(value, style.size, ascent * style.size)); }},
    {"mspace", Restore<&CharacterStyle::pitch>,
     [](Reader&, auto& style, auto value) { return Set(style.pitch, ReadWidth(value, style)); }},
    {"link", Restore<&CharacterStyle::link>,
     [](Reader& reader, auto& style, auto value) {
       style.link = static_cast<int>(reader.result.links.size());
       reader.result.links.emplace_back(value);
       return true;
     }},
    {"space", nullptr,
     [](Reader& reader, auto& style, auto value) {
       const auto width = ReadWidth(value, style);
       reader.space += width.value_or(0);
       return width.has_value();
     }},
    {"br", nullptr,
     [](Reader& reader, auto&, auto) {
       reader.Add('\n');
       return true;
     }},
};

// Applies a tag, given without its brackets. Returns false if it isn't valid, and thus is text.
bool Reader::Read(std::string_view text) {
  const bool closes = text.starts_with('/');
  const size_t equals = text.find('=');
  // `closes` is also the index where the name starts, 0 or 1. Without a '=', `equals` is npos and
  // substr() takes the rest.
  const std::string_view name = text.substr(closes, equals - closes);
  const auto tag = std::ranges::find(tags, name, &Tag::name);
  if (tag == std::end(tags)) return false;

  const CharacterStyle before = style;
  if (closes) {
    if (!tag->restore || equals != text.npos) return false;
    const auto last = std::ranges::find(open.rbegin(), open.rend(), tag->name, &Open::name);
    if (last == open.rend()) return true;  // nothing to close
    tag->restore(style, last->before);
    // base() of a reverse iterator is one past its element, hence next(). Tags opened later stay
    // open.
    open.erase(std::next(last).base());
  } else {
    std::string_view value = equals == text.npos ? "" : text.substr(equals + 1);
    // The size check keeps a single quote from counting as both the opening and the closing one.
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    if (!tag->apply(*this, style, value)) {
      // The tag may have changed the style before it failed, as <size=-5> does.
      style = before;
      return false;
    }
    if (tag->restore) open.push_back({tag->name, before});
  }
  // Also for <space> and <br>, which change no field: TextLayout takes a new index as the place of
  // a tag when it looks for the characters below furigana.
  result.styles.push_back(style);
  return true;
}

}  // namespace

MarkedText ReadMarkup(std::string_view text, const CharacterStyle& style, bool hasTags) {
  Reader reader{{{}, {style}, {}}, style, 0, {}};
  for (size_t place = 0; place < text.size();) {
    if (hasTags && text[place] == '<') {
      // If another < comes first, this one is text: in "a < b <br>" only the second starts a tag.
      const size_t end = text.find_first_of("<>", place + 1);
      if (end != text.npos && text[end] == '>' && reader.Read(text.substr(place + 1, end - place - 1))) {
        place = end + 1;
        continue;
      }
    }
    const char32_t character = ReadCharacter(text, place);
    // Dropping \r makes \r\n a single line break. Other control characters become spaces, so a 0
    // can't appear before the end mark.
    if (character != '\r') reader.Add(character < ' ' && character != '\n' ? ' ' : character);
  }
  reader.Add(0);
  return std::move(reader.result);
}

}  // namespace Engine
