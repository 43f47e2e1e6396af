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

// Fills texts that are known only at run time: "{0}" is the first argument, "{1:N0}" the second in a form of its own, "{{" a
// brace. What doesn't fit raises a FormatError. The forms:
//   numbers      N0 1,234   F1 0.5   D3 007   X2 0F   or a picture of 0 # , . % with up to three parts: positive;negative;zero
//   date-times   yyyy MM dd HH mm ss fff, one letter for no leading zero
//   time spans   d hh mm ss fff, likewise
// Numbers are rounded half away from zero. In pictures and patterns 'quotes' and \ keep what they hold.
std::string FormatAll(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view format, const Arguments&... arguments) {
  return FormatAll(format, std::initializer_list<FormatArgument>{FormatArgument(arguments)...});
}

// One value in one of the forms above, or in its usual one.
std::string ToText(const FormatArgument& argument, std::string_view form = {});

std::string Replaced(std::string text, std::string_view from, std::string_view to);  // everywhere

}  // namespace Engine
