#pragma once
#include <limits>

#include "engine/text/markup.h"

namespace Engine {

NAMED_ENUM(Align, Left, Center, Right)
NAMED_ENUM(VerticalAlign, Top, Middle, Bottom)
NAMED_ENUM(Overflow, Show, Shrink, Ellipsis)  // a text larger than its box: extends beyond it; is scaled down; is cut off

struct TextStyle {
  float fontSize = 24;
  Weight weight = Weight::Bold;
  Align align = Align::Left;
  VerticalAlign verticalAlign = VerticalAlign::Middle;
  Overflow overflow = Overflow::Show;
  float lineSpacing = 1.5f;  // distance of the baselines, relative to the font size
  float letterSpacing = 0;   // extra space after each character
  bool wraps = true;
  bool hasTags = true;
  bool operator==(const TextStyle&) const = default;
};

// Positions of the glyphs of a text. The text is shaped once, and can then be measured and placed in any box.
class TextLayout {
 public:
  static constexpr float unlimited = std::numeric_limits<float>::infinity();

  TextLayout() : TextLayout("", {}) {}
  TextLayout(std::string_view text, const TextStyle& style);

  Vec2 Measure(float width = unlimited) const;  // size when wrapped at this width
  void Place(const Rect& box);                  // a box with width or height 0 is a position to align to

  struct Glyph {
    uint32_t index;
    int character;
    Vec2 position;  // of the pen, on the baseline
    float size;
    Weight weight;
    std::optional<Color> color;  // empty: the label's color
  };
  const std::vector<Glyph>& Glyphs() const { return glyphs; }  // in the order of the characters

  int Length() const { return static_cast<int>(text.characters.size()) - 1; }  // in characters; tags don't count
  int LineCount() const { return static_cast<int>(lines.size()); }
  Rect Caret(int character) const;  // the left edge of a character, with width 0; Length(): the end
  int CaretNear(Vec2 point) const;  // the nearest caret position
  const std::string* LinkAt(Vec2 point) const;

 private:
  struct Line {
    int first = 0, end = 0;
    float width = 0, size = 0;  // size: that of its largest character
    Vec2 start;                 // on the baseline
    bool isCut = false;
  };
  const CharacterStyle& StyleOf(int character) const { return text.styles[text.characters[character].style]; }
  void ShapeCharacters();
  std::vector<Line> Break(float width) const;
  std::vector<Line> Break(float width, bool keepsPhrases) const;
  Vec2 SizeOf(const std::vector<Line>& lines) const;
  void Shrink(Vec2 available);
  void Cut(Vec2 available);
  void PlaceLine(const Line& line, size_t& shape);
  const Line& LineNear(float y) const;

  TextStyle style;
  MarkedText text;
  std::vector<Shape> shapes;    // Shape::offset is in canvas units here, Shape::advance still relative to the font size
  std::vector<float> advances;  // from each character to the next, in canvas units
  std::vector<bool> mayStartLine;

  float scale = 1;
  std::vector<Line> lines;
  std::vector<Glyph> glyphs;
  std::vector<float> edges;  // left edge of each character
};

}  // namespace Engine
