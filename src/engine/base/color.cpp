/*
 * Turns a name or a hex code into a Color with parts from 0 to 1; a name is first replaced by its
 * code, so both take the same path.
 */
#include "engine/base/color.h"

#include <charconv>

namespace Engine {

std::optional<Color> ReadColor(std::string_view text) {
  static constexpr struct { std::string_view name, code; } names[] = {
      {"black", "#000"},  {"white", "#FFF"},  {"gray", "#808080"},   {"red", "#F00"},    {"green", "#0F0"},
      {"blue", "#00F"},   {"yellow", "#FF0"}, {"orange", "#FF8000"}, {"purple", "#A020F0"},
  };
  for (auto& [name, code] : names)
    if (text == name) text = code;

  // Wraps to a huge number for an empty text, which the check for '#' then refuses.
  const size_t digits = text.size() - 1;
  if (!text.starts_with('#') || (digits != 3 && digits != 4 && digits != 6 && digits != 8)) return {};
  const size_t width = digits < 6 ? 1 : 2;
  // Alpha stays 1 if the code has none: #F80 gives 15/15, 8/15, 0/15 and 1.
  float parts[] = {1, 1, 1, 1};
  for (size_t i = 0; i * width < digits; ++i) {
    const char* from = &text[1 + i * width];
    unsigned value = 0;
    if (std::from_chars(from, from + width, value, 16).ptr != from + width) return {};
    parts[i] = value / (width == 1 ? 15.0f : 255.0f);
  }
  return Color{parts[0], parts[1], parts[2], parts[3]};
}

}  // namespace Engine
