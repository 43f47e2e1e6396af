#pragma once
#include "engine/draw/canvas.h"
#include "engine/text/text_layout.h"

namespace Engine {

struct AtlasGlyph;

// A text in its rectangle. What is set counts at once, for measures too; it is laid out again only when something has changed.
class Label : public Graphic, public TextStyle, public IMeasured {
 public:
  std::string text;
  int visibleCharacters = std::numeric_limits<int>::max();  // tags don't count
  float outline = 0;  // its width
  Color outlineColor{0, 0, 0, 1};
  Vec2 shadow;        // how far it falls; 0,0: there is none
  Color shadowColor{0, 0, 0, 1};
  LAYOUT_OF(Graphic, Label, text, fontSize, weight, align, verticalAlign, overflow, lineSpacing, letterSpacing, wraps, hasTags,
            outline, outlineColor, shadow, shadowColor);

  Label() { takesPointers = false; }
  Vec2 PreferredSize(float width = TextLayout::unlimited) override;
  const TextLayout& Placed();              // in the object's rectangle, and in its space
  std::string ShownText() const;           // without its tags
  const std::string* LinkAt(Vec2 screen);  // the id of the link under a point of the screen, if there is one
  void Draw(Batch& batch, const Rect& bounds) override;

 private:
  struct Letter {
    AtlasGlyph* face;
    AtlasGlyph* outline;  // none: it has no outline
    Vec2 pen;             // in whole pixels, from the object's place
    int character;
    std::optional<Color> color;
  };
  void Shape();
  void Place(const Rect& bounds);
  void PickGlyphs();

  std::string shapedText;
  TextStyle shapedStyle;
  std::optional<Rect> placedIn;
  float measuredFor = -1;  // the width for which `measured` holds
  Vec2 measured;
  TextLayout layout;

  std::vector<Letter> letters;  // empty: not picked yet
  float scale = 0;              // pixels per unit that they are picked for
  float pickedOutline = 0;
  Matrix lastMatrix;
  float lastSharp = 0;
};

}  // namespace Engine
