#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/text/font.h"

namespace Engine {

inline constexpr float ascent = 0.88f;  // of the square that a Japanese character fills, the part above the line

// How characters look that share the same tags. Lengths are in the canvas's pixels.
struct CharacterStyle {
  float size = 24;
  Weight weight = Weight::Bold;
  float raise = 0;                  // above the line
  float pitch = 0;                  // from one character to the next; 0: as wide as each is
  std::optional<Color> color = {};  // none: the text's own
  int link = -1;
};

struct MarkedText {
  struct Character {
    char32_t code;
    int style;
    float space = 0;  // left free before it
  };
  std::vector<Character> characters;  // and after the last one a 0, so that there is a place for the end
  std::vector<CharacterStyle> styles;
  std::vector<std::string> links;
};

// Takes the tags out of a text: <b>, <color=red>, <size=20> or <size=50%>, <voffset=4>, <mspace=20> and <link=id>, each with
// its closing form, <br> and <space=-8>. Whatever else stands between < and > is text.
MarkedText ReadMarkup(std::string_view text, const CharacterStyle& style, bool hasTags = true);

}  // namespace Engine
