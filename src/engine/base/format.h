#pragma once
#include <concepts>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/date_time.h"
#include "engine/base/named_enum.h"

namespace Engine {

struct FormatArgument {
  std::variant<int64_t, float, double, std::string_view, DateTime, TimeSpan> value;

  FormatArgument(std::integral auto number) : value(static_cast<int64_t>(number)) {}
  FormatArgument(NamedEnum auto member) : value(std::string_view(NameOf(member))) {}
  FormatArgument(float number) : value(number) {}
  FormatArgument(double number) : value(number) {}
  FormatArgument(const char* text) : value(std::string_view(text)) {}
  FormatArgument(const std::string& text) : value(std::string_view(text)) {}
  FormatArgument(std::string_view text) : value(text) {}
  FormatArgument(DateTime time) : value(time) {}
  FormatArgument(TimeSpan span) : value(span) {}
};

// Formats with a string that is known only at run time: "{0}" is the first argument, "{1:N0}" the second with a format specifier, "{{" a
// brace. Throws FormatError if the string is invalid or an argument is missing. Specifiers:
//   numbers      N0 1,234   F1 0.5   D3 007   X2 0F   or a pattern of 0 # , . % with up to three sections: positive;negative;zero
//   date-times   yyyy MM dd HH mm ss fff; a single letter: without leading zero
//   time spans   d hh mm ss fff, likewise
// Numbers are rounded half away from zero. In patterns, 'quoted' and \escaped characters are literal.
std::string FormatAll(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view format, const Arguments&... arguments) {
  return FormatAll(format, std::initializer_list<FormatArgument>{FormatArgument(arguments)...});
}

// Formats one value with one of the specifiers above, or in its default format.
std::string ToText(const FormatArgument& argument, std::string_view form = {});

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);  // all occurrences

}  // namespace Engine
