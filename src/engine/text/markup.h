#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/text/font.h"

namespace Engine {

inline constexpr float ascent = 0.88f;  // part of the font size above the baseline

// Style of characters with the same tags. Lengths are in units of the canvas.
struct CharacterStyle {
  float size = 24;
  Weight weight = Weight::Bold;
  float raise = 0;                  // above the baseline
  float pitch = 0;                  // fixed width of each character; 0: proportional
  std::optional<Color> color = {};  // empty: the label's color
  int link = -1;                    // index in MarkedText::links; -1: none
};

struct MarkedText {
  struct Character {
    char32_t code;
    int style;        // index in `styles`
    float space = 0;  // extra space before it; may be negative
  };
  std::vector<Character> characters;  // followed by a 0, which marks the end
  std::vector<CharacterStyle> styles;
  std::vector<std::string> links;
};

// Parses the tags of a text: <b>, <color=red>, <size=20> or <size=50%>, <voffset=4>, <mspace=20> and <link=id>, each with a closing tag,
// <br> and <space=-8>. Anything else between < and > is treated as text.
MarkedText ReadMarkup(std::string_view text, const CharacterStyle& style, bool hasTags = true);

}  // namespace Engine
