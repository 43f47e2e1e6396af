#pragma once
#include <limits>

#include "engine/text/markup.h"

namespace Engine {

NAMED_ENUM(Align, Left, Center, Right)
NAMED_ENUM(VerticalAlign, Top, Middle, Bottom)
NAMED_ENUM(Overflow, Show, Shrink, Ellipsis)  // what happens to a text that is larger than its box

struct TextStyle {
  float fontSize = 24;
  Weight weight = Weight::Bold;
  Align align = Align::Left;
  VerticalAlign verticalAlign = VerticalAlign::Middle;
  Overflow overflow = Overflow::Show;
  float lineSpacing = 1.5f;  // from line to line, in sizes
  float letterSpacing = 0;   // free room behind each character
  bool wraps = true;
  bool hasTags = true;
  bool operator==(const TextStyle&) const = default;
};

// Where each character of a text stands. It is shaped once, and can then be measured and placed in any box.
class TextLayout {
 public:
  static constexpr float unlimited = std::numeric_limits<float>::infinity();

  TextLayout() : TextLayout("", {}) {}
  TextLayout(std::string_view text, const TextStyle& style);

  Vec2 Measure(float width = unlimited) const;  // the room it needs when no line may be wider
  void Place(const Rect& box);                  // a box without a width or a height is a point that it is aligned to

  struct Glyph {
    uint32_t index;
    int character;
    Vec2 position;  // of the pen
    float size;
    Weight weight;
    std::optional<Color> color;  // none: the text's own
  };
  const std::vector<Glyph>& Glyphs() const { return glyphs; }  // in the order of the characters

  int Length() const { return static_cast<int>(text.characters.size()) - 1; }  // in characters; tags don't count
  int LineCount() const { return static_cast<int>(lines.size()); }
  Rect Caret(int character) const;  // the edge before it, without a width; after the last one, the end
  int CaretNear(Vec2 point) const;  // where a tap puts the caret
  const std::string* LinkAt(Vec2 point) const;

 private:
  struct Line {
    int first = 0, end = 0;
    float width = 0, size = 0;  // the size of its largest character
    Vec2 start;                 // on its base line
    bool isCut = false;
  };
  const CharacterStyle& StyleOf(int character) const { return text.styles[text.characters[character].style]; }
  void ShapeCharacters();
  std::vector<Line> Break(float width) const;
  std::vector<Line> Break(float width, bool keepsPhrases) const;
  Vec2 SizeOf(const std::vector<Line>& lines) const;
  void Shrink(Vec2 room);
  void Cut(Vec2 room);
  void PlaceLine(const Line& line, size_t& shape);
  const Line& LineNear(float y) const;

  TextStyle style;
  MarkedText text;
  std::vector<Shape> shapes;  // in pixels, as are the advances
  std::vector<float> advances;
  std::vector<bool> mayStartLine;

  float scale = 1;
  std::vector<Line> lines;
  std::vector<Glyph> glyphs;
  std::vector<float> edges;  // the left one of each character
};

}  // namespace Engine
